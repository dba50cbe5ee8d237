// What waits on the map: bundles, the sale, the starter pack, and a newcomer's coins.
#include <nlohmann/json.hpp>

#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "store/catalogue/IAPOffersData.h"
#include "store/catalogue/ShopValue.h"
#include "store/offers/BundlesHandler.h"
#include "store/offers/SaleOfferData.h"
#include "store/offers/StarterPackManager.h"
#include "store/purchases/ApplyCoinMultiplier.h"
#include "tests/ScreenFlow.h"
#include "tests/store/StoreTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

using SRResources::CanvasScreens::GUI_BundleDialog;
using std::chrono::hours;
using testing::ElementsAre;

// The time is taken from the test's clock at the moment of the call. A later MoveWallClock
// therefore brings the date nearer, and a negative time gives one that has passed.
std::string In(hours time) { return ServerTime::DateToString(NowUtc() + time); }

// The bundle is open from an hour ago until 48 hours from now, but has a duration of only 24. Of
// the rewards, 30 coins and 5 jokers arrive; the third names no item and is skipped.
Json Bundle(const char* id, const char* sku, int level) {
    return {{"enabled", true},          {"bundle_id", id},     {"sku", sku},
            {"min_level", level},       {"duration", 24},      {"rewards", "coins_30,Joker_5,nonsense_2"},
            {"popup_frequency", 2},     {"map_icon", "a.png"}, {"start_date", In(hours(-1))},
            {"end_date", In(hours(48))}};
}

// The usual course is to replace settings groups, call Restart() so that the managers read them,
// view the map at some level, and then ask what is active or buy it.
class OffersTest : public StoreTest {
    const Log::Capture quiet;  // there is no WindowsManager to queue with

  protected:
    OffersTest() {
        // New players get no coins here, so that the tests can compare Coins() with exactly what
        // an offer brought. The wallet tests replace this group.
        RemoteValues::Replace("Player Wallet", {{"DefaultWallet", 0}, {"AppliedDate", "2019-03-04 00:00:00"}});
    }
    void AddManagers(Object& managers) override {
        managers.Add<ApplyCoinMultiplier>();
        managers.Add<IAPOffersData>();
        managers.Add<BundlesHandler>();
        managers.Add<SaleOfferData>();
        managers.Add<StarterPackManager>();
    }
    void Restart() {
        // Only these groups live through Restart(). A test that replaces another one must add it
        // here, or its values are gone once the settings return to the built-in ones.
        const auto groups = {"Milestone Bundles", "Live Ops Bundles", "Sale Offer", "IAP Offers", "Player Wallet"};
        std::vector<std::pair<std::string, Json>> kept;
        // The values are copied before the reset, as Group() gives the built-in ones afterwards.
        // They go back before Begin(), so the new managers start with them.
        for (const char* group : groups) kept.emplace_back(group, RemoteValues::Group(group));
        RemoteValues::ReturnToBuiltIn();
        UseOwnSettings();
        for (const auto& [group, value] : kept) RemoteValues::Replace(group, value);
        Begin();
    }
    static void ViewMapAtLevel(int level) {
        // The level is stored before the notification goes out, so that whoever hears it already
        // finds the new number.
        QXPrefs::SetInt("total_unique_levels_played", level);
        NotificationCenter::Post(NotificationType::ViewingMap);
    }
    static std::string Active(BundleFamily family) {
        // No bundle becomes an empty text, so a failed comparison shows ids and a missing bundle
        // is never dereferenced.
        const BundleInfoData* bundle = BundlesHandler::Instance()->ActiveBundle(family);
        return bundle ? bundle->id : "";
    }
    void BuyNow(const Offer& offer) {
        Purchase(*inventory, offer, PurchaseLocation::BUNDLE);
        // The shop answers over the following frames, so the purchase isn't settled when Purchase
        // returns.
        Frames(20);
    }
};

}  // namespace

