/*
 * Runs the network, cache and server time code against a small web server started by the fixture.
 * Both server addresses point there, and a test replaces single pages to provoke errors, delays or
 * odd replies. Requests are answered through callbacks while frames pass, so tests start a
 * request, wait with FramesUntil for its effect and then look at what the callbacks left behind.
 * The last tests cover the reading of dates and of the address file.
 */
#include <unistd.h>

#include <filesystem>

#include "core/messages/NotificationCenter.h"
#include "core/net/CacheUtils.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/HttpMessages.h"
#include "core/net/Question.h"
#include "core/net/ServerTime.h"
#include "core/net/Servers.h"
#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/sound/SoundClip.h"
#include "engine/storage/Files.h"
#include "ports/ModalDialogInfo.h"
#include "tests/FramesUntil.h"
#include "tests/core/DrivenWorld.h"
#include "tools/devserver/DevServer.h"
#include "tools/devserver/Pages.h"

namespace {

struct Caller : Component {};

// Writes down what happens, in order.
struct Journal {
    // The callback keeps a pointer to this journal, which must therefore outlive the request. Ten
    // characters of the body are enough to tell the replies apart.
    OnHttpReply Note(std::string what) {
        return [this, what](const HttpReply& reply) {
            lines.push_back(Text(what, " ", reply.status, " ", reply.body.substr(0, 10)));
        };
    }
    std::vector<std::string> lines;
};

class NetTest : public DrivenWorld {
  protected:
    NetTest() {
        AddAllPages(server);
        Servers::Set(Servers::contentNetwork, server.Url());
        Servers::Set(Servers::gameServer, server.Url());
        Http::AllowPlainHttp(true);
    }
    ~NetTest() override {
        // The folder goes first, since a test may have put a broken servers.json there and made it
        // the data folder; Reload would read that file again. Reload itself drops the addresses
        // set by the test.
        std::filesystem::remove_all(folder);
        Servers::Reload();
    }

