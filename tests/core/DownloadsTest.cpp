// Pictures and bundles on their way: once each, also when the network breaks, servers talk nonsense and the disk is
// full.
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <optional>

#include "core/downloads/AssetBundleDownloadManager.h"
#include "core/downloads/CrmAssetDownloader.h"
#include "core/downloads/ImageManager.h"
#include "core/downloads/SHDLoader.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Base64.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "tests/FramesUntil.h"
#include "tests/FullDisk.h"
#include "tests/core/DrivenWorld.h"
#include "tools/devserver/Pages.h"

namespace {

// 8 by 8 pixels.
constexpr const char* placeholder =
    "iVBORw0KGgoAAAANSUhEUgAAAAgAAAAICAYAAADED76LAAAAEklEQVR42mP43+DwHx9mGBkKAIxOr4EI/iwKAAAAAElFTkSuQmCC";

// Gives each test an empty data folder, empty preferences and a server of its own that stands in
// for the content network. Tests order faults from the server or damage files on the disk, then
// compare what arrives with what was asked for.
class Downloads : public DrivenWorld {
  protected:
    // Preferences and folder are emptied before Restart creates the first objects, so these can't
    // pick up anything from an earlier test.
    Downloads() {
        QXPrefs::DeleteAll();
        std::filesystem::remove_all(folder);
        Files::SetDataFolder(folder);
        AddMediaPages(server);
        AddContentPages(server);
        server.Add("/placeholder.png", [](const DevRequest&) {
            return DevReply{.type = "image/png", .body = Base64::Decode(placeholder).value()};
        });
        Servers::Set(Servers::contentNetwork, server.Url());
        Http::AllowPlainHttp(true);
        Restart();
    }
    // Folder, server addresses and preferences are shared by the whole process, so they are put
    // back for the tests that follow.
    ~Downloads() override {
        Files::SetDataFolder({});
        Servers::Reload();
        QXPrefs::DeleteAll();
    }
    // Plays a new start of the game: the objects go, while files and preferences stay. The old
    // manager goes with the world, so bundles has to be set anew.
    void Restart() {
        World::Clear();
        bundles = &Object::Create("bundles").Add<AssetBundleDownloadManager>();
    }

    // Returns some frames after the condition holds, because an answer can come before its file is
    // written, and tests look for the file right afterwards.
    template <class Condition>
    static void WaitUntil(const Condition& holds) {
        FramesUntil(holds);
        Frames(100, 0.01);  // writing takes some
    }
    // Null stands for a failed picture and for an answer that didn't come. On the way it checks
    // that the flag and the picture agree.
    PictureRef Get(const std::string& page) {
        std::optional<PictureRef> answer;
        ImageManager::Instance().GetImage(server.Url(page), [&answer](bool isGood, const PictureRef& picture) {
            EXPECT_EQ(isGood, picture != nullptr);
            answer = picture;
        });
        WaitUntil([&answer] { return answer.has_value(); });
        return answer.value_or(nullptr);
    }
    std::string FileOf(const std::string& page) const {
        return Text(folder, "/imageCache/", ImageManager::FlattenURLToFilename(server.Url(page)), ".png");
    }
    // The bundle, or how it failed.
    AssetBundleRef Fetch(const std::string& id) {
        // The optional tells "no answer yet" from "failed", which is an answer that holds null;
        // with a bare reference the wait couldn't end on a failure.
        std::optional<AssetBundleRef> answer;
        bundles->DownloadAssetBundle(
            id, {}, [&answer](const AssetBundleRef& bundle) { answer = bundle; }, [&answer] { answer = nullptr; });
        WaitUntil([&answer] { return answer.has_value(); });
        return answer.value_or(nullptr);
    }
    // Counts from the start of the test, across each Restart, since the server lives as long as
    // the fixture.
    long Asked(std::string_view page) const {
        return std::ranges::count_if(server.Requests(), [&](const DevRequest& one) { return one.path == page; });
    }

