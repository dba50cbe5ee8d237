// A device that came with two languages, and a player who wants a third.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <vector>

#include "core/downloads/AssetBundleDownloadManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "player/words/WordMatcher.h"
#include "ports/ModalDialogInfo.h"
#include "services/languages/DownloadLanguagesManager.h"
#include "tests/FramesUntil.h"
#include "tests/FullDisk.h"
#include "tests/core/DrivenWorld.h"
#include "tools/devserver/content/Content.h"
#include "ui/text/Localization.h"

namespace {

namespace fs = std::filesystem;

// Fixture that runs the game and its content server in one process, on a folder of their own. That
// folder links to the real assets but holds only English and Arabic, so French has to come from
// the server: its voices as a bundle, its words as a dictionary file. StartGame plays a restart,
// Choose asks for a language and waits for the outcome. The working directory, server addresses
// and preferences belong to the whole process, so the destructor restores or clears them.
class Languages : public DrivenWorld {
  protected:
    Languages() {
        // The tests of one process share this folder name, so what an earlier one left is removed
        // first. Links that already exist would also make create_symlink throw.
        fs::remove_all(folder);
        Files::SetDataFolder(folder + "/data");
        // The server works in the same folder, but the sounds come from where they are.
        fs::create_directories(folder + "/home/assets/sounds");
        // This and the sounds folder are real directories and not links, so that single languages
        // can be put in and the others stay out.
        fs::create_directories(folder + "/home/assets/dictionaries");
        for (const auto& part : fs::directory_iterator(source / "assets")) {
            const std::string name = part.path().filename();
            if (name != "sounds" && name != "dictionaries") Link("assets/" + name);
        }
        for (const char* known : {"English", "Arabic"}) {
            Link(Text("assets/sounds/", known));
            Link(Text("assets/dictionaries/", known));
        }
        // Word lists that belong to no single language, needed next to each dictionary.
        for (const char* all : {"RudeWords", "KnownWords"}) Link(Text("assets/dictionaries/", all));
        const std::string bundle = LanguageSounds({.method = "GET", .path = "/Languages_French_1.01.tar"}).body;
        // The bundle is built once and copied into the handler, which answers long after this
        // constructor has returned.
        server.Add("/AssetBundles/Android/Languages_French_1.01.tar",
                   [bundle](const DevRequest&) { return DevReply{.body = bundle}; });
        // Reads by a relative path, so it must come before the change of directory below: the new
        // home has no French dictionary.
        Files::Write(folder + "/net/Dictionaries/French/FrenchData_1.01_2",
                     Files::Read("assets/dictionaries/French/dawg").value());
        AddDataSets(server, folder + "/net");
        fs::current_path(folder + "/home");

        // Both addresses lead to the local server, which speaks plain HTTP; that is why it has to
        // be allowed below.
        Servers::Set(Servers::gameServer, server.Url());
        Servers::Set(Servers::contentNetwork, server.Url());
        Http::AllowPlainHttp(true);
        QXPrefs::DeleteAll();
        QXPrefs::SetString("Language", "English");
        // Texts loaded by an earlier test are dropped after the preference has been written, so
        // English is what comes next.
        Localization::Unload();
        NotificationCenter::AddListener({this, &Languages::HearModal}, NotificationType::UI_ShowModalDialog);
        StartGame();
    }
    ~Languages() override {
        NotificationCenter::RemoveReceiver(this);
        World::Clear();
        // Must be restored, because the next fixture takes its source from the current directory.
        fs::current_path(source);
        Files::SetDataFolder({});
        Servers::Reload();
        QXPrefs::DeleteAll();
        Localization::Unload();
    }
    void Link(const std::string& path) const { fs::create_symlink(source / path, folder + "/home/" + path); }
    void HearModal(const Notification& note) { told = note.Get<ModalDialogInfo>().titleKey; }

    // Clears the world and builds the managers anew, while files and preferences stay, just as
    // after a restart. The old matcher is gone then, so words is set again; do not keep a copy of
    // it across this call.
    void StartGame() {
        World::Clear();
        Object& managers = Object::Create("managers");
        managers.Add<AssetBundleDownloadManager>();
        words = &managers.Add<WordMatcher>();
        managers.Add<DownloadLanguagesManager>();
        Frames(1);
    }
    // What the player is told, and the language afterwards.
    std::string Choose(const char* language) {
        told = "";
        NotificationCenter::Post(NotificationType::DownloadLanguagePack, language);
        // One frame passes before the wait begins, so that it does not judge by the state from
        // before the request. The frames after the wait leave time for a dialog.
        RunFrame(0.01);
        FramesUntil([this] { return !DownloadLanguagesManager::IsDownloading() && words->IsDictionaryLoaded(); });
        Frames(30);
        return Text(told, told.empty() ? "" : " ", Localization::Language());
    }

