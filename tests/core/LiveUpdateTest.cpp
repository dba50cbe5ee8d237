/*
 * Runs LiveUpdate against a local server as a row of game starts, each with a fresh consumer,
 * while files and preferences last from one start to the next. Tests publish versions or order
 * faults between the starts, then check which text the consumer ends up with and whether it was
 * told of an update. What was fetched and could be read has to serve later starts, also without
 * the server.
 */
#include "core/downloads/LiveUpdate.h"

#include <unistd.h>

#include <filesystem>
#include <optional>

#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "tests/FramesUntil.h"
#include "tests/core/DrivenWorld.h"
#include "tools/devserver/content/Content.h"

namespace {

// Can read whatever begins with "good".
struct Reader : ILiveUpdateable {
    // The answer through taken decides whether the bytes are kept. A refused text leaves inUse as
    // it was, so a test can see which version won.
    void UpdateFrom(std::span<const std::uint8_t> bytes, Taken taken) override {
        const std::string text(bytes.begin(), bytes.end());
        if (text.starts_with("good")) inUse = text;
        taken(text.starts_with("good"));
    }
    std::string inUse = "built in";
};

class LiveUpdateTest : public DrivenWorld {
  protected:
    LiveUpdateTest() {
        QXPrefs::DeleteAll();
        std::filesystem::remove_all(folder);
        Files::SetDataFolder(folder);
        // The server's data sets lie in a folder of their own below the data folder, so they are
        // wiped together with it before each test.
        AddDataSets(server, folder + "/net");
        Servers::Set(Servers::gameServer, server.Url());
        Servers::Set(Servers::contentNetwork, server.Url());
        Http::AllowPlainHttp(true);
    }
    ~LiveUpdateTest() override {
        Files::SetDataFolder({});
        Servers::Reload();
        QXPrefs::DeleteAll();
    }

    // The version is the end of the file name, so publishing a higher one leaves the older file in
    // place.
    void Publish(int version, const std::string& text) const {
        Files::Write(folder + Text("/net/Dictionaries/French/FrenchData_1.01_", version), text);
    }
    // A start of the game: what the consumer has then, and whether it was told so.
    std::string Start(bool isExpected) {
        Reader reader;
        std::optional<bool> isUpdated;
        struct Owner : Component {};
        // The check is tied to a component, so each start gets an owner that can be destroyed
        // without touching the rest of the world.
        const Handle<Component> owner = Object::Create("owner").Add<Owner>();
        LiveUpdate::CheckForDataUpdate(*owner, reader,
                                       {.name = "Dictionaries/French",
                                        .dataFormatVersion = "1.01",
                                        .defaultLocalVersion = 2,
                                        .onComplete = [&isUpdated](bool isGood) { isUpdated = isGood; }});
        FramesUntil([&isUpdated] { return isUpdated.has_value(); });
        EXPECT_EQ(isUpdated, isExpected) << reader.inUse;
        // The owner goes, and a frame runs, before reader leaves the scope, as LiveUpdate was
        // given a reference to it.
        owner->Destroy();
        RunFrame();
        return reader.inUse;
    }
    // Counts requests for data files by the "Data_" in their names, so asking which versions there
    // are doesn't count.
    std::size_t Downloads() const {
        return static_cast<std::size_t>(std::ranges::count_if(
            server.Requests(), [](const DevRequest& one) { return one.path.find("Data_") != one.path.npos; }));
    }

    const std::string folder = testing::TempDir() + Text("live_update_", getpid());
    DevServer server;
    const Log::Capture log;
};

TEST_F(LiveUpdateTest, TheNewestVersionIsFetchedOnceAndServesLaterStarts) {
    EXPECT_EQ(Start(false), "built in") << "the server knows of none";
    Publish(5, "good 5");
    EXPECT_EQ(Start(true), "good 5");
    EXPECT_EQ(Start(true), "good 5");
    EXPECT_EQ(Downloads(), 1u);
    EXPECT_EQ(QXPrefs::GetInt("Dictionaries/FrenchDataVersion_1.01"), 5);
    EXPECT_TRUE(Files::Exists(folder + "/Dictionaries/FrenchDataUpdateCache/FrenchData_1.01_5"));

    // With this fault the start can't learn of a newer version; the kept copy serves, and the
    // start still reports true.
    server.Order("/", DevFault::Wrong);
    EXPECT_EQ(Start(true), "good 5") << "offline";
    Publish(6, "good 6");
    EXPECT_EQ(Start(true), "good 6");
}

TEST_F(LiveUpdateTest, WhatCanNotBeReadIsNeverKept) {
    Publish(5, "good 5");
    Start(true);
    Publish(6, "damaged");
    // Version 6 is newer but unreadable, so the consumer gets 5 again and the recorded version
    // stays at 5.
    EXPECT_EQ(Start(true), "good 5");
    EXPECT_EQ(LiveUpdate::GetLocalDataVersion("Dictionaries/French", "1.01", 2), 5);
    for (const DevFault fault : {DevFault::Wrong, DevFault::Broken, DevFault::Nonsense}) {
        server.Order("/Dictionaries/French/FrenchData_1.01_6", fault);
        EXPECT_EQ(Start(true), "good 5");
    }
    Publish(6, "good 6");
    EXPECT_EQ(Start(true), "good 6");

    // The disk lost something meanwhile.
    Files::Write(folder + "/Dictionaries/FrenchDataUpdateCache/FrenchData_1.01_6", "go");
    // "go" doesn't begin with "good", so the consumer refuses the kept file and this start is left
    // with the built-in data. The record of version 6 must go too, or the next start would see no
    // need to fetch it.
    EXPECT_EQ(Start(false), "built in");
    EXPECT_EQ(Start(true), "good 6") << "fetched again";
}

TEST_F(LiveUpdateTest, NothingOlderThanWhatComesWithTheGameIsTaken) {
    Publish(1, "good 1");
    EXPECT_EQ(Start(false), "built in");
    Publish(2, "good 2");
    // Version 1 was below the built-in 2 and refused; an equal one is taken and kept, as the start
    // without the server shows.
    EXPECT_EQ(Start(true), "good 2") << "perhaps nothing came with it";
    server.Order("/", DevFault::Wrong);
    EXPECT_EQ(Start(true), "good 2");
}

// The format of levels comes from a server.
TEST_F(LiveUpdateTest, NamesThatLeadElsewhereAreRefused) {
    struct Owner : Component {};
    Reader reader;
    for (const char* format : {"26_../../x", "26/x", "26?x", "", "26..1"}) {
        // Starts as true, so a callback that isn't called fails the test too. No frame runs before
        // the check: the refusal has to come within the call itself.
        bool isUpdated = true;
        LiveUpdate::CheckForDataUpdate(
            Object::Create("owner").Add<Owner>(), reader,
            {.name = "Levels", .dataFormatVersion = format, .onComplete = [&](bool isGood) { isUpdated = isGood; }});
        EXPECT_FALSE(isUpdated) << format;
    }
    // The name is judged before anything is sent, so not even a question about versions may reach
    // the server.
    EXPECT_TRUE(server.Requests().empty());
}

}  // namespace
