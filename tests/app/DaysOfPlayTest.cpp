// Some days of a player, and what the makers, their partners and the phone learn of them.
#include <unistd.h>

#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <sstream>

#include "app/GameManagers.h"
#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/ServerTime.h"
#include "core/net/Servers.h"
#include "core/time/Windows.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/object/Template.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/videos/RewardedVideo.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "player/stats/StatsManager.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/fronts/Advertising.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "publisher_sdk/vendors/Journal.h"
#include "publisher_sdk/vendors/LocalAds.h"
#include "publisher_sdk/vendors/LocalShop.h"
#include "store/purchases/Purchase.h"
#include "tests/FramesUntil.h"
#include "tests/core/DrivenWorld.h"
#include "tools/devserver/Pages.h"
#include "ui/text/Localization.h"

namespace {

using Quorvane::LocalAds;
using Quorvane::LocalShop;
using Quorvane::QuorvaneSDK;
using enum NotificationType;

// The journal as people would tell it: without ids, times, and what is the same each day.
class ReadableJournal {
  public:
    // Deletes the journal after reading it, so that the next call tells just what came in between.
    // The text begins with a line break because the expected raw strings do.
    std::string Take() {
        std::istringstream lines(Files::Read(Quorvane::Journal::File()).value_or(""));
        Files::Delete(Quorvane::Journal::File());
        std::string text = "\n";
        for (std::string line; std::getline(lines, line);) {
            const std::size_t brace = line.find(" {");
            // A line is a name, then perhaps a space and a JSON object. Without " {" the position
            // is npos, so the details are empty and the name is the whole line.
            const Json details = brace == line.npos ? Json::object() : ParseJson(line.substr(brace));
            const std::string told = Tell(line.substr(0, brace), details);
            if (!told.empty()) text += told + "\n";
        }
        return text;
    }

  private:
    // Turns one entry into a line of the story, or into an empty string, which Take leaves out.
    // The player's state and the reminders have forms of their own and return early; the rest
    // loses its speaker's prefix and gains the details worth telling.
    std::string Tell(std::string_view what, const Json& details) {
        if (what == "product player") return Changes(details);
        if (what == "phone reminds") return Text("phone, ", DayOf(details["due"]), ": ", Plain(details["text"]));
        // What each day has in the same way, and what everybody hears.
        constexpr std::string_view dull[] = {"product start",
                                             "attribution start",
                                             "campaigns event",
                                             "campaigns player",
                                             "product event ad_willload",
                                             "product event ad_didload",
                                             "attribution event test-custom"};
        for (const std::string_view beginning : dull) {
            // Compares beginnings, so "campaigns event" silences whatever event follows these
            // words.
            if (what.starts_with(beginning)) return {};
        }
        constexpr std::pair<std::string_view, std::string_view> speakers[] = {{"product event ", ""},
                                                                              {"product ", "  charts: "},
                                                                              {"attribution event ", "  advertisers: "},
                                                                              {"campaigns ", "  campaigns: "}};
        std::string told(what);
        // The longer "product event " must come before "product ", or events would be told as
        // charts. The loop needs no break: it tests the text already changed, and "ad_willshow" or
        // "  charts: revenue" begins with none of the later prefixes.
        for (const auto& [speaker, name] : speakers) {
            if (told.starts_with(speaker)) told = Text(name, what.substr(speaker.size()));
        }
        // The order here, not that in the journal, sets the order of the details in a told line.
        // Keys that aren't listed are left out.
        constexpr const char* telling[] = {"action",         "item",    "ad_placement",  "iap_sku",
                                           "economy_change", "dollars", "error_message", "focus_out_duration",
                                           "evtname_sub",    "price",   "total_spend"};
        for (const char* key : telling) {
            if (details.contains(key)) told += Text(" ", Plain(details[key]));
        }
        return told;
    }
    // The player's state travels with each event that finds it changed.
    std::string Changes(const Json& player) {
        std::string told;
        // These are the values whose changes are told; a change in anything else leaves no trace
        // in the story.
        constexpr const char* telling[] = {"install_days", "consecutive_days_played", "number_of_purchases",
                                           "total_spend",  "max_level_reached",       "total_suns_earned"};
        for (const char* key : telling) {
            // The first look at known[key] creates a null, which equals no number, so even a first
            // 0 is told. `known` outlives Take and EndGame: the second morning therefore tells
            // just what differs from the evening before.
            if (!player.contains(key) || known[key] == player[key]) continue;
            known[key] = player[key];
            told += Text(", ", key, " ", JsonText(player[key]));
        }
        return told.empty() ? told : "player" + told;
    }
    static std::string Plain(const Json& value) {
        // JsonText would put quotes around a string.
        return value.is_string() ? value.get<std::string>() : JsonText(value);
    }
    // Never at night; the hour is left to chance.
    static std::string DayOf(long long due) {
        // `due` is in seconds since 1970 and in UTC. Both the limits of the day and the date that
        // is told need the player's local time.
        const Moment local = Moment(std::chrono::seconds(due)) + Clock::LocalOffset();
        const Moment midnight = std::chrono::floor<std::chrono::days>(local);
        EXPECT_GE(local - midnight, std::chrono::hours(9));
        EXPECT_LE(local - midnight, std::chrono::hours(21));
        // Takes month and day out of the date: "2030-03-04..." gives "03-04".
        return ServerTime::DateToString(local).substr(5, 5);
    }