    // Initialised before the constructor's body runs, and so still holds the directory in which
    // the test was started.
    const fs::path source = fs::current_path();
    // The process id keeps test processes that run side by side out of each other's folders.
    const std::string folder = testing::TempDir() + Text("languages_", getpid());
    DevServer server;
    WordMatcher* words = nullptr;
    std::string told;
    const Log::Capture log;
};

TEST_F(Languages, ThatCameWithTheGameChangeAtOnce) {
    EXPECT_EQ(Choose("Arabic"), "Arabic");
    EXPECT_EQ(Choose("English"), "English");
    EXPECT_TRUE(words->IsWordValid("island"));
    EXPECT_TRUE(server.Requests().size() <= 4) << "only for newer words";
}

TEST_F(Languages, ArriveWholeOrThePlayerStaysInTheOldOne) {
    const std::string failed = "downloadLanguageError.title English";
    const char* bundle = "/AssetBundles/Android/Languages_French_1.01.tar";
    for (const DevFault fault : {DevFault::Wrong, DevFault::Nonsense, DevFault::Broken}) {
        // This loop spoils the voices and the later one the words. Either failure must leave the
        // player in English with a message, since a language counts only when both are there.
        server.Order(bundle, fault);
        EXPECT_EQ(Choose("French"), failed) << NameOf(fault);
    }
    {
        // Lives in a block of its own, so the disk has room again before the next downloads.
        const FullDisk disk;
        EXPECT_EQ(Choose("French"), failed);
    }
    for (const DevFault fault : {DevFault::Wrong, DevFault::Nonsense, DevFault::Broken}) {
        server.Order("/Dictionaries/French/FrenchData_1.01_2", fault);
        EXPECT_EQ(Choose("French"), failed) << NameOf(fault);
    }
    EXPECT_TRUE(words->IsWordValid("island")) << "and has its words";

    EXPECT_EQ(Choose("French"), "French");
    EXPECT_TRUE(words->IsWordValid("bonjour"));
    EXPECT_EQ(QXPrefs::GetInt("AlreadyDownloadedLanguagePackForFrench"), 1);
    EXPECT_EQ(Choose("English"), "English");
    // From here on the server answers wrongly, so French can only come from what is stored on the
    // device. German was never fetched and fails, and the player stays in French.
    server.Order("/", DevFault::Wrong, 1000);
    StartGame();
    EXPECT_EQ(Choose("French"), "French") << "offline, from the device";
    EXPECT_TRUE(words->IsWordValid("bonjour"));
    EXPECT_EQ(Choose("German"), "downloadLanguageError.title French");
}

// The game ended while the voices were on their way. The words come by themselves at the next start.
TEST_F(Languages, LeftHalfWayAreNotWhole) {
    EXPECT_TRUE(DownloadLanguagesManager::HasWhole("English"));
    // Sets the language without the download that normally comes with it, which leaves a game in
    // French with neither words nor voices.
    Localization::SetLanguage("French");
    StartGame();
    FramesUntil([] { return WordMatcher::HasDictionary("French"); });
    // The dictionary has arrived by now, but words alone do not make a language whole.
    EXPECT_FALSE(DownloadLanguagesManager::HasWhole("French"));
    NotificationCenter::Post(NotificationType::DownloadLanguagePack, "French");
    EXPECT_FALSE(DownloadLanguagesManager::IsDownloading()) << "and nobody waits for the voices";
    // FramesUntil tells whether the condition came true, so a download that never ends fails here.
    EXPECT_TRUE(FramesUntil([] { return DownloadLanguagesManager::HasWhole("French"); }));
}

// The start fetches them, and so does whoever waits for his language.
TEST_F(Languages, AskedForTwiceAtOnceServeBoth) {
    Localization::SetLanguage("French");
    std::vector<bool> answers;
    const auto answer = [&answers](bool isHere) { answers.push_back(isHere); };
    // Both requests are made before a frame has run, so the second meets the first still under
    // way. Each callback must be answered, or the wait below does not reach two.
    for (int i = 0; i < 2; ++i) words->DownloadWordDictionary("French", {}, answer);
    FramesUntil([&answers] { return answers.size() == 2; });
    EXPECT_EQ(answers, std::vector<bool>({true, true}));
}

TEST_F(Languages, WhoeverHasTheWordsKeepsHisLanguageWithoutAConnection) {
    Localization::SetLanguage("French");
    StartGame();
    // The words are fetched while the server still works; everything after this relies on them
    // being on the device.
    FramesUntil([] { return WordMatcher::HasDictionary("French"); });
    // One server answers wrongly, the other does not answer at all. The second matters because a
    // start that waited for a reply would have no dictionary in the meantime.
    for (const DevFault fault : {DevFault::Wrong, DevFault::Silent}) {
        server.Order("/", fault, 1000);
        StartGame();
        EXPECT_FALSE(words->HasNoDictionary()) << "a level would be refused";
        EXPECT_EQ(Choose("French"), "French");
        EXPECT_TRUE(words->IsWordValid("bonjour"));
        // Takes back the remaining orders, so the next round meets only its own fault.
        server.CancelOrders();
    }
}

}  // namespace
