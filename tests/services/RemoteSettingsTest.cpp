// Settings on their way from the server into the game.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "core/net/Servers.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/run/Frame.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "play/features/FeatureScreens.h"
#include "player/inventory/GameplaySettings.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "services/remote/DynamicDataManager.h"
#include "tests/Damager.h"
#include "tests/FramesUntil.h"
#include "tests/ScreenFlow.h"
#include "tools/devserver/Pages.h"

namespace {

using Quorvane::QuorvaneSDK;
using Item = VorlandexInventoryItem;

// Plays whole starts of the game against a local server. The preferences file in the test's folder
// outlives each start, and so carries settings from one to the next.
class RemoteSettingsTest : public testing::Test {
  protected:
    RemoteSettingsTest() {
        std::filesystem::remove_all(folder);
        Files::SetDataFolder(folder);
        Clock::DriveByHand();
        publisher->campaignFolder = folder + "/campaigns";
        Quorvane::QuorvaneSDKConfig::LoadFromResources();
        Quorvane::QuorvaneSDKConfig::UseServer(server.Url("publisher/"));
    }
    ~RemoteSettingsTest() override {
        EndGame();
        RemoteValues::ReturnToBuiltIn();
        Quorvane::QuorvaneSDKConfig::Use({});
        Files::SetDataFolder({});
    }

    void Publish(const char* group, const Json& values) const {
        // One file holds one group, under its own name. Publishing the same group again replaces
        // all its values.
        Files::Write(Text(folder, "/campaigns/groups/", group, ".json"), JsonText(Json{{group, values}}));
    }
    static void EndGame() {
        // The world goes first, so that no component is left that could still use the preferences
        // once they are closed.
        World::Clear();
        Preferences::Close();
    }
    // Up to where the settings are read. Says how often that was.
    int StartGame() {
        EndGame();
        Preferences::Open(folder + "/preferences.db");
        QuorvaneSDK::Instance();
        Quorvane::ConsentHelper::Data().SetValue(true);
        Object& managers = Object::Create("managers");
        managers.Add<DynamicDataManager>();
        settings = &managers.Add<GameplaySettings>();
        // Taken before Initialize, so this price can only come from what is built in or was stored
        // by an earlier start.
        priceAtFirst = settings->GetPowerUpSetting(Item::joker)->cost;
        reads = 0;
        // The reader does nothing but count. It stands for all settings being read once.
        RemoteValues::AddReader(SettingsTurn::LuckySpin, *settings, [this] { ++reads; });
        QuorvaneSDK::Instance().Initialize();
        FramesUntil([this] { return reads > 0; });
        // Goes on for 20 frames after the first reading, so that an unwanted second one would show
        // up in the result.
        for (int i = 0; i < 20; ++i) RunFrame(0.01);
        return reads;
    }

