// Where links lead, and what they may do: the makers' own everything, others hardly anything.
#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/time/Clock.h"
#include "play/chests/RewardChestManager.h"
#include "play/launch/Feature.h"
#include "player/inventory/FreeHeartsData.h"
#include "ports/ModalDialogInfo.h"
#include "ports/ScreenFlowPort.h"
#include "ports/SocialPort.h"
#include "ports/StorePort.h"
#include "publisher_sdk/vendors/AppLinks.h"
#include "services/links/DeepLinkManager.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

#include <nlohmann/json.hpp>

using enum VorlandexInventoryItem;

namespace {

// One object that stands in for the screen flow, the store and the social network. Calls that
// reach it are written into happened as words with a blank after them, so a test can compare order
// and number in one string. It registers itself with the three ports and must withdraw before it
// is destroyed.
struct Neighbours : ScreenFlowPort, StorePort, SocialPort {
    Neighbours() {
        Port<ScreenFlowPort>::Register(this);
        Port<StorePort>::Register(this);
        Port<SocialPort>::Register(this);
    }
    ~Neighbours() override {
        Port<ScreenFlowPort>::Register(nullptr);
        Port<StorePort>::Register(nullptr);
        Port<SocialPort>::Register(nullptr);
    }
    // Always the map, so links are followed as if the player were standing there.
    MenuState CurrentState() const override { return MenuState::ViewingMap; }
    void OnEndlessModeButtonClickedMsg() override { happened += "endless "; }
    void BuyByLink(std::string_view product, const std::vector<ChestPrizeData>& contents,
                   const std::string& offer) override {
        // Records how many kinds of things come with the product, not which ones: "buy pack with 1
        // ".
        happened += Text("buy ", product, " with ", contents.size(), " ", offer.empty() ? "" : "for " + offer + " ");
    }
    void LogIn() override { happened += "login "; }
    std::string happened;
};

// Fixture that sends links through the link manager and watches where they come out: in the
// neighbours' record, the inventory, the open debts or the text of a dialog. Follow is the usual
// way in and Begin sets up the managers, also a second time after a restart. Features and remote
// values are shared by the process and are reset at the end.
class Links : public PlayerTest {
  protected:
    Links() {
        Localization::SetLanguage("English");
        RemoteValues::ReturnToBuiltIn();
        Begin();
        // The festival can be opened only while it has a sign, and isFestOn is read anew whenever
        // the sign is asked for. The second feature has no sign and opens regardless.
        Features() = {{.name = "wordfest",
                       .sign = [this] { return isFestOn ? std::optional(MapSign{}) : std::nullopt; },
                       .open = [this] { neighbours.happened += "fest "; }},
                      {.name = "vip", .open = [this] { neighbours.happened += "vip "; }}};
        NotificationCenter::AddListener({this, &Links::HearModal}, NotificationType::UI_ShowModalDialog);
    }
    ~Links() override {
        // The listener and the features' lambdas hold this, so both go before the members do.
        NotificationCenter::RemoveReceiver(this);
        Features().clear();
        RemoteValues::ReturnToBuiltIn();
    }
    void Begin() {
        Object& managers = Object::Create("links");
        managers.Add<RewardChestManager>();
        links = &managers.Add<DeepLinkManager>();
        Frames(1);
    }
    void HearModal(const Notification& note) { told = note.Get<ModalDialogInfo>().textKey; }
    // What came of it.
    std::string Follow(const std::string& link, LinkOrigin origin = LinkOrigin::Inside) {
        neighbours.happened = "";
        links->ProcessUrl(Text(DeepLinkManager::DEEP_LINK_PREFIX, link), origin);
        Frames(12);
        return neighbours.happened;
    }
    int Count(VorlandexInventoryItem item) const { return inventory->GetItemCount(item); }