    std::map<std::string, Json> known;
};

// Runs the game with its managers against a server within the test. StartGame and EndGame stand
// for starting and quitting the program: what lives in memory goes, while the data folder and the
// server stay, so one test can cover several days. Leave and ReturnAfter stay within one run, and
// the journal collects what was reported in the meantime.
class DaysOfPlay : public DrivenWorld {
  protected:
    DaysOfPlay() {
        std::filesystem::remove_all(folder);
        Files::SetDataFolder(folder);
        for (const std::string_view server : {Servers::gameServer, Servers::contentNetwork}) {
            // Both names lead to the same server; the publisher gets a path of its own on it.
            Servers::Set(server, devServer.Url());
        }
        Servers::Set(Servers::publisher, devServer.Url("publisher/"));
        Http::AllowPlainHttp(true);
    }
    ~DaysOfPlay() override {
        // The game must end first, while its servers and its folder are still the test's. The
        // settings below belong to the whole program and would otherwise reach the next test.
        EndGame();
        Servers::Reload();
        Http::AllowPlainHttp(false);
        Quorvane::QuorvaneSDKConfig::Use({});
        LocalAds::turns.clear();
        Files::SetDataFolder({});
    }

    void StartGame(const char* localTime) {
        // The player lives three hours ahead of UTC: 18:00 local time is 15:00 on the driven
        // clock.
        Clock::DriveByHand(*ServerTime::ParseTime(localTime) - std::chrono::hours(3), std::chrono::hours(3));
        // Opened before the managers are made. It is the same file at each start within a test, so
        // a later day finds the progress of the earlier ones.
        Preferences::Open(folder + "/preferences.db");
        Localization::SetLanguage("English");
        Object::Create("managers").Add<GameManagers>();
        // This answer and the one for videos read the fixture's members when they are asked, so a
        // test can change `shopAnswer` or `isVideoWatched` between two calls without setting them
        // up again.
        LocalShop::askPlayer = [this](const Quorvane::ShopProduct&, LocalShop::Reply reply) { reply(shopAnswer); };
        LocalAds::showCard = [this](Quorvane::AdType, LocalAds::Answer answer) { answer(isVideoWatched); };
        Template::Make("play/Level")->SetActive(true);
        // Connection, shop, ads and campaigns become ready in their own time. Going on earlier
        // would make the journal depend on which was faster. If one doesn't come, the captured log
        // is printed.
        ASSERT_TRUE(FramesUntil([] {
            return ConnectivityPollManager::HasInternet() && QuorvaneSDK::Shop().PuchasingAvailable() &&
                   QuorvaneSDK::Ads().RewardedAdReady() && QuorvaneSDK::Crm().CrmInitialized().Completed();
        })) << testing::PrintToString(quiet.Lines());
        NotificationCenter::Post(GameInitialised);
        Frames(5);
    }
    // Follows the order of a real quit: the components hear of it, then they are destroyed, and
    // the preferences close last so that they stay open for as long as components exist.
    static void EndGame() {
        World::Tell(&Component::OnApplicationQuit);
        // The next StartGame runs in the same process and must not find the game still quitting.
        App::isQuitting = false;
        World::Clear();
        Preferences::Close();
    }
    // The focus goes before the pause, and ReturnAfter undoes both in reverse order. The clock
    // moves while the game is paused, so the game meets the whole absence at once.
    static void Leave() {
        World::Tell(&Component::OnApplicationFocus, false);
        World::Tell(&Component::OnApplicationPause, true);
    }
    static void ReturnAfter(std::chrono::seconds time) {
        Clock::Advance(static_cast<double>(time.count()));
        World::Tell(&Component::OnApplicationPause, false);
        World::Tell(&Component::OnApplicationFocus, true);
    }

