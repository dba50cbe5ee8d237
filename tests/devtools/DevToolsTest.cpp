/*
 * Tries out the developer tools without a screen: which addresses count as this machine, how tools
 * are found by words, what some of them do, and what the Logger keeps. Tools come as lists that
 * the tests ask for anew each time, since what is on offer depends on the state of the game; Use
 * looks one up by name and runs it. Tests that create a game clear the World again, because the
 * managers are reached through static instances.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/settings/RemoteValues.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "devtools/Logger.h"
#include "devtools/Loopback.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "events/crew/CrewEventManager.h"
#include "events/wordfest/WordFestManager.h"

namespace {

using testing::ElementsAre;

TEST(DevTools, TalkOnlyToThisMachine) {
    for (const char* here : {"http://127.0.0.1:8080/", "http://localhost/x", "https://[::1]:8080/", "http://[::1]"}) {
        EXPECT_TRUE(IsOnThisMachine(here)) << here;
    }
    // Here the local name stands where it is not the host: in the path, at the start of a longer
    // name, before an @ or in the query. Text without a scheme is refused too.
    for (const char* elsewhere : {"", "127.0.0.1", "https://example.com/127.0.0.1", "http://127.0.0.1.example.com/",
                                  "http://127.0.0.1:1@example.com/", "http://localhost.example.com", "http://[::1].com",
                                  "http://example.com?localhost"}) {
        EXPECT_FALSE(IsOnThisMachine(elsewhere)) << elsewhere;
    }
}

std::vector<DevTool> SomeTools() {
    const auto run = [] {};
    // Entries without a run are headings for those after them.
    return {{"Sale begins", run}, {"Piggy bank"}, {"Ten coins more", run},
            {"Emptied", run},     {"Bundles"},    {"Coins and jokers", run}};
}

std::vector<std::string> Find(std::string_view words) {
    std::vector<std::string> names;
    for (const DevTool& tool : DevTools::Matching({"Shop", {}, SomeTools}, words)) names.push_back(tool.name);
    return names;
}

TEST(DevTools, AreFoundByAnyWordsOfTheirHeadingsAndNames) {
    EXPECT_THAT(Find("COINS"), ElementsAre("Shop: Piggy bank", "Ten coins more", "Shop: Bundles", "Coins and jokers"));
    // Each word has to occur somewhere in the tool's name or its headings, and a part of a word
    // will do: Emptied has empt itself and gets pig from Piggy bank.
    EXPECT_THAT(Find("empt pig"), ElementsAre("Shop: Piggy bank", "Emptied"));
    // Sale begins comes before the first heading, so it is listed under the page's own name.
    EXPECT_THAT(Find("shop sale"), ElementsAre("Shop", "Sale begins"));
    EXPECT_THAT(Find("whale"), ElementsAre());
}

bool Use(const std::vector<DevTool>& tools, std::string_view name) {
    const auto tool = std::ranges::find(tools, name, &DevTool::name);
    if (tool != tools.end()) tool->run();
    return tool != tools.end();
}

TEST(DevTools, FindNoWordsWithoutAWordFest) {
    Object& game = Object::Create("game");
    game.Add<CheatsManager>();
    game.Add<WordFestManager>();
    RunFrame();
    EXPECT_TRUE(Use(DevTools::EventTools(), "Three words found"));
    EXPECT_EQ(CheatsManager::Instance()->Said().back(), "Word fest: no words today");
    World::Clear();
}

TEST(DevTools, SpeakOfACrewOnlyWhereOneIs) {
    Clock::DriveByHand();
    // Replace swaps whole groups, so a changed copy goes in to keep the other settings.
    Json settings = RemoteValues::Group("Crew Event");
    settings["enabled"] = false;
    RemoteValues::Replace("Crew Event", settings);
    Object& game = Object::Create("game");
    game.Add<CheatsManager>();
    game.Add<CrewEventManager>();
    RunFrame();
    RemoteValues::LetAllRead();
    EXPECT_FALSE(Use(DevTools::CrewTools(), "Letters by number"));
    EXPECT_TRUE(Use(DevTools::CrewTools(), "Crew begins"));
    // The list is asked for again, as the crew that has just begun brings this tool with it.
    ASSERT_TRUE(Use(DevTools::CrewTools(), "Letters by number"));
    EXPECT_EQ(CrewEventManager::Instance()->TotalTilesWin(), 10);
    World::Clear();
    RemoteValues::ReturnToBuiltIn();
    Preferences::DeleteAll();
}

TEST(DevTools, KeepTheLastErrorWithWhatCameBefore) {
    const Log::Capture quiet;
    Logger log;
    Log::Info("a tap");
    Log::Error("no such island");
    Log::Warning("no answer from ip.php");
    const auto texts = [](const std::vector<Logger::Line>& lines) {
        std::vector<std::string> all;
        for (const Logger::Line& line : lines) all.push_back(line.text);
        return all;
    };
    // The error stands before the tap that led up to it; the warning came later and is no part of
    // this.
    EXPECT_THAT(texts(log.LastError()), ElementsAre("no such island", "a tap")) << "trouble of the network is no error";
    EXPECT_THAT(texts(log.Lines(LogLevel::Warning)), ElementsAre("no answer from ip.php", "no such island"));
    // Twice as many lines as fit push out the old ones, yet the error is still there together with
    // its context.
    for (std::size_t i = 0; i < 2 * Logger::mostLines; ++i) Log::Info(i);
    EXPECT_EQ(log.Lines(LogLevel::Info).size(), Logger::mostLines);
    EXPECT_THAT(texts(log.LastError()), ElementsAre("no such island", "a tap"));
    log.Clear();
    EXPECT_TRUE(log.LastError().empty());
}

}  // namespace