    Neighbours neighbours;
    DeepLinkManager* links = nullptr;
    bool isFestOn = true;
    std::string told;
    const Log::Capture log;
};

TEST_F(Links, LeadWhereTheirWordSays) {
    // Bombs without a product sell nothing. A target_url is decoded first, so "endless%3D1" means
    // endless=1, while "many" is no number and leads nowhere. A date that has passed stops the
    // link and so does month 13, but "soon" does not look like a date at all and is ignored.
    const std::pair<const char*, const char*> cases[] = {{"buy?sku=coins_3", "buy coins_3 with 0 "},
                                                         {"buy?sku=pack&item1=3_beginWithBomb", "buy pack with 1 "},
                                                         {"buy?item1=3_beginWithBomb", ""},
                                                         {"fbconnect", "login "},
                                                         {"wordfest", "fest "},
                                                         {"vip", "vip "},
                                                         {"open?target_url=endless%3D1", "endless "},
                                                         {"open?target_url=endless%3Dmany", ""},
                                                         {"vip?expiry=2020.1.1", ""},
                                                         {"vip?expiry=2999.13.1", ""},
                                                         {"vip?expiry=2999.1.1", "vip "},
                                                         {"vip?expiry=soon", "vip "},
                                                         {"nowhere", ""}};
    for (const auto& [link, outcome] : cases) EXPECT_EQ(Follow(link), outcome) << link;
    // Without its sign the same link leads nowhere.
    isFestOn = false;
    EXPECT_EQ(Follow("wordfest"), "");
}

TEST_F(Links, SellInAPausedLevel) {
    // Game time stands still, yet the purchase must go through. The scale is held under a name and
    // has to be released under the same one, or later tests stand still too.
    Clock::HoldScale("pause", 0);
    EXPECT_EQ(Follow("buy?sku=coins_3"), "buy coins_3 with 0 ");
    Clock::ReleaseScale("pause");
}

TEST_F(Links, GiveWhatTheyNameAndTellIt) {
    // An item is written as count, underscore and name. The third has no number, so the list ends
    // there and the nine coins after it are not given.
    Follow("give?item1=5_beginWithBomb&item2=2_beginWithGem&item3=x_coins&item4=9_coins");
    EXPECT_EQ(Count(beginWithBomb), 5);
    EXPECT_EQ(Count(beginWithGem), 2);
    EXPECT_EQ(Count(coins), 0) << "a count that is none ends the list";
    // The characters around the multiplication sign are no-break spaces, so ordinary ones would
    // not match.
    EXPECT_EQ(told, "In the parcel: 5\u00A0×\u00A0Bomb start, 2\u00A0×\u00A0Gem start");

    // Emptied so that the check below shows that free hearts come without the parcel's message.
    told = "";
    Follow("give?item1=24_unlimitedLives");
    EXPECT_TRUE(FreeHeartsData::IsRunning());
    EXPECT_EQ(told, "");
    // None of these may give anything: no name, a negative count, an unknown name, no items, a
    // chest entry without its third number or with zero there, and counts far too large. The bombs
    // stay at 5 and nothing is owed.
    for (const char* link :
         {"give?item1=5", "give?item1=-5_beginWithBomb", "give?item1=5_beginWithBombs", "give", "chest?item1=5_coins",
          "chest?item1=5_coins_0", "give?item1=99999999_beginWithBomb", "chest?item1=99999999_coins_1"}) {
        Follow(link);
    }
    EXPECT_EQ(Count(beginWithBomb), 5);
    EXPECT_TRUE(Owed::Open().empty());
}

TEST_F(Links, CountOnceAlsoAfterARestart) {
    Follow("give?item1=1_beginWithBomb&once=spring");
    Follow("give?item1=1_beginWithBomb&once=spring");
    // A restart of the game, after which Begin must build the managers again. That "spring" has
    // been used must be remembered beyond it.
    StartGame();
    Begin();
    Follow("give?item1=1_beginWithBomb&once=spring");
    EXPECT_EQ(Count(beginWithBomb), 1);
    Follow("give?item1=1_beginWithBomb&once=summer");
    EXPECT_EQ(Count(beginWithBomb), 2);
    // "sum" is the beginning of "summer", so the names already used have to be compared whole and
    // not searched as text.
    Follow("give?item1=1_beginWithBomb&once=sum");
    EXPECT_EQ(Count(beginWithBomb), 3) << "another name";
}

TEST_F(Links, AChestHoldsOneOfItsThings) {
    // In a chest a third number follows the name, here 30 and 70. Which of the two things comes
    // out is drawn, so the test accepts 5 coins or 2 bombs but no mixture.
    Follow("chest?item1=5_coins_30&item2=2_beginWithBomb_70");
    ASSERT_EQ(Owed::Open().size(), 1u);
    // The chest is not handed out at once but waits among the open debts.
    const Debt chest = Owed::Open()[0];
    EXPECT_TRUE(chest.isChest);
    const ChestPrizeData prize = chest.reward.chest.prizes.at(0);
    EXPECT_TRUE(prize == ChestPrizeData(coins, 5) || prize == ChestPrizeData(beginWithBomb, 2));
}

TEST_F(Links, FromOtherAppsGiveOnlyWhatTheSettingsAllow) {
    using enum LinkOrigin;
    EXPECT_EQ(Follow("vip", Outside), "vip ");
    // From outside the purchase still opens, but the coins attached to it are dropped: "with 0".
    EXPECT_EQ(Follow("buy?sku=coins_3&item1=9000_coins", Outside), "buy coins_3 with 0 ");
    Follow("give?item1=9000_coins", Outside);
    Follow("chest?item1=9000_coins_1", Outside);
    EXPECT_EQ(Count(coins), 0);
    EXPECT_TRUE(Owed::Open().empty());

    // Now gifts from outside are allowed, up to three things. The first link's 9000 coins shrink
    // to 3, and the two after it give nothing on the same day.
    RemoteValues::Replace("Deep Links", Json{{"givesFromOutside", true}, {"mostFromOutside", 3}});
    for (int i = 0; i < 3; ++i) Follow("give?item1=9000_coins", Outside);
    EXPECT_EQ(Count(coins), 3) << "once, and not much";
    Follow("give?item1=2_coins&item2=2_joker&item3=2_coins", Outside);
    Follow("chest?item1=9000_coins_1", Outside);
    EXPECT_EQ(Count(coins), 3) << "that was all for today";
    EXPECT_TRUE(Owed::Open().empty());
    // A day later there is room for three again, and the managers have to be set up anew.
    ComeBackAfter(std::chrono::hours(24));
    Begin();
    // The player may own jokers already, so only the difference is checked.
    const int jokers = Count(joker);
    // Two coins leave room for one of the two jokers and for none of the last coins: coins go from
    // 3 to 5, jokers up by one.
    Follow("give?item1=2_coins&item2=2_joker&item3=2_coins", Outside);
    EXPECT_EQ(Count(coins), 5);
    EXPECT_EQ(Count(joker), jokers + 1) << "a link's gifts count together";
}

// The network reports the same link until another comes, also in a paused level.
TEST_F(Links, OfTheNetworkAreFollowedOnce) {
    // Answers at once and always with the current link, so asking repeatedly brings the same one
    // again.
    struct Network : Quorvane::AppLinks {
        void GetAppLink(const Answer& answer) override { answer(link); }
        std::string link = "islesofletters://null";
    };
    auto network = std::make_unique<Network>();
    // Ownership moves to AppLinks below; this reference stays valid until other is set to null at
    // the end.
    Network& reports = *network;
    Quorvane::AppLinks::other = std::move(network);
    NotificationCenter::Post(NotificationType::FacebookInitialised);
    // A second notice of the same kind must not lead to links being followed twice.
    NotificationCenter::Post(NotificationType::FacebookInitialised);
    Frames(30);
    EXPECT_EQ(neighbours.happened, "");
    Clock::HoldScale("pause", 0);
    // Changed without a new notification, so the manager has to keep asking by itself, even while
    // game time stands still. Over fifty frames the link is reported again and again, but "vip "
    // may appear only once.
    reports.link = "islesofletters://vip";
    Frames(50);
    EXPECT_EQ(neighbours.happened, "vip ");
    Clock::ReleaseScale("pause");
    Quorvane::AppLinks::other = nullptr;
}

}  // namespace