    // Goes through one level by sending the messages that the screens would send, from the choice
    // on the map to the end of the level. Levels count from 1 here, but MapArithmetic wants an
    // index: level 1 is index 0.
    static void Play(int levelNumber, bool isWon) {
        NotificationCenter::Post(UI_SelectedMapNode, MapArithmetic::GetLeaderBoardIdForLevelIndex(levelNumber - 1));
        LiveManager::Instance()->ConsumeLife();
        NotificationCenter::Post(LaunchLevel);
        NotificationCenter::Post(GameStart);
        TilePuzzleController& level = *LevelView::Current()->Level();
        // A win needs a score to match, so matches of three are added until bronze is reached and
        // no further. In the journal each win then adds one sun. A lost game skips the loop.
        while (isWon && level.progress.Score() < level.levelTemplate.bronzeThreshold) {
            level.progress.AddToScore(StatType::Match3, 3, {});
        }
        level.ending.Decide(isWon);
        Frames(3);
        NotificationCenter::Post(KillLevel);
        Frames(3);
    }
    // Returns when the video has ended in whatever way. `end` stays empty until the callback
    // comes; whether it was paid isn't checked here, because the journal tells it.
    void Watch(const char* placement) {
        std::optional<bool> end;
        WatchVideo(placement, {.reason = "a test", .contents = {{VorlandexInventoryItem::joker, 1}}},
                   [&end](bool hasPaid) { end = hasPaid; });
        EXPECT_TRUE(FramesUntil([&end] { return end.has_value(); }));
    }
    // Buys 60 coins, with the shop answering as told, and waits until the purchase is over. The
    // answer stays set for later purchases.
    void BuyCoins(LocalShop::Answer answer) {
        shopAnswer = answer;
        std::optional<bool> end;
        Purchase(Object::Create("buyer").Add<Buyer>(),
                 {.reason = "coins_3", .contents = {{VorlandexInventoryItem::coins, 60}}, .product = "coins_3"},
                 PurchaseLocation::STORE, [&end](bool hasPaid) { end = hasPaid; });
        EXPECT_TRUE(FramesUntil([&end] { return end.has_value(); }));
        // What it is in dollars is known a little later.
        const auto isCounted = [] {
            return StatsManager::Instance()->TotalSpendUSDCents() > 0 &&
                   Files::Read(Quorvane::Journal::File())->find("total_purchases") != std::string::npos;
        };
        // Waits for the count only where the player pays; with another answer the first half is
        // already true and FramesUntil isn't called.
        EXPECT_TRUE(answer != LocalShop::Answer::Pays || FramesUntil(isCounted));
    }
    struct Buyer : Component {};