    // The process number keeps test runs at the same time out of each other's files.
    const std::string folder = testing::TempDir() + Text("downloads_", getpid());
    DevServer server;
    AssetBundleDownloadManager* bundles = nullptr;
    const Log::Capture log;
};

TEST_F(Downloads, APictureIsFetchedOnceForAllWhoWantIt) {
    int answers = 0;
    // All three ask before a frame has run, so the later two have to join the request of the
    // first.
    for (int i = 0; i < 3; ++i) {
        ImageManager::Instance().GetImage(server.Url("picture.png"),
                                          [&](bool isGood, const PictureRef&) { answers += isGood ? 1 : 0; });
    }
    WaitUntil([&answers] { return answers == 3; });
    EXPECT_EQ(answers, 3);
    EXPECT_TRUE(Get("picture.png"));
    Restart();
    EXPECT_TRUE(Get("picture.png")) << "from the disk";
    EXPECT_EQ(Asked("/picture.png"), 1);

    // A file that can't be read must not block the picture for good: it is fetched again, which
    // makes the second request.
    Files::Write(FileOf("picture.png"), "damaged");
    Restart();
    EXPECT_TRUE(Get("picture.png"));
    EXPECT_EQ(Asked("/picture.png"), 2);
}

TEST_F(Downloads, TheDeskServesTheGamesOwnDrawings) {
    const PictureRef gift = Get("pictures/giftLarge.png");
    ASSERT_TRUE(gift) << "build/content/art is drawn by the target \"content\"";
    EXPECT_EQ(gift->image.Get()->size, Vec2(800, 800));
    EXPECT_FALSE(Get("pictures/giftNobodyDrew.png"));
}

// A picture lives as long as someone holds it. Unloading and clearing take away only the manager's
// hold, so the image stays while shown refers to it and goes with the last reference.
TEST_F(Downloads, NoPictureVanishesFromTheScreen) {
    PictureRef shown = Get("picture.png");
    // This copy serves for its name alone and doesn't keep the picture alive, or the last
    // expectation couldn't hold.
    const Image image = shown->image;
    ImageManager::Instance().UnloadImage(ImageManager::FlattenURLToFilename(server.Url("picture.png")));
    ImageManager::Instance().ClearImagesInMemory();
    EXPECT_TRUE(Image::Exists(image.Name()));
    // The manager has let go of the picture, yet it must find the living one again instead of
    // making a second.
    EXPECT_EQ(Get("picture.png"), shown) << "the same for another row";
    ImageManager::Instance().ClearImagesInMemory();
    shown = nullptr;
    EXPECT_FALSE(Image::Exists(image.Name()));
}

TEST_F(Downloads, WhatIsNoPictureIsNeverKept) {
    for (const DevFault fault : {DevFault::Wrong, DevFault::Nonsense, DevFault::Broken}) {
        // An order spoils one request: further down picture.png arrives without anything being
        // taken back.
        server.Order("/picture.png", fault);
        EXPECT_FALSE(Get("picture.png")) << NameOf(fault);
    }
    // The server sends this one as a proper image/png, and still it must count as no picture.
    EXPECT_FALSE(Get("placeholder.png"));
    EXPECT_FALSE(Get("missing.png"));
    EXPECT_FALSE(Files::Exists(FileOf("picture.png")));
    EXPECT_FALSE(Files::Exists(FileOf("placeholder.png")));
    {
        // Disk trouble lasts until the end of this block. The picture is handed out, but no file
        // may be left behind.
        const FullDisk disk;
        EXPECT_TRUE(Get("picture.png")) << "it can be shown all the same";
        EXPECT_FALSE(Files::Exists(FileOf("picture.png")));
    }
}

// LoadPredownloadedImage doesn't turn to the server when the file is missing, as the count of 0
// shows, and a damaged file gives null. PreDownloadImage has to come first.
TEST_F(Downloads, WhatWasFetchedBeforehandComesFromTheDiskAlone) {
    const auto load = [this] {
        std::optional<PictureRef> answer;
        ImageManager::Instance().LoadPredownloadedImage(server.Url("picture.png"),
                                                        [&answer](const PictureRef& picture) { answer = picture; });
        WaitUntil([&answer] { return answer.has_value(); });
        return answer.value_or(nullptr) != nullptr;
    };
    EXPECT_FALSE(load());
    EXPECT_EQ(Asked("/picture.png"), 0);
    ImageManager::Instance().PreDownloadImage(server.Url("picture.png"));
    // The call above takes no callback, so the appearing file is the sign that it has finished.
    WaitUntil([this] { return Files::Exists(FileOf("picture.png")); });
    EXPECT_TRUE(load());
    EXPECT_EQ(Asked("/picture.png"), 1);
    Restart();
    Files::Write(FileOf("picture.png"), "damaged");
    EXPECT_FALSE(load());
}

TEST_F(Downloads, SharperPicturesArriveOneAtlasAfterTheOther) {
    server.Add("/AssetBundles/Android/", [](const DevRequest& request) {
        // Cuts the atlas out of the path. In
        // "/AssetBundles/Android/SHD_CompressedAtlasSHD_1.43.tar" the first "SHD_" ends at 26 and
        // the next begins at 41, which leaves the 15 letters "CompressedAtlas". The reply then
        // holds "CompressedAtlasSHD.json" with the sprite "sharpCompressedAtlas".
        const std::string atlas = request.path.substr(26, request.path.find("SHD_", 26) - 26);
        const std::string picture = R"({"page": 0, "rect": [0, 0, 8, 8], "trim": [0, 0, 8, 8], "size": [8, 8]})";
        return BundleReply({{atlas + "SHD.json", Text(R"({"pages": [{"name": "page", "width": 8, "height": 8}],)",
                                                      R"("sprites": {"sharp)", atlas, "\": ", picture, "}}")}});
    });
    const auto showAll = [] {
        std::optional<bool> areAllThere;
        float share = 0;
        SHDLoader::ShowAll([&share](float now) { share = now; }, [&areAllThere](bool answer) { areAllThere = answer; });
        WaitUntil([&areAllThere] { return areAllThere.has_value(); });
        // Success also needs the progress to have ended at exactly 1.
        return areAllThere.value_or(false) && share == 1;
    };
    const std::string third = "/AssetBundles/Android/SHD_CompressedAtlasSHD_1.43.tar";
    server.Order(third, DevFault::Wrong);
    // One atlas that fails makes the whole answer false, but atlas 1 stays downloaded, and the
    // next call completes the set.
    EXPECT_FALSE(showAll());
    EXPECT_TRUE(SHDLoader::HasAlreadyDownloadedAtlas(1));
    EXPECT_FALSE(SHDLoader::HasDownloadedAllAtlases());
    EXPECT_TRUE(showAll());
    EXPECT_TRUE(SHDLoader::HasDownloadedAllAtlases());
    for (const char* picture : {"sharpGameAtlas", "sharpMapAtlas6"}) EXPECT_TRUE(Image::Exists(picture)) << picture;