TEST_F(OffersTest, ABundleWaitsFromItsLevelOnUntilItIsBoughtOrOver) {
    // The first entry needs a higher level than the second, so the order in the list doesn't
    // decide. Number 3 is missing, and what stands behind the gap isn't read: the bundle of number
    // 4 would fit level 10, but never shows up, not even once "first" is sold.
    RemoteValues::Replace("Milestone Bundles", {{"Milestone Bundle 1", Bundle("later", "milestone_30", 12)},
                                                {"Milestone Bundle 2", Bundle("first", "milestone_12", 10)},
                                                {"Milestone Bundle 4", Bundle("after a gap", "milestone_60", 10)}});
    Restart();
    ViewMapAtLevel(9);
    EXPECT_EQ(Active(BundleFamily::Milestone), "");
    ViewMapAtLevel(10);
    EXPECT_EQ(Active(BundleFamily::Milestone), "first");
    ViewMapAtLevel(11);
    EXPECT_EQ(Active(BundleFamily::Milestone), "first");

    const int jokers = Count(Item::joker);
    BuyNow(BundlesHandler::Instance()->ActiveBundle(BundleFamily::Milestone)->ToOffer());
    EXPECT_EQ(Coins(), 30);
    EXPECT_EQ(Count(Item::joker), jokers + 5);
    // At level 11 nothing else is ready; "later" needs level 12.
    EXPECT_EQ(Active(BundleFamily::Milestone), "");
    ViewMapAtLevel(12);
    EXPECT_EQ(Active(BundleFamily::Milestone), "later");

    Restart();
    ViewMapAtLevel(20);
    EXPECT_EQ(Active(BundleFamily::Milestone), "later") << "its day isn't over";
    // 25 hours are more than the bundle's 24, although its end date is 48 hours off. From here on
    // it is used up, whatever level the map is viewed at.
    MoveWallClock(hours(25));
    EXPECT_EQ(Active(BundleFamily::Milestone), "");
    ViewMapAtLevel(12);
    EXPECT_EQ(Active(BundleFamily::Milestone), "") << "it never comes back";
}

TEST_F(OffersTest, BundlesOfOneProductAreNotTakenForEachOther) {
    // Both bundles sell the same product, so the product alone can't tell which one was bought.
    // The first lapses unsold after its day, and the purchase has to count for the one that waits
    // at level 12.
    RemoteValues::Replace("Milestone Bundles", {{"Milestone Bundle 1", Bundle("over", "milestone_12", 10)},
                                                {"Milestone Bundle 2", Bundle("waits", "milestone_12", 12)}});
    for (const bool isByLink : {false, true}) {
        // The second round must not remember the bundles that the first has used up.
        QXPrefs::DeleteAll();
        Restart();
        ViewMapAtLevel(10);
        MoveWallClock(hours(25));
        ViewMapAtLevel(12);
        ASSERT_EQ(Active(BundleFamily::Milestone), "waits");
        // Once the offer is looked up by its product, as a link would do it, and once it is made
        // by the bundle itself. Either way the waiting bundle is consumed.
        BuyNow(isByLink ? *FindOffer("milestone_12")
                        : BundlesHandler::Instance()->ActiveBundle(BundleFamily::Milestone)->ToOffer());
        EXPECT_EQ(Active(BundleFamily::Milestone), "");
    }
}

TEST_F(OffersTest, ABundleThatACampaignSellsIsSoldOnce) {
    RemoteValues::Replace("Milestone Bundles", {{"Milestone Bundle 1", Bundle("waits", "milestone_12", 10)}});
    Restart();
    ViewMapAtLevel(10);
    ASSERT_EQ(Active(BundleFamily::Milestone), "waits");
    // This purchase starts at the port and not from the bundle's own offer, and still has to
    // consume the bundle that waits with this product.
    Port<StorePort>::Get().BuyByLink("milestone_12", {}, "spring letter");
    Frames(20);
    EXPECT_EQ(Active(BundleFamily::Milestone), "");
}

TEST_F(OffersTest, BundlesOfTheCalendarBeginTogether) {
    RemoteValues::Replace("Live Ops Bundles", {{"Live Ops Bundle 1", Bundle("harbour", "offer_harbour", 10)},
                                               {"Live Ops Bundle 2", Bundle("market", "milestone_30", 10)}});
    Restart();
    ViewMapAtLevel(50);
    ASSERT_EQ(Active(BundleFamily::LiveOps), "harbour");
    MoveWallClock(hours(20));
    BuyNow(BundlesHandler::Instance()->ActiveBundle(BundleFamily::LiveOps)->ToOffer());
    ViewMapAtLevel(50);
    ASSERT_EQ(Active(BundleFamily::LiveOps), "market");
    // 20 and 5 hours are more than the duration of 24, so "market" is over as well, though it came
    // up only 5 hours ago. Counted from its own first showing, it would have 19 hours left.
    MoveWallClock(hours(5));
    EXPECT_EQ(Active(BundleFamily::LiveOps), "");
}