    // The process id keeps test programs that run side by side out of each other's data.
    const std::string folder = testing::TempDir() + Text("days_of_play_", getpid());
    DevServer devServer;
    // Declared after the server because its pages are added to that. Kept so that a test can look
    // at the events that arrived.
    const std::shared_ptr<Publisher> publisher = AddAllPages(devServer);
    LocalShop::Answer shopAnswer = LocalShop::Answer::Pays;
    bool isVideoWatched = true;
    ReadableJournal journal;
    // Besides keeping the output quiet, it holds the log lines that StartGame prints on failure
    // and that the second test searches.
    const Log::Capture quiet;
};

TEST_F(DaysOfPlay, LeaveTheirJournal) {
    StartGame("2030-03-04T18:00:00");
    Play(1, true);
    Play(2, false);
    Leave();
    // Two minutes are told as "focus_in 120000", in milliseconds, within the same session. The
    // return cancels the reminders, and the next Leave plans the same three again.
    ReturnAfter(std::chrono::minutes(2));
    Leave();
    EXPECT_EQ(journal.Take(), R"(
session_start
  advertisers: test-launch
player, install_days 0, consecutive_days_played 0, number_of_purchases 0, total_spend 0, max_level_reached 0, total_suns_earned 0
mission_progression
player, max_level_reached 1
game_progress Start
player, total_suns_earned 1
game_progress Won
  advertisers: level1
player, max_level_reached 2
game_progress Start
game_progress Lost
focus_out
phone, 03-04: All your hearts are here, and they’ve brought biscuits.
phone, 03-05: We gave today’s gift a little shake. Our lips are sealed, but it’s a good one.
phone, 03-07: Your deckchair is still free. There’s a gull on it, but it says it will budge up.
phone forgets reminders
focus_in 120000
focus_out
phone, 03-04: All your hearts are here, and they’ve brought biscuits.
phone, 03-05: We gave today’s gift a little shake. Our lips are sealed, but it’s a good one.
phone, 03-07: Your deckchair is still free. There’s a gull on it, but it says it will budge up.
)") << "the first evening";

    EndGame();
    // Only 14 hours after the first start, so install_days is still 0 and isn't told again, while
    // the date has changed and consecutive_days_played rises to 1.
    StartGame("2030-03-05T08:00:00");
    Watch("Life");
    // Three videos with three ends: the first is watched and pays, this one is closed early and
    // pays nothing, and the third fails before it is shown.
    isVideoWatched = false;
    Watch("Life");
    LocalAds::turns = {LocalAds::Turn::Fails};
    Watch("Life");
    // The refused purchase leaves a failure in the journal but counts nowhere: after both,
    // number_of_purchases is 1 and total_spend 4.99.
    BuyCoins(LocalShop::Answer::Refuses);
    BuyCoins(LocalShop::Answer::Pays);
    // Level 2 was lost the evening before. max_level_reached was already 2 then, so winning it now
    // tells just the new sun.
    Play(2, true);
    Leave();
    EXPECT_EQ(journal.Take(), R"(
session_start
  advertisers: test-launch
player, consecutive_days_played 1
phone forgets reminders
mission_progression
ad_willshow Life
ad_didshow Life
  advertisers: test-ad ad_view
ad_wasrewarded Life {"item_joker":1}
  advertisers: test-ad ad_completed
  advertisers: video1
ad_wascompleted Life {"item_joker":1}
ad_wasclosed Life
  advertisers: test-ad wasclosed
ad_willshow Life
ad_didshow Life
  advertisers: test-ad ad_view
ad_wasclosed Life
  advertisers: test-ad wasclosed
ad_willshow Life
ad_failedshow Told to fail
IAP: Buy Fail due to cancelling coins_3
iap_purchasefail coins_3 usercancelled
  campaigns: purchase Purchase coins_3 {"product_coins_3":1,"hard_coins":60} 4.99
  charts: revenue coins_3 coins_3 {"product_coins_3":1,"hard_coins":60} 4.99
  charts: player adds 4.99
  charts: player adds
  advertisers: test-purchase
player, number_of_purchases 1, total_spend 4.99
game_progress Start
player, total_suns_earned 2
game_progress Won
focus_out
phone, 03-06: Today’s gift is wrapped. We even managed the bow.
phone, 03-08: The islands say hello! No rush, the sea isn’t going anywhere.
)") << "the next morning";

    // The game wasn't ended, yet after this long a new session begins instead of a "focus_in".
    // Three days and 14 hours after the first start, install_days is 3, and the missed days set
    // consecutive_days_played back to 0.
    ReturnAfter(std::chrono::days(3));
    Play(3, true);
    EXPECT_EQ(journal.Take(), R"(
phone forgets reminders
session_start
player, install_days 3, consecutive_days_played 0, max_level_reached 3
game_progress Start
player, total_suns_earned 3
game_progress Won
mission_progression
)") << "after three days without it";
}

TEST_F(DaysOfPlay, CampaignsGiveAndSellAndALatePurchaseIsReportedWhole) {
    using enum VorlandexInventoryItem;
    // Asks for the instance anew each time, because EndGame destroys the managers and StartGame
    // makes others.
    const auto count = [](VorlandexInventoryItem item) { return InventoryManager::Instance()->GetItemCount(item); };
    StartGame("2030-03-04T18:00:00");
    const int jokers = count(joker);
    QuorvaneSDK::Crm().OnDeepLinkDefaultActionGift.Raise("item", "joker", 2);
    EXPECT_EQ(count(joker), jokers + 2);

    const int owned = count(coins);
    QuorvaneSDK::Crm().OnDeepLinkDefaultActionPurchaseItem.Raise("coins_3", "summer-2030");
    // The campaign's link starts the purchase by itself, and the shop pays by default: 60 coins
    // more.
    EXPECT_TRUE(FramesUntil([&] { return count(coins) == owned + 60; }));
    const auto wasTold = [this](std::string_view what) {
        // Gives back a condition for FramesUntil, which asks it after each frame. `what` is copied
        // into it as a view, which is enough because the texts are literals.
        return [this, what] {
            return std::ranges::any_of(quiet.Lines(),
                                       [what](const auto& line) { return line.find(what) != line.npos; });
        };
    };
    EXPECT_TRUE(FramesUntil(wasTold("fb_mobile_add_to_cart _valueToSum=4.99")));
    EXPECT_TRUE(FramesUntil(wasTold("hears of a purchase: 4.99 USD")));
    const auto wasReported = [this](std::string_view what) {
        return [this, what] {
            // The same search, but in what has reached the publisher's server instead of the log.
            return std::ranges::any_of(publisher->Events(),
                                       [what](const auto& event) { return event.find(what) != event.npos; });
        };
    };
    Leave();
    ReturnAfter(std::chrono::minutes(2));
    EXPECT_TRUE(FramesUntil(wasReported("tech_fps_average"))) << "how the game has run";
    EXPECT_TRUE(FramesUntil(wasReported(R"("iap_offer_id":"summer-2030")"))) << "the offer of the campaign";

    // The player has paid, but the game doesn't learn of it before it ends. The next start must
    // deliver the coins without another purchase.
    BuyCoins(LocalShop::Answer::LosesAnswer);
    EndGame();
    // Throws away what was told so far. The campaign's purchase was of the same product, and its
    // line would satisfy the search below.
    journal.Take();
    shopAnswer = LocalShop::Answer::Pays;
    StartGame("2030-03-05T08:00:00");
    // 60 coins from the campaign and 60 from the late purchase make 120.
    EXPECT_TRUE(FramesUntil([&] { return count(coins) == owned + 120; }));
    // The coins may arrive before the report is written, so it gets a few frames more.
    Frames(5);
    EXPECT_NE(journal.Take().find(R"(purchase Purchase coins_3 {"product_coins_3":1,"hard_coins":60} 4.99)"),
              std::string::npos);
}

}  // namespace