    DevServer server;
    Caller& caller = Object::Create("caller").Add<Caller>();
    Journal journal;
    // The process id keeps test runs going on side by side out of each other's files.
    const std::string folder = std::filesystem::temp_directory_path() / Text("net_test_", getpid());
};

using Manager = ConnectivityPollManager;

TEST_F(NetTest, AnErrorPageIsASuccessForTextsAndAnErrorForData) {
    const std::string page = server.Url("status?code=500");
    const auto ignore = [](const auto&) {};
    const auto fails = journal.Note("error");
    SendHttpMessage(page, {{"a", "1"}}, journal.Note("post"), fails, caller);
    // Waiting after each of the first two requests fixes their order in the journal. The last
    // three may finish in any order, as their lines are equal.
    ASSERT_TRUE(FramesUntil([&] { return journal.lines.size() == 1; }));
    SendHttpMessageGet(page, journal.Note("text"), fails, caller);
    ASSERT_TRUE(FramesUntil([&] { return journal.lines.size() == 2; }));
    // Once a data callback is given as well, status 500 goes to the error callback, and neither
    // the text nor the data callback is called. Pictures and sounds are treated alike.
    SendHttpMessageGet(page, journal.Note("text"), fails, caller, {}, journal.Note("data"));
    SendHttpMessagTextureGet(page, ignore, fails, caller);
    SendHttpMessagClipGet(page, ignore, fails, caller);
    ASSERT_TRUE(FramesUntil([&] { return journal.lines.size() == 5; }));
    const std::string error = "error 500 This is a ";
    EXPECT_EQ(journal.lines,
              (std::vector<std::string>{"post 500 This is a ", "text 500 This is a ", error, error, error}));
}

TEST_F(NetTest, ProgressIsToldOnceAFrameAfterTheFirstAndTheTextComesBeforeTheData) {
    int frames = 0;
    int calls = 0;
    SendHttpMessageGet(
        server.Url("slow?speed=400000"), journal.Note("text"), journal.Note("error"), caller,
        [&](float progress) {
            // frames is raised by the waiting condition below, so a progress call that is left out
            // or made twice breaks the equality at once.
            EXPECT_EQ(++calls, frames);
            EXPECT_TRUE(journal.lines.empty());
            EXPECT_LE(progress, 1);
        },
        journal.Note("data"));
    EXPECT_EQ(calls, 0);
    ASSERT_TRUE(FramesUntil([&] { return ++frames, !journal.lines.empty(); }));
    // Guards the test itself: a reply that came too fast would leave the checks in the progress
    // callback hardly used.
    EXPECT_GT(calls, 2);
    EXPECT_EQ(journal.lines, (std::vector<std::string>{"text 200 xxxxxxxxxx", "data 200 xxxxxxxxxx"}));
}

TEST_F(NetTest, PicturesAndSoundsArriveDecoded) {
    std::shared_ptr<Texture> texture;
    ClipRef clip;
    const auto fails = [](const HttpReply& reply) { ADD_FAILURE() << reply.error; };
    SendHttpMessagTextureGet(
        server.Url("picture.png"), [&](auto got) { texture = got; }, fails, caller);
    SendHttpMessagClipGet(
        server.Url("sound.mp3"), [&](auto got) { clip = got; }, fails, caller);
    ASSERT_TRUE(FramesUntil([&] { return texture && clip; }));
    EXPECT_EQ(texture->Width(), 64);
    // The tolerance leaves room for the padding that MP3 encoding adds.
    EXPECT_NEAR(clip->Length(), 0.5, 0.1);
}

TEST_F(NetTest, NobodyIsCalledOnceTheCallerIsGone) {
    SendHttpMessageGet(server.Url("ping_do_not_delete.html"), journal.Note("text"), journal.Note("error"), caller);
    caller.Destroy();
    // The request may or may not go out once its caller is destroyed. The frame limit ends the
    // wait if it does not; the ten frames after it give a reply time to arrive.
    ASSERT_TRUE(FramesUntil([&] { return !server.Requests().empty() || Clock::Frame() > 100; }));
    Frames(10);
    EXPECT_TRUE(journal.lines.empty());
}

TEST_F(NetTest, AQuestionIsSignedAndItsAnswerReadOrNotBelieved) {
    Servers::Set("gameServerKey", "mellowharbor");
    server.Add("/Rank.php", [](const DevRequest& request) {
        // The signature is made here without field names and still has to match the one sent, so
        // only the values count. The name holds Arabic letters, a space and an ampersand, which
        // must survive the encoding of both POST and GET.
        const bool isGenuine = request.Field("hash") == Signature({{"", request.Field("name")}, {"", "-7"}});
        // The blanks around the 4 check that ReadNumber tolerates them.
        return isGenuine ? DevReply{.body = " 4\n"} : DevReply{.status = 403, .body = "Who are you?"};
    });
    server.Add("/Error.php", [](const DevRequest&) { return DevReply{.status = 500, .body = "4"}; });
    server.Add("/Maintenance.php", [](const DevRequest&) { return DevReply{.body = "<html>4</html>"}; });
    // A reader that throws must lead to an empty answer and not end the program.
    const auto throws = [](const std::string& body) -> std::optional<int> { throw std::runtime_error(body); };

    std::vector<std::string> answers;
    const auto ask = [&](Question<int> question) {
        Ask<int>(caller, question, [&](std::optional<int> rank) { answers.push_back(rank ? Text(*rank) : "none"); });
        // before is taken after Ask has returned, so an answer given within Ask would not be
        // noticed. Even a question that can't be sent has to be answered later, while frames pass.
        ASSERT_TRUE(FramesUntil([&, before = answers.size()] { return answers.size() > before; }));
    };
    const HttpFields fields = {{"name", "ليلى & 1"}, {"delta", "-7"}};
    ask({.page = "Rank.php", .fields = fields, .isSigned = true, .read = ReadNumber});
    ask({.page = "Rank.php", .fields = fields, .isSigned = true, .isGet = true, .read = ReadNumber});
    ask({.page = "Rank.php", .fields = fields, .read = ReadNumber});
    // The status is not looked at: a 4 sent with status 500 is still read as 4, while the page of
    // markup around a 4 yields none.
    ask({.page = "Error.php", .read = ReadNumber});
    ask({.page = "Maintenance.php", .read = ReadNumber});
    ask({.page = "Rank.php", .fields = fields, .isSigned = true, .read = throws});
    Servers::Set(Servers::gameServer, "");
    ask({.page = "Rank.php", .read = ReadNumber});
    EXPECT_EQ(answers, (std::vector<std::string>{"4", "4", "none", "4", "none", "none", "none"}));

    Servers::Set("gameServerKey", "");
    EXPECT_EQ(Signature({}), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
}

// Keeps each change of the connection in order, and the title key of the last dialog asked for.
// Get must name the type that was posted.
struct OnlineListener : Component {
    void Hear(const Notification& note) { changes.push_back(note.Get<bool>()); }
    void Show(const Notification& note) { shown = note.Get<ModalDialogInfo>().titleKey; }
    std::vector<bool> changes;
    std::string shown;
};

TEST_F(NetTest, TheThirdFailedPingMeansOfflineAlsoWithSuccessesBetween) {
    auto& listener = Object::Create("listener").Add<OnlineListener>();
    NotificationCenter::AddListener({&listener, &OnlineListener::Hear}, NotificationType::ConnectivityChange);
    NotificationCenter::AddListener({&listener, &OnlineListener::Show}, NotificationType::UI_ShowModalDialog);
    server.Add("/ping_do_not_delete.html", [](const DevRequest&) { return DevReply{.status = 404}; });
    // No manager exists yet, which counts as offline and brings up the dialog.
    EXPECT_FALSE(Manager::HasInternetWithErrorDisplay());
    EXPECT_EQ(listener.shown, "noInternet.title");

    auto& manager = Object::Create("online").Add<Manager>();
    ASSERT_TRUE(FramesUntil([] { return Manager::HasInternet(); }));  // any reply will do
    // Two failures are not enough. The successes between them do not wipe them out, so the next
    // failure is the third and turns the state to offline.
    for (const bool hasSucceeded : {false, true, false, true}) manager.hasPing(hasSucceeded);
    EXPECT_TRUE(Manager::HasInternet());
    manager.hasPing(false);
    EXPECT_FALSE(Manager::HasInternet());
    // Already offline, so this failure must not be announced again: the list of changes stays at
    // true, false.
    manager.hasPing(false);
    EXPECT_EQ(listener.changes, (std::vector<bool>{true, false}));

    const std::size_t pings = server.Requests().size();
    // 61 frames of 0.1 s are 6.1 s, enough for exactly one more ping. A single reply brings the
    // state back to online, whereas losing it took three failures.
    Frames(61, 0.1);
    ASSERT_TRUE(FramesUntil([&] { return Manager::HasInternet(); }));
    EXPECT_EQ(server.Requests().size(), pings + 1);

    Servers::Set(Servers::contentNetwork, "");
    Frames(61, 0.1);
    EXPECT_FALSE(Manager::HasInternet()) << "no way to the servers: at once";
}

TEST_F(NetTest, OnePingAtATimeAndOnlyItsFirstBytes) {
    server.Add("/ping_do_not_delete.html", [](const DevRequest&) { return DevReply{.secondsBefore = 60}; });
    Object::Create("online").Add<Manager>();
    ASSERT_TRUE(FramesUntil([&] { return !server.Requests().empty(); }));
    // 30 s pass on the driven clock, time for several pings, but the first is still unanswered and
    // holds back the next.
    Frames(300, 0.1);
    // Real time, which the driven frames don't supply, for a surplus request to reach the server.
    usleep(50'000);
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(NetTest, APageWithoutEndMeansOnline) {
    // 1 MiB at 100,000 bytes a second takes about 10.5 s, so the page is far from whole when its
    // first bytes arrive.
    const std::string endless(1 << 20, 'x');
    server.Add("/ping_do_not_delete.html",
               [endless](const DevRequest&) { return DevReply{.body = endless, .bytesPerSecond = 100'000}; });
    Object::Create("online").Add<Manager>();
    ASSERT_TRUE(FramesUntil([] { return Manager::HasInternet(); }));
}

TEST_F(NetTest, ALargeFileIsCachedAPieceAFrame) {
    const std::string bytes(25'000, 'b');
    // Empty until the callback comes, which tells not yet written from failed.
    std::optional<bool> written;
    const auto onWritten = [&](bool isWritten) { written = isWritten; };
    CacheUtils::CacheToDisk(caller, bytes, folder, "levels", onWritten);
    // 25,000 bytes take three frames. After two, neither the callback nor the file under its final
    // name may be there.
    Frames(2);
    EXPECT_FALSE(written);
    EXPECT_FALSE(Files::Exists(folder + "/levels")) << "a file counts as cached only when it is whole";
    Frames(1);
    EXPECT_EQ(written, true);

    // Differs from the first content, so that the read below shows which of the two was kept.
    CacheUtils::CacheToDisk(caller, "other", folder, "levels", onWritten);
    std::optional<std::string> read;
    CacheUtils::LoadFromCache(caller, folder, "levels", [&](auto got) { read = got; });
    ASSERT_TRUE(FramesUntil([&] { return read.has_value(); }));
    EXPECT_EQ(read, bytes) << "what is there stays";
}

TEST_F(NetTest, WhatCanNotBeCachedOrReadIsToldSo) {
    const Log::Capture log;
    // Names that lead out of the folder or into another one are refused. No frame runs before the
    // check, so the refusal has to come within the call.
    for (const char* name : {"../levels", "a/b", ".."}) {
        std::optional<bool> written;
        CacheUtils::CacheToDisk(caller, "x", folder, name, [&](bool isWritten) { written = isWritten; });
        EXPECT_EQ(written, false) << name;
    }
    bool hasRead = false;
    bool hasClip = false;
    CacheUtils::LoadFromCache(caller, folder, "missing", [&](auto bytes) { hasRead = !bytes; });
    CacheUtils::LoadFromCacheClip(caller, folder, "missing", [&](auto clip) { hasClip = !clip; });
    ASSERT_TRUE(FramesUntil([&] { return hasRead && hasClip; }));
}

TEST_F(NetTest, DatesAreReadAsPeopleWriteThem) {
    const auto evening = ServerTime::ParseTime("2020-12-07T20:05:03");
    ASSERT_TRUE(evening);
    // Seconds since 1970 in UTC: 18,603 days make 1,607,299,200, and 20:05:03 adds 72,303.
    EXPECT_EQ(evening->time_since_epoch().count(), 1'607'371'503);
    EXPECT_EQ(ServerTime::DateToString(*evening), "2020-12-07T20:05:03");
    // Single digits, stray blanks and a zone name are accepted, and the zone does not shift the
    // time. With slashes the month comes first: 12/7 is 7 December.
    for (const char* text : {"2020-12-7T20:05:03", "2020-12-07 20:05:03\n", " 2020-12-07 T20:05:03",
                             "12/07/2020 20:05:03", "12/7/2020 8:05:03 PM", "2020-12-07CEST20:05:03"}) {
        EXPECT_EQ(ServerTime::ParseTime(text), evening) << text;
    }
    // 12 AM is hour 0. With AM or PM the seconds may be left out; without it, 12/7/2020 20:05 is
    // refused below.
    EXPECT_EQ(ServerTime::ParseTime("1/2/2020 12:05 AM"), ServerTime::ParseTime("2020-01-02T00:05:00"));
    // Refused are, among others, hour 13 with PM, month 31, 30 February, hour 24, a year of two
    // digits and text after the seconds. The huge month must not overflow into a valid one.
    for (const char* text :
         {"", "soon", "7 Dec 2020", "12/7/2020", "12/7/2020 13:05:03 PM", "31/12/2020 10:00:00", "12/7/2020 20:05",
          "12/7/20 20:05:03", "12-7-2049T20:05:03", "2019-02-30T00:00:00", "2019-03-05T24:00:00",
          "2019-03-05T17:04:09Z", "2019-03-05T17:04:09:00", "99999999999999/1/2020 1:00:00"}) {
        EXPECT_FALSE(ServerTime::ParseTime(text)) << text;
    }
}

TEST_F(NetTest, TheGameServerTellsTheTime) {
    auto& serverTime = Object::Create("time").Add<ServerTime>();
    Object& second = Object::Create("second");
    second.Add<ServerTime>();
    // A second ServerTime destroys its own object, and the first stays the instance.
    EXPECT_TRUE(second.IsDestroyed());
    EXPECT_EQ(ServerTime::Instance(), &serverTime);

    std::vector<bool> answers;
    const auto onComplete = [&](auto date) { answers.push_back(date.has_value()); };
    serverTime.RetrieveServerTime(onComplete);
    ASSERT_TRUE(FramesUntil([&] { return answers.size() == 1; }));
    // Takes the place of the page that the fixture added under this path.
    server.Add("/serverTime.php", [](const DevRequest&) { return DevReply{.status = 500, .body = "Sorry"}; });
    serverTime.RetrieveServerTime(onComplete);
    ASSERT_TRUE(FramesUntil([&] { return answers.size() == 2; }));
    Servers::Set(Servers::gameServer, "");
    serverTime.RetrieveServerTime(onComplete);
    ASSERT_TRUE(FramesUntil([&] { return answers.size() == 3; }));
    EXPECT_EQ(answers, (std::vector<bool>{true, false, false}));
}

TEST_F(NetTest, AddressesInThePrivateFolderPrevail) {
    Files::SetDataFolder(folder);
    ASSERT_TRUE(Files::Write(folder + "/servers.json", R"({"gameServer": "https://example.org/game"})"));
    // Starts afresh from the file: the game server comes from there, and the content network, set
    // by the fixture but not named in the file, is gone.
    Servers::Reload();
    EXPECT_EQ(Servers::Url(Servers::gameServer, "a.php"), "https://example.org/game/a.php");
    EXPECT_EQ(Servers::Url(Servers::contentNetwork, "a"), "") << "none set: offline";
    // Lacks its closing brace. Reload has to survive that and name the file in the log.
    ASSERT_TRUE(Files::Write(folder + "/servers.json", "{\"gameServer\": 5"));
    const Log::Capture log;
    Servers::Reload();
    EXPECT_TRUE(log.Has(folder + "/servers.json"));
}

}  // namespace