TEST_F(OffersTest, ABundleOfTheCalendarIsConsumedAlsoWhenItIsPaidForAfterARestart) {
    RemoteValues::Replace("Live Ops Bundles", {{"Live Ops Bundle 1", Bundle("harbour", "offer_harbour", 10)}});
    Restart();
    ViewMapAtLevel(50);
    ASSERT_EQ(Active(BundleFamily::LiveOps), "harbour");
    // The payment goes through but its answer doesn't arrive, so no coins come in this run. They
    // come at the restart, and the bundle must be consumed then, though the offer that sold it is
    // gone.
    answer = Answer::LosesAnswer;
    BuyNow(BundlesHandler::Instance()->ActiveBundle(BundleFamily::LiveOps)->ToOffer());
    EXPECT_EQ(Coins(), 0);
    ViewMapAtLevel(50);
    Restart();
    EXPECT_EQ(Coins(), 30);
    ViewMapAtLevel(50);
    EXPECT_EQ(Active(BundleFamily::LiveOps), "");
}

TEST_F(OffersTest, TheSaleIsBoughtOnceForExactlyItsPrice) {
    RemoteValues::Replace("Sale Offer", {{"items", "joker,findLongestWord"},
                                         {"itemCounts", "2,2"},
                                         {"price", 11},
                                         {"ends", In(hours(1))},
                                         {"durationHours", 24}});
    Restart();
    const SaleOfferData& sale = *SaleOfferData::Instance();
    // Price and saving belong together: 11 of 22 coins leaves 50 percent.
    EXPECT_EQ(sale.UndiscountedPriceInCoins(), 22);
    EXPECT_EQ(sale.SavingPercent(), 50);
    // The end in the settings is an hour away, and 23 hours later the sale still runs. It only
    // limits when a player's sale may begin; from then on the 24 hours count.
    MoveWallClock(hours(23));
    EXPECT_TRUE(sale.IsRunning()) << "each player has the whole time";
    const int jokers = Count(Item::joker);
    // 10 coins don't reach the price of 11 and nothing is taken. With 20 the sale goes through and
    // leaves 9.
    inventory->AddToItem("test", Item::coins, 10);
    EXPECT_FALSE(sale.BuyOffer());
    inventory->AddToItem("test", Item::coins, 10);
    EXPECT_TRUE(sale.BuyOffer());
    EXPECT_FALSE(sale.BuyOffer());
    EXPECT_EQ(Coins(), 9);
    EXPECT_EQ(Count(Item::joker), jokers + 2);
}

TEST_F(OffersTest, NobodyIsInvitedToWhatHasChangedSince) {
    const ScreenFlow flow;
    // A price of 0 makes the sale invalid, and an empty sku leaves the bundle nothing to sell, so
    // each round has just one of the two on offer.
    const auto sell = [](int price, const char* sku) {
        RemoteValues::Replace("Sale Offer", {{"items", "joker,findLongestWord"},
                                             {"itemCounts", "2,2"},
                                             {"price", price},
                                             {"ends", In(hours(1))},
                                             {"durationHours", 24}});
        RemoteValues::Replace("Live Ops Bundles", {{"Live Ops Bundle 1", Bundle("harbour", sku, 10)}});
    };
    for (const bool isBundle : {false, true}) {
        for (const bool hasChanged : {false, true}) {
            QXPrefs::DeleteAll();
            sell(isBundle ? 0 : 11, isBundle ? "offer_harbour" : "");
            Restart();
            // Other tests do without these two managers; here the invitation has to wait in the
            // queue of WindowsManager. They are added after Restart() and before the map is
            // viewed, so the invitation finds them.
            Object& windows = Object::Create("windows");
            windows.Add<RewardChestManager>();
            windows.Add<WindowsManager>();
            StatsManager::Instance()->SetTotalWins(9);
            NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 9);
            ViewMapAtLevel(50);
            // The change falls between queueing and showing. The new sale at 12 is as valid as the
            // one at 11, and the bundle only sells another product, so it is the difference that
            // must keep the dialog shut.
            if (hasChanged) sell(isBundle ? 0 : 12, isBundle ? "milestone_30" : "");
            for (const auto turn : {SettingsTurn::SaleOffer, SettingsTurn::LiveOpsBundles}) {
                RemoteValues::LetReadAgain(turn);
            }
            Frames(60);
            // The dialog is open exactly when nothing has changed, hence the comparison for
            // inequality.
            EXPECT_NE(GUIManager::IsScreenOpen(GUI_BundleDialog), hasChanged) << isBundle;
        }
    }
}