    const std::size_t asked = server.Requests().size();
    Restart();
    EXPECT_TRUE(showAll());
    EXPECT_EQ(server.Requests().size(), asked) << "from the disk";
}

TEST_F(Downloads, AddressesBecomeNamesOfFiles) {
    const auto name = ImageManager::FlattenURLToFilename;
    // The three characters of "://" shrink to one underscore; "/", "?" and "&" become one each,
    // and "=" stays.
    EXPECT_EQ(name("proto://server/a/b?x=1&y=2"), "proto_server_a_b_x=1_y=2");
    const std::string far(3000, 'x');
    // Common file systems allow 255 bytes for a name; below 250 there is still room for ".png".
    EXPECT_LT(name("https://server/" + far).size(), 250u);
    // Cutting alone would give both addresses the same name, and one picture would be shown for
    // the other.
    EXPECT_NE(name("https://server/" + far + "1"), name("https://server/" + far + "2"));
    for (const char* url : {"http://127.0.0.1:80/../../x", "a\\b:c", "https://s/\x01"}) {
        EXPECT_TRUE(Files::IsPlainName(name(url))) << url;
    }
}

TEST_F(Downloads, ABundleComesWholeOrNotAtAll) {
    const std::string id = "Languages_French_1.01", page = "/AssetBundles/Android/" + id + ".tar";
    for (const DevFault fault : {DevFault::Wrong, DevFault::Nonsense, DevFault::Broken}) {
        server.Order(page, fault);
        EXPECT_FALSE(Fetch(id)) << NameOf(fault);
        EXPECT_FALSE(AssetBundleDownloadManager::IsCached(id));
    }
    {
        const FullDisk disk;
        // Stricter than for pictures, which are shown even when they can't be stored.
        EXPECT_FALSE(Fetch(id)) << "it would be missing at the next start";
        EXPECT_FALSE(AssetBundleDownloadManager::IsCached(id));
    }
    // The id becomes part of a file name, so one that leads out of the folder is refused.
    EXPECT_FALSE(Fetch("../escaped"));

    const AssetBundleRef bundle = Fetch(id);
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Find("LetterA.ogg"), Files::Read("assets/sounds/French/LetterA.ogg").value());
    // Find answers with nothing for a name that the bundle doesn't hold; the recipe must not be
    // packed along with the sounds.
    EXPECT_TRUE(bundle->Find("voices.recipe").empty());
    EXPECT_EQ(Fetch(id), bundle);
    const long asked = Asked(page);
    Restart();
    EXPECT_TRUE(Fetch(id));
    EXPECT_EQ(Asked(page), asked) << "from the disk";
    Files::Write(Text(folder, "/assetBundles/", id, ".tar"), "damaged");
    Restart();
    EXPECT_TRUE(Fetch(id));
    EXPECT_EQ(Asked(page), asked + 1);
}

