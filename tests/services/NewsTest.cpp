// News and letters from the server on the desk, as a player meets them.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <nlohmann/json.hpp>
#include <random>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ports/StorePort.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/fronts/AppInbox.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "services/links/DeepLinkManager.h"
#include "services/news/InboxManager.h"
#include "services/news/NewsFeedManager.h"
#include "tests/FramesUntil.h"
#include "tests/FullDisk.h"
#include "tests/PowerCut.h"
#include "tests/ScreenFlow.h"
#include "tests/player/PlayerTest.h"
#include "tools/devserver/Pages.h"
#include "ui/text/Localization.h"

using enum VorlandexInventoryItem;
using Quorvane::QuorvaneSDK;

namespace {

// Is the registered social port for as long as it lives. The id starts empty, so a test begins
// without a server account until it sets one.
struct Player17 : SocialPort {
    Player17() { Port<SocialPort>::Register(this); }
    ~Player17() override { Port<SocialPort>::Register(nullptr); }
    std::string ServerUserId() const override { return id; }
    std::string id;
};

class News : public PlayerTest {
  protected:
    News() {
        // The folder's name holds only the process id, so tests in one process share it. Without
        // this, posts published by the test before would be served again.
        std::filesystem::remove_all(data);
        Files::SetDataFolder(data);
        publisher->campaignFolder = data + "/campaigns";
        Http::AllowPlainHttp(true);
        Localization::SetLanguage("English");
        KeepPreferencesInAFile();
        NotificationCenter::AddListener({this, &News::HearModal}, NotificationType::UI_ShowModalDialog);
    }
    ~News() override {
        // The listener holds a pointer to this fixture, and the settings below are global, so all
        // of them must be undone before the next test.
        NotificationCenter::RemoveReceiver(this);
        RemoteValues::ReturnToBuiltIn();
        Quorvane::QuorvaneSDKConfig::Use({});
        Files::SetDataFolder({});
    }
    void HearModal(const Notification& note) { told.push_back(note.Get<ModalDialogInfo>().textKey); }

    // A post that passes every check: begun, not over, for everybody and not disabled. A test
    // names only the fields that matter to it.
    static Json Post(const std::string& id, Json more = Json::object()) {
        Json acf = {{"id", id},
                    {"receiver_id", ""},
                    {"icon", ""},
                    {"launch_date", "2020-01-01T00:00:00"},
                    {"expiry_date", "2999-01-01T00:00:00"},
                    {"title_en", "Hello"},
                    {"text_en", "Text"},
                    {"btn_en", "OK"},
                    {"title_it", "Ciao"},
                    {"text_it", "Testo"},
                    {"btn_it", "OK"},
                    {"minlevel", 0},
                    {"target", "all"},
                    {"min_spent", 0},
                    {"max_spent", 0},
                    {"participated", false},
                    {"isdisabled", false},
                    {"forqa", false},
                    {"button_action", "close"}};
        // Replaces fields of the same name and adds those the defaults lack, such as sku or items.
        acf.update(more);
        return {{"acf", acf}};
    }
    void Publish(const char* file, const Json& json) const {
        Files::Write(Text(data, "/campaigns/", file, ".json"), JsonText(json));
    }
    // The ids that the player sees, in their order.
    std::string Load() {
        // The managers are built on the first call only. Later calls load into the same feed, so
        // what was read or taken before still counts.
        if (!feed) {
            Object& managers = Object::Create("news");
            managers.Add<StatsManager>();
            managers.Add<RewardChestManager>();
            managers.Add<DeepLinkManager>();
            feed = &managers.Add<NewsFeedManager>();
            RemoteValues::Replace("News Feed", Json{{"isEnabled", true}, {"url", server.Url("news-feed")}});
        }
        AwaitNews([this] { feed->LoadNews(); });
        std::string ids;
        for (const NewsPost& post : feed->GetNews()) ids += post.id + " ";
        return ids;
    }
    // Runs frames until the feed reports an update. A test can do more than load in ask, for
    // instance change a setting while the request is still on its way.
    static void AwaitNews(const std::function<void()>& ask) {
        bool isDone = false;
        struct Ear {
            void Hear() { *isHeard = true; }
            bool* isHeard;
        } ear{&isDone};
        // Listens before asking, since the news may be reported within the call itself. The ear
        // lives on the stack, so it has to be removed again before the return.
        NotificationCenter::AddListener({&ear, &Ear::Hear}, NotificationType::UpdateMessageCenter);
        ask();
        FramesUntil([&isDone] { return isDone; });
        NotificationCenter::RemoveReceiver(&ear);
    }