TEST_F(OffersTest, AnOpenOfferClosesWithItsTime) {
    Begin();
    auto* dialog = GUIManager::ShowGUI<UIBundleDialog>(GUI_BundleDialog);
    int refusals = 0;
    dialog->Init({.offer = {.reason = "a sale", .contents = {{Item::joker, 1}}, .coins = 5},
                  .until = NowUtc() + hours(1),
                  .declined = [&refusals] { ++refusals; }});
    Frames(30);
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_BundleDialog));
    // The dialog closes by itself when its time is reached. That isn't the player's refusal, so
    // declined isn't called.
    MoveWallClock(hours(1));
    Frames(30);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_BundleDialog));
    EXPECT_EQ(refusals, 0);
}

TEST_F(OffersTest, ASaleThatMakesNoSenseIsNone) {
    const Json sale = {{"items", "joker,findLongestWord"},
                       {"itemCounts", "2,2"},
                       {"price", 11},
                       {"ends", In(hours(1))},
                       {"durationHours", 24}};
    // Each slip spoils one field of a valid sale: no price, a price above the 22 coins that the
    // items cost singly, an unknown item, fewer counts than items, an unreadable end, and an end
    // that has passed.
    for (const Json& slip : {Json{{"price", 0}}, Json{{"price", 100}}, Json{{"items", "joker,jokre"}},
                             Json{{"itemCounts", "2"}}, Json{{"ends", "soon"}}, Json{{"ends", In(hours(-1))}}}) {
        Json group = sale;
        // update() replaces just the keys that the slip has; the rest stays valid, so a failure
        // points to that one field.
        group.update(slip);
        RemoteValues::Replace("Sale Offer", group);
        Restart();
        EXPECT_FALSE(SaleOfferData::Instance()->IsRunning()) << JsonText(slip);

        RemoteValues::Replace("Sale Offer", sale);
        Restart();
        EXPECT_TRUE(SaleOfferData::Instance()->IsRunning());
        // The same slip arrives in a sale that is already running, without a restart. LetReadAgain
        // has the group read anew, and the running sale must stop as well.
        RemoteValues::Replace("Sale Offer", group);
        RemoteValues::LetReadAgain(SettingsTurn::SaleOffer);
        EXPECT_FALSE(SaleOfferData::Instance()->IsRunning()) << JsonText(slip) << " while the game runs";
    }
}

TEST_F(OffersTest, CoinPacksAreCheaperForAWhile) {
    RemoteValues::Replace("IAP Offers",
                          {{"isEnabled", true},
                           {"durationHours", 48},
                           {"ends", "12/31/2099 00:00:00"},
                           {"maxPurchases", 2},
                           {"iapsMappings", "coins_1,coins_2,coins_3,coins_4_discount20,coins_5,coins_6"}});
    Restart();
    const IAPOffersData& sale = *IAPOffersData::Instance();
    EXPECT_EQ(sale.GetMappedItem("coins_4"), "coins_4_discount20");
    EXPECT_EQ(sale.GetDiscount("coins_4"), 20);
    EXPECT_EQ(sale.GetDiscount("coins_7"), 0);
    // Buying a pack that maps to itself counts too. The second purchase reaches the limit and ends
    // the sale, so the third isn't counted and coins_4 goes back to its usual product.
    for (int i = 0; i < 3; ++i) BuyNow(*FindOffer("coins_1"));
    EXPECT_EQ(sale.NumPurchases(), 2);
    EXPECT_FALSE(sale.IsRunning());
    EXPECT_EQ(sale.GetMappedItem("coins_4"), "coins_4");
}