    const std::string folder = testing::TempDir() + Text("remote_settings_", getpid());
    DevServer server;
    const std::shared_ptr<Publisher> publisher = AddAllPages(server);
    GameplaySettings* settings = nullptr;
    int priceAtFirst = 0;  // of a joker, before the server has answered
    int reads = 0;
    const Log::Capture log;
};

TEST_F(RemoteSettingsTest, AChangedPriceHoldsFromTheNextStartOnAndOffline) {
    EXPECT_EQ(StartGame(), 1);
    EXPECT_NE(settings->GetPowerUpSetting(Item::joker)->cost, 77);

    Publish("Items", {{"joker", "77,1,true,1,14400"}});
    Publish("Chest: Gold", {{"item1", "99,coins,1"}});
    Publish("Treasure Hunt", {{"dateStart", "2030-01-01T00:00:00"}});
    EXPECT_EQ(StartGame(), 1);
    EXPECT_EQ(settings->GetPowerUpSetting(Item::joker)->cost, 77);
    EXPECT_EQ(settings->GetChestLoot(ChestType::gold), (std::vector<ChestLoot>{{{Item::coins, 99}, 1}}));
    EXPECT_EQ(RemoteValues::Get<std::string>("Treasure Hunt", "dateStart"), "2030-01-01T00:00:00");

    // Whatever spoils the answer, the price from the last good start holds. That priceAtFirst is
    // 77 as well shows that it was there before the server was asked.
    for (const DevFault fault : {DevFault::Wrong, DevFault::Nonsense, DevFault::Broken}) {
        server.Order("/publisher/campaigns", fault);
        EXPECT_EQ(StartGame(), 1);
        EXPECT_EQ(settings->GetPowerUpSetting(Item::joker)->cost, 77) << NameOf(fault);
        EXPECT_EQ(priceAtFirst, 77);
    }
}

TEST_F(RemoteSettingsTest, APriceThatComesDuringALevelHoldsFromTheMapOnAndNewsAtOnce) {
    ScreenFlow flow(MenuState::Playing);
    Publish("Items", {{"joker", "77,1,true,1,14400"}});
    Publish("News Feed", {{"isEnabled", true}, {"url", ""}});
    int newsReads = 0;
    // Spoils the answer during the start, so that StartGame ends with the old price read and the
    // new one arrives later, in the middle of the level.
    server.Order("/publisher/campaigns", DevFault::Broken);
    StartGame();
    // Only a reading that finds the feed enabled adds one, so a call made before the published
    // values have come would not be counted.
    RemoteValues::AddReader(SettingsTurn::News, *settings,
                            [&] { newsReads += RemoteValues::Get("News Feed", "isEnabled", false); });
    ASSERT_TRUE(FramesUntil([] { return !QuorvaneSDK::Crm().CrmInitialized().False(); }));
    RunFrame();
    EXPECT_EQ(newsReads, 1);
    EXPECT_NE(settings->GetPowerUpSetting(Item::joker)->cost, 77);
    // The news was read while the level was still on, but the price has to wait. One frame on the
    // map is enough to bring it, as the second reading.
    flow.state = MenuState::ViewingMap;
    RunFrame();
    EXPECT_EQ(settings->GetPowerUpSetting(Item::joker)->cost, 77);
    EXPECT_EQ(reads, 2);
}

// Whatever one group holds, the others count. DAMAGED_DOCUMENTS=10000 takes more of them.
TEST_F(RemoteSettingsTest, ADamagedGroupStopsNobodyElse) {
    StartGame();
    const std::vector<std::string> groups = {"Items",
                                             "Chest: Gold",
                                             "General Settings",
                                             "Continue Offer",
                                             "IAP",
                                             "WindowsManager",
                                             "Letter Distribution Overwrite",
                                             "Ads"};
    const Json junk[] = {nullptr,
                         -1,
                         1e300,
                         "",
                         "free",
                         "1,2",
                         "-5,coins,-5",
                         Json::array(),
                         Json::object(),
                         true,
                         "99999999999999999999,0,true,1,1",
                         Json{{"item1", Json::array({1})}}};
    const char* wanted = std::getenv("DAMAGED_DOCUMENTS");
    const int rounds = wanted ? std::atoi(wanted) : 500;
    Damager damager(1);
    for (int round = 0; round < rounds; ++round) {
        // Each round starts from the built-in values, so that damage does not pile up and a
        // failure belongs to one document.
        RemoteValues::ReturnToBuiltIn();
        Json document = Json::object();
        for (const std::string& group : groups) document[group] = RemoteValues::Group(group);
        const std::string& damaged = groups[damager.Below(std::ssize(groups))];
        Json& values = document[damaged];
        // One time in five the whole group becomes junk, as does a group that is no object.
        // Otherwise each of its values is swapped with a chance of one half.
        if (!values.is_object() || damager.Below(5) == 0) {
            values = junk[damager.Below(std::size(junk))];
        } else {
            for (auto& [key, value] : values.items()) {
                if (damager.Below(2) == 0) value = junk[damager.Below(std::size(junk))];
            }
        }
        // The number of the round serves as a mark: finding it again below shows that this
        // document was taken, and not one from before.
        document["Sale Offer"] = {{"price", round}};
        RemoteValues::Take(document);
        settings->ApplyRemoteValues();
        ReadFeatureScreens();
        ASSERT_EQ(RemoteValues::Get<int>("Sale Offer", "price"), round);
        for (const std::string& group : groups) {
            if (group == damaged) continue;
            ASSERT_EQ(RemoteValues::Group(group), document[group]) << damaged;
        }
        // Even with its own group damaged, a chest must not end up empty: the gold one keeps at
        // least 1 loot and the sun chest at least 10.
        for (const auto& [type, count] : {std::pair(ChestType::gold, 1), std::pair(ChestType::sunChest, 10)}) {
            ASSERT_GE(std::ssize(settings->GetChestLoot(type)), count) << JsonText(document);
        }
        ASSERT_GT(settings->GetPowerUpSetting(Item::joker)->cost, 0) << JsonText(values);
        ASSERT_GT(settings->level.multiplierLetterProbabilities[0], 0);
    }
}

TEST_F(RemoteSettingsTest, ReadersComeInTheirOrderAndOneThatFailsStopsNobody) {
    struct Owner : Component {};
    Owner& owner = Object::Create("owner").Add<Owner>();
    // Takes back any reading done before, so that the readers added next have to wait for
    // LetAllRead.
    RemoteValues::ReturnToBuiltIn();
    std::string order;
    RemoteValues::AddReader(SettingsTurn::WordFest, owner, [&] { order += "fest "; });
    RemoteValues::AddReader(SettingsTurn::PiggyBank, owner, [&] { order += "bank "; });
    RemoteValues::AddReader(SettingsTurn::Levels, owner, [&] { throw std::runtime_error("no levels"); });
    // This reader's owner is destroyed before the reading, so "ghost" must not turn up in the
    // order.
    RemoteValues::AddReader(SettingsTurn::LetterRush, Object::Create("gone").Add<Owner>(), [&] { order += "ghost "; });
    World::Find("gone")->DestroyNow();
    EXPECT_EQ(order, "");
    RemoteValues::LetAllRead();
    // The second call must add nothing: each reader has had its turn. "bank" comes before "fest"
    // though it was added later, because the turn decides.
    RemoteValues::LetAllRead();
    EXPECT_EQ(order, "bank fest ");
    EXPECT_TRUE(log.Has("no levels"));
    // Whoever is added after the reading is called at once, even with a turn that has passed.
    RemoteValues::AddReader(SettingsTurn::Prices, owner, [&] { order += "late"; });
    EXPECT_EQ(order, "bank fest late");
}

// What it leaves out is gone.
TEST(DemonstrationSettings, ReplaceGroupsAsAWhole) {
    // The path is relative, so the test has to run from the project's root folder.
    for (const auto& file : std::filesystem::directory_iterator("tools/devserver/demo/groups")) {
        const Json groups = ParseJson(*Files::Read(file.path()));
        for (const auto& [group, values] : groups.items()) {
            // A published group takes the place of the built-in one. If that had the keys a and b
            // and the file only a, then b would be lost.
            for (const std::string& key : RemoteValues::Keys(group)) {
                EXPECT_TRUE(values.contains(key)) << group << ": " << key;
            }
        }
    }
}

}  // namespace