    const std::string data = testing::TempDir() + Text("news_", getpid());
    DevServer server;
    // Members are built in the order they stand in, so the server must come before the publisher,
    // which puts its pages on it.
    const std::shared_ptr<Publisher> publisher = AddAllPages(server);
    Player17 player;
    NewsFeedManager* feed = nullptr;
    std::vector<std::string> told;
    const Log::Capture log;
};

TEST_F(News, ShowWhatIsMeantForThisPlayerNewestFirst) {
    // Apart from old, new and mine, each post has a reason to stay hidden: it is over, not begun,
    // disabled, without a readable end, for payers, for other players, has a comma in its id,
    // gives nothing, gives an absurd amount or lacks most fields. New comes before old because
    // 2021 is later than 2020, though its date is written in another format.
    Publish("news", {Post("old"), Post("new", {{"launch_date", "01/01/2021 00:00:00"}}),
                     Post("over", {{"expiry_date", "2020-01-02T00:00:00"}}),
                     Post("later", {{"launch_date", "2998-01-01T00:00:00"}}), Post("off", {{"isdisabled", true}}),
                     Post("undated", {{"expiry_date", "soon"}}), Post("payers", {{"target", "payer"}}),
                     Post("others", {{"receiver_id", "5,170"}}), Post("mine", {{"receiver_id", "5,17"}}), Post("a,b"),
                     Post("empty", {{"button_action", "give"}}),
                     Post("slip", {{"button_action", "give"}, {"items", {"coins"}}, {"coins_quantity", 99999999}}),
                     Json{{"acf", {{"id", "bare"}, {"isdisabled", false}, {"forqa", false}}}}});
    EXPECT_EQ(Load(), "new old ");
    // Receivers are compared as whole entries of the list: "5,17" names this player, while "5,170"
    // only contains the same digits.
    player.id = "17";
    EXPECT_EQ(Load(), "new old mine ");
    EXPECT_EQ(feed->GetUnreadCount(), 3);
    feed->MarkAsRead("new");
    EXPECT_EQ(feed->GetUnreadCount(), 2);
    // A post that was read goes behind the unread ones, however new it is. The count of unread
    // posts falls from 3 to 2.
    EXPECT_EQ(Load(), "old mine new ");
    // Part of an id that was read must not count as read.
    EXPECT_FALSE(NewsFeedManager::IsAlreadyRead("ne"));

    EXPECT_EQ(feed->GetNews()[0].title, "Hello");
    Localization::SetLanguage("Italian");
    Load();
    EXPECT_EQ(feed->GetNews()[0].title, "Ciao");
}

// Whatever the clock on the player's wall says.
TEST_F(News, BeginAndEndEverywhereAtOnce) {
    // The offset of three hours is larger than the two hours used below. If the feed took local
    // time for UTC, the first post would already be over and the second already begun.
    Clock::DriveByHand(Clock::Utc(), std::chrono::hours(3));
    const auto in = [](int hours) { return ServerTime::DateToString(NowUtc() + std::chrono::hours(hours)); };
    Publish("news", {Post("last hours", {{"expiry_date", in(2)}}), Post("too early", {{"launch_date", in(2)}})});
    EXPECT_EQ(Load(), "last hours ");
    // The request goes out first and the feed is switched off before a frame has run, so the
    // answer meets a feed that no longer wants it.
    AwaitNews([this] {
        feed->LoadNews();
        RemoteValues::Replace("News Feed", Json{{"isEnabled", false}});
    });
    EXPECT_TRUE(feed->GetNews().empty()) << "switched off while they were on their way";
    RemoteValues::Replace("News Feed", Json{{"isEnabled", true}, {"url", server.Url("news-feed")}});
    EXPECT_EQ(Load(), "last hours ");
    RemoteValues::Replace("News Feed", Json{{"isEnabled", false}});
    EXPECT_EQ(Load(), "");
}

TEST_F(News, AGiftIsTakenOnce) {
    // The fields come in loose forms: a name with a comma behind it, one amount as text and one as
    // a number. The link shows them in order, 5 coins and 2 jokers.
    Publish("news", Json::array({Post("gift", {{"button_action", "give"},
                                               {"items", {"coins,", "joker"}},
                                               {"coins_quantity", "5"},
                                               {"joker_quantity", 2}})}));
    Load();
    // A copy, because the post may leave the feed's list with the first HandleAction, and the
    // second call still needs it.
    const NewsPost gift = feed->GetNews().at(0);
    EXPECT_EQ(gift.Link(), "give?item1=5_coins&item2=2_joker");
    const int jokers = inventory->GetItemCount(joker);
    feed->HandleAction(gift);
    feed->HandleAction(gift);
    EXPECT_EQ(inventory->GetItemCount(coins), 5);
    EXPECT_EQ(inventory->GetItemCount(joker), jokers + 2);
    EXPECT_EQ(Load(), "");
}

// The shop's answer may take its time, and may be no.
TEST_F(News, AnOfferStaysUntilItIsPaidFor) {
    struct OpenShop : StorePort {
        OpenShop() { Port<StorePort>::Register(this); }
        ~OpenShop() override { Port<StorePort>::Register(nullptr); }
        bool IsOpen() const override { return true; }
    } shop;
    const auto setOnline = [](bool isOnline) {
        // Repeats the same ping as often as it takes to count as disconnected, since a single
        // failed one would not be enough.
        auto& network = Object::Create("network").Add<ConnectivityPollManager>();
        for (int i = 0; i < ConnectivityPollManager::FAILED_PINGS_DISCONNECTION_TRIGGER; ++i) network.hasPing(isOnline);
        network.Host().DestroyNow();  // before it looks up the servers, which would forbid plain HTTP
    };
    Publish("news", Json::array({Post("pack", {{"button_action", "buy"}, {"sku", "coins_3"}})}));
    Load();
    const NewsPost pack = feed->GetNews().at(0);
    const std::string_view product = "coins_3";
    setOnline(true);
    // A purchase that did not start from this post leaves it in place, though the product is the
    // same.
    NotificationCenter::Post(NotificationType::PurchaseSuccessful, product);
    EXPECT_EQ(Load(), "pack ") << "bought elsewhere";
    feed->HandleAction(pack);
    // The failure ends the attempt that HandleAction began. The success that follows therefore
    // belongs to no attempt, and the offer stays.
    NotificationCenter::Post(NotificationType::PurchaseFailed, product);
    EXPECT_EQ(Load(), "pack ");
    NotificationCenter::Post(NotificationType::PurchaseSuccessful, product);
    EXPECT_EQ(Load(), "pack ");
    // A new attempt is open when the connection goes. The success still finds it, and now the
    // offer disappears.
    feed->HandleAction(pack);
    setOnline(false);
    NotificationCenter::Post(NotificationType::PurchaseSuccessful, product);
    EXPECT_EQ(Load(), "");
}

TEST_F(News, ABrokenConnectionOrAnotherPageBringsNone) {
    Publish("news", Json::array({Post("a")}));
    EXPECT_EQ(Load(), "a ");
    for (const DevFault fault : {DevFault::Wrong, DevFault::Nonsense, DevFault::Broken}) {
        server.Order("/news-feed/", fault);
        EXPECT_EQ(Load(), "") << NameOf(fault);
        // No LoadNews is called here: the feed has to ask again by itself when the connection is
        // back.
        NotificationCenter::Post(NotificationType::ConnectivityChange, true);
        EXPECT_TRUE(FramesUntil([&] { return !feed->GetNews().empty(); })) << "they come with the connection";
    }
}

// ---- letters

class Letters : public News {
  protected:
    // Starts a game up to the publisher's first answer, then runs the given number of frames in
    // which letters can be paid and shown. A test that wants to stop in the middle of that passes
    // 0.
    void Start(int frames = 60) {
        StartGame();
        // Load builds its managers anew when this is null, instead of using a feed from an earlier
        // start.
        feed = nullptr;
        Quorvane::QuorvaneSDKConfig::LoadFromResources();
        Quorvane::QuorvaneSDKConfig::UseServer(server.Url("publisher/"));
        QuorvaneSDK::Instance();
        Quorvane::ConsentHelper::Data().SetValue(true);
        Object& managers = Object::Create("managers");
        managers.Add<StatsManager>();
        managers.Add<RewardChestManager>();
        managers.Add<LevelMapManager>();
        managers.Add<WindowsManager>();
        managers.Add<InboxManager>();
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 4);
        WinThree();
        RemoteValues::LetAllRead();
        QuorvaneSDK::Instance().Initialize();
        // The handler added below is not removed and can be called after this method has returned.
        // It therefore shares ownership of the flag instead of pointing to a local variable.
        const auto hasAnswer = std::make_shared<bool>(false);
        QuorvaneSDK::Crm().OnResourcesChanged.Add([hasAnswer] { *hasAnswer = true; });
        FramesUntil([hasAnswer] { return *hasAnswer; });
        Frames(frames);
    }
    // Adds to the present total, so each call means three more wins, however many there were.
    static void WinThree() { StatsManager::Find()->SetTotalWins(StatsManager::Find()->TotalWins() + 3); }
    const ScreenFlow flow;
    static Json Letter(const std::string& id, const Json& rewards) {
        return {{"messageId", id}, {"messageData", rewards}, {"title", "Sorry!"}, {"subtitle", "For the storm."}};
    }
};