TEST_F(OffersTest, TheStarterPackIsSoldOnce) {
    Begin();
    ViewMapAtLevel(20);
    // The level alone doesn't offer the pack; it has to be switched on.
    EXPECT_FALSE(StarterPackManager::isPackAvailable());
    StarterPackManager::SwitchOn();
    ASSERT_TRUE(StarterPackManager::isPackAvailable());
    BuyNow(*FindOffer(StarterPackManager::currentProductID));
    EXPECT_EQ(Coins(), 30);
    EXPECT_FALSE(StarterPackManager::isPackAvailable());
}

TEST_F(OffersTest, NobodyPromisesMoreThanThereIs) {
    Begin();
    const Offer harbour{.reason = "", .contents = {{Item::coins, 60}, {Item::joker, 12}}, .product = "offer_harbour"};
    // The bundle has those 60 coins and 12 jokers besides. At 5 coins each the jokers are worth
    // another 60, so it holds 120 for the price of 60.
    EXPECT_EQ(MoreThanInShop(harbour), "+100%") << "the same money buys 60 coins";
    // 62 coins against 60 would be about 3 percent, too little to be shown. A product that isn't
    // known has nothing to compare with and gives an empty text too.
    EXPECT_EQ(MoreThanInShop({.reason = "", .contents = {{Item::coins, 62}}, .product = "offer_harbour"}), "");
    EXPECT_EQ(MoreThanInShop({.reason = "", .contents = {{Item::coins, 62}}, .product = "unheard of"}), "");
}

// Players of before have a date at the server; without it they wait for another start.
TEST_F(OffersTest, ANewcomerStartsWithCoins) {
    RemoteValues::Replace("Player Wallet",
                          {{"DefaultWallet", 30}, {"Multiplier", 5}, {"AppliedDate", "2019-01-29 00:00:00"}});
    Restart();
    EXPECT_EQ(Coins(), 30);
    // The wallet is given once; a second start adds nothing.
    Restart();
    EXPECT_EQ(Coins(), 30);

    // Without a date nothing is given yet. Whoever came up to and including the applied date gets
    // 30 * 5 = 150, and one second later it is the plain 30.
    for (const auto& [installed, coins] :
         {std::pair("", 0), std::pair("2019-01-29T00:00:00", 150), std::pair("2019-01-29T00:00:01", 30)}) {
        QXPrefs::DeleteAll();
        // Completed levels mark a player of before. Without them an empty date would look like a
        // newcomer's and bring 30 coins.
        QXPrefs::SetInt("numOfLevelsCompleted", 3);
        // An empty text leaves the preference unset, which is how a date that the server hasn't
        // told looks.
        if (*installed) QXPrefs::SetString("AppInstallDate", installed);
        QXPrefs::Save();
        Restart();
        EXPECT_EQ(Coins(), coins) << installed;
        // Only the player who still waits for a date remains at the first launch, so that a later
        // start can make up for it.
        EXPECT_EQ(InventoryManager::IsFirstLaunchOfInventoryManager(), coins == 0);
    }
}

TEST_F(OffersTest, WhoWaitedWhileTheWalletChangedGetsWhatHeHoldsSoOften) {
    QXPrefs::DeleteAll();
    QXPrefs::SetInt("numOfLevelsCompleted", 3);
    RemoteValues::Replace("Player Wallet",
                          {{"DefaultWallet", 30}, {"Multiplier", 5}, {"AppliedDate", "2019-01-29 00:00:00"}});
    Restart();
    EXPECT_EQ(Coins(), 0) << "the server hasn't told yet when he came";
    // The player earns 7 coins while waiting. What counts afterwards is what is held and the
    // multiplier in force when the date is known: 2 * 7 come on top of the 7, and neither the
    // default 30 nor the earlier 5 plays a part.
    InventoryManager::Instance()->Exchange("test", {{Item::coins, 7}});
    QXPrefs::SetString("AppInstallDate", "2018-01-01T00:00:00");
    RemoteValues::Replace("Player Wallet",
                          {{"DefaultWallet", 30}, {"Multiplier", 2}, {"AppliedDate", "2019-01-29 00:00:00"}});
    Restart();
    EXPECT_EQ(Coins(), 7 + 2 * 7);
}