TEST_F(Downloads, ADamagedArchiveGivesNothing) {
    const std::string good = LanguageSounds({.method = "GET", .path = "/Languages_Italian_1.01.tar"}).body;
    ASSERT_TRUE(AssetBundle::Read(good));
    // A tar archive ends with 1024 zero bytes, so cuts stop before them, where something real is
    // still lost. Steps of 997 don't fit the blocks of 512, so the cuts fall at changing places
    // within a block, beginning with an empty archive.
    for (std::size_t size = 0; size + 1024 < good.size(); size += 997) {
        EXPECT_FALSE(AssetBundle::Read(good.substr(0, size))) << size;
    }
    // Changes one bit in each byte of the first header up to the digits of its checksum, which
    // take bytes 148 to 153. A change before them shifts the sum by 4, a change in them alters the
    // stored sum; either way the two no longer agree.
    for (std::size_t at = 0; at < 154; ++at) {
        std::string damaged = good;
        damaged[at] = static_cast<char>(damaged[at] ^ 4);
        EXPECT_FALSE(AssetBundle::Read(damaged)) << at;
    }
}

TEST_F(Downloads, APictureOfTheSettingsIsFetchedWhenItsNameChanges) {
    // Returns how the picture came, or an empty string if the callback wasn't called within 300
    // frames.
    const auto retrieve = [](const std::string& name) {
        const auto how = std::make_shared<std::string>();  // an answer may come late
        CrmAssetDownloader::RetrieveTexture("Icon.png", name, [how](const PictureRef& picture, bool isDownloaded) {
            *how = !picture ? "nothing" : isDownloaded ? "downloaded" : "from the disk";
        });
        for (int i = 0; i < 300 && how->empty(); ++i) {
            RunFrame(0.01);
            // The test moves the clock of the frames, but the network needs real time, so each
            // round also sleeps a millisecond.
            usleep(1000);
        }
        return *how;
    };
    EXPECT_EQ(retrieve("picture.png"), "") << "the address isn't known yet";
    CrmAssetDownloader::Instance().UseAddress(server.Url(""));
    // The request made before the address was known is still waiting. These frames and the real
    // pause let it finish, which is why the next call already finds the picture on the disk.
    Frames(50);
    usleep(50000);
    Frames(5);
    EXPECT_EQ(retrieve("picture.png"), "from the disk");
    EXPECT_EQ(retrieve("missing.png"), "") << "the caller keeps what it shows";
    // The failed name must not have replaced the one on record, or this would be a download.
    EXPECT_EQ(retrieve("picture.png"), "from the disk");
    Files::Write(folder + "/Icon.png", "damaged");
    // The name is unchanged, but the file can't be read, so it is fetched again.
    EXPECT_EQ(retrieve("picture.png"), "downloaded");
    EXPECT_EQ(retrieve("picture.png"), "from the disk");
}

}  // namespace