TEST_F(Letters, ComeOneByOneWithTheGiftsFirstPayOnceAndGo) {
    // The storm letter is published last but told first, as it is the only one with a valid gift.
    // The slip has a negative amount, a huge one and an unknown item, so it pays nothing, and an
    // empty reward id is passed over.
    Publish("inbox", {Letter("words", Json::object()),
                      Letter("slip", {{"reward_id_1", "coins"},
                                      {"reward_value_1", "-100"},
                                      {"reward_id_2", "joker"},
                                      {"reward_value_2", "99999999"},
                                      {"reward_id_3", "jokers"},
                                      {"reward_value_3", "1"}}),
                      Letter("storm", {{"reward_id_1", "coins"}, {"reward_value_1", "100"}, {"reward_id_2", ""}})});
    const int jokers = inventory->GetItemCount(joker);
    Start();
    EXPECT_EQ(inventory->GetItemCount(coins), 100);
    EXPECT_EQ(inventory->GetItemCount(joker), jokers);
    ASSERT_EQ(told.size(), 2u) << "a start has no room for more";
    EXPECT_EQ(told[0], "Coins +100\n\nFor the storm.");
    // The third letter waits for a later moment: here three more wins and the way back from the
    // results bring it.
    NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
    WinThree();
    NotificationCenter::Post(NotificationType::LeftResults, false);
    Frames(15);
    EXPECT_EQ(told.size(), 3u);
    EXPECT_TRUE(QuorvaneSDK::Inbox().InboxMessages().empty());
    // Another start must neither pay the 100 coins again nor tell a fourth message.
    Start();
    EXPECT_EQ(inventory->GetItemCount(coins), 100);
    EXPECT_EQ(told.size(), 3u);
}

// What is paid may be lost with the game: the letter stays until the disk has taken it.
TEST_F(Letters, StayWhileTheDiskRefuses) {
    Publish("inbox", Json::array({Letter("storm", {{"reward_id_1", "coins"}, {"reward_value_1", "7"}})}));
    {
        const FullDisk disk;
        Start();
        // The coins are in the inventory already, but as nothing can be stored the letter is kept
        // as well.
        EXPECT_EQ(inventory->GetItemCount(coins), 7);
        EXPECT_EQ(QuorvaneSDK::Inbox().InboxMessages().size(), 1u);
    }
    // The disk works again since the block ended. The letter may now go, but without paying
    // another 7 coins or showing a second message.
    QuorvaneSDK::Inbox().OnInboxUpdate();
    EXPECT_TRUE(QuorvaneSDK::Inbox().InboxMessages().empty());
    EXPECT_EQ(inventory->GetItemCount(coins), 7);
    EXPECT_EQ(told.size(), 1u);
}

// Whoever has thrown a letter away has what was in it.
TEST_F(Letters, OutliveAPowerCut) {
    Preferences::Close();
    PowerCut power(std::filesystem::temp_directory_path());
    // The fixed seed makes the cuts fall on the same frames in each run.
    std::mt19937 random(3);
    int thrownAway = 0;
    for (int round = 0, rounds = PowerCut::Rounds(12); round < rounds; ++round) {
        // Each round has a letter with an id of its own, so 7 coins are due every time.
        Publish("inbox",
                Json::array({Letter(Text("storm ", round), {{"reward_id_1", "coins"}, {"reward_value_1", "7"}})}));
        Preferences::Open(folder / "preferences");
        Start(0);
        QuorvaneSDK::Instance().SetPlayerID("17");  // as the game does at each start
        Frames(static_cast<int>(random() % 60));
        // The files are taken as the cut leaves them before the world is cleared and the
        // preferences are closed, since both may still write. They are put back only after that,
        // and then the game starts from them.
        const PowerCut::Files left = power.Left();
        thrownAway += QuorvaneSDK::Inbox().InboxMessages().empty();
        World::Clear();
        Preferences::Close();
        power.Leave(left);
        Preferences::Open(folder / "preferences");
        Start();
        QuorvaneSDK::Instance().SetPlayerID("17");
        // The letter may have to wait for its turn after the second start, so it gets up to three
        // returns from the results.
        for (int level = 0; level < 3 && !QuorvaneSDK::Inbox().InboxMessages().empty(); ++level) {
            NotificationCenter::Post(NotificationType::LeftResults, false);
            Frames(15);
        }
        // After the third round, with round at 2, this must be 21. Less means a letter was lost
        // with its coins, more means one was paid twice.
        ASSERT_EQ(inventory->GetItemCount(coins), 7 * (round + 1)) << "cut " << round;
        World::Clear();
        Preferences::Close();
    }
    // If no letter had gone before its cut, the rounds would say nothing about letters thrown away
    // too early.
    EXPECT_GT(thrownAway, 0);
    Preferences::Open(folder / "preferences");
}

}  // namespace
