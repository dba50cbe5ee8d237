// A subscription from its first month to its end, and what it brings.
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "store/catalogue/Assortment.h"
#include "store/catalogue/IAPOffersData.h"
#include "store/purchases/Subscription.h"
#include "store/shelves/VIPDialog.h"
#include "tests/ScreenFlow.h"
#include "tests/store/StoreTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using SRResources::CanvasScreens::GUI_VIPDialog;

namespace {

using Quorvane::LocalShop;

class SubscriptionTest : public StoreTest {
  protected:
    SubscriptionTest() {
        // Has to stand before Begin(), so that the game starts with the subscription on offer; 0
        // days let a new player have it at once.
        RemoteValues::Replace(
            "VIP", {{"isEnabled", true}, {"sku", "MonthlySubscription10"}, {"offerToUsersWithDaysSinceInstalled", 0}});
        Begin();
    }
    // The hook isn't part of the fixture and would reach into the next test.
    ~SubscriptionTest() override { LocalShop::askAboutRenewal = {}; }
    void AddManagers(Object& managers) override { managers.Add<IAPOffersData>(); }

    void Subscribe() {
        Purchase(*inventory, {.reason = "subscription", .product = Subscription::Sku()}, PurchaseLocation::UNKNOWN);
        Frames(100);
    }
    void PassMonth() {
        // One minute more than a month, so the paid time is surely over.
        MoveWallClock(LocalShop::month + std::chrono::minutes(1));
        Frames(100);
    }
    static int PriceOfPack(int coins) {
        for (const BundleData& pack : Assortment::CoinPacks()) {
            if (Assortment::Coins(pack) == coins) {
                // Rounded, since a price such as 19.99 times 100 may come out just below 1999 and
                // the cast would cut it to 1998.
                return static_cast<int>(FindProduct(pack.ProductID)->priceDecimal * 100 + 0.5);
            }
        }
        return 0;
    }
};

}  // namespace

TEST_F(SubscriptionTest, LastsAsLongAsTheShopSays) {
    while (lives->Lives() > 0) lives->ConsumeLife(true);
    EXPECT_TRUE(Subscription::IsOffered());
    // With no hearts left, CanPlay() depends on the subscription alone.
    EXPECT_FALSE(lives->CanPlay());
    const int usualPrice = PriceOfPack(130);
    Subscribe();
    EXPECT_FALSE(Subscription::IsOffered());
    EXPECT_TRUE(lives->CanPlay());
    EXPECT_LT(PriceOfPack(130), usualPrice);
    Subscribe();
    EXPECT_EQ(questions, 1) << "there is one already";

    PassMonth();
    PassMonth();
    EXPECT_TRUE(Subscription::IsActive()) << "it is renewed";
    Begin();
    EXPECT_TRUE(Subscription::IsActive());

    // Turns the renewal into its opposite, here off. The month already paid still runs; hearts and
    // prices fall back only after the next PassMonth().
    LocalShop::askAboutRenewal = [](const auto&, bool isRenewed, const LocalShop::Renews& renew) { renew(!isRenewed); };
    Subscription::Manage();
    EXPECT_TRUE(Subscription::IsActive()) << "this month is paid";
    PassMonth();
    EXPECT_FALSE(lives->CanPlay());
    EXPECT_TRUE(Subscription::IsOffered());
    EXPECT_EQ(PriceOfPack(130), usualPrice);
    Subscribe();
    EXPECT_TRUE(Subscription::IsActive());
}

TEST_F(SubscriptionTest, ItsPageComesWithALatePayment) {
    const Log::Capture withoutPictures;
    const ScreenFlow flow;
    Object::Create("chests").Add<RewardChestManager>();
    Object::Create("windows").Add<WindowsManager>();
    answer = Answer::PaysLater;
    Subscribe();
    EXPECT_FALSE(Subscription::IsActive());
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_VIPDialog));
    // Subscribe() has run 100 frames without a payment; within these 200 it comes and opens the
    // page.
    Frames(200);
    EXPECT_TRUE(Subscription::IsActive());
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_VIPDialog));
}

TEST_F(SubscriptionTest, CountsAlsoWhereAnotherOneIsSoldBeforeItIsPaid) {
    answer = Answer::PaysLater;
    Subscribe();
    // The sku on offer changes while the first is unpaid. The payment for the old one must count
    // nevertheless, also after a restart.
    RemoteValues::Replace("VIP", {{"isEnabled", true}, {"sku", "MonthlySubscription20"}});
    RemoteValues::LetReadAgain(SettingsTurn::StoreBundles);
    Frames(250);
    EXPECT_TRUE(Subscription::IsActive());
    Begin();
    EXPECT_TRUE(Subscription::IsActive());
}

TEST_F(SubscriptionTest, IsThereBeforeTheShopHasOpened) {
    Subscribe();
    // Starts with StoreManager only, not with the managers of Begin(), so endless hearts after one
    // frame must come from what was saved.
    StartGame();
    Object::Create("store").Add<StoreManager>();
    Frames(1);
    EXPECT_TRUE(lives->HasInfiniteLives());
    Begin();
    EXPECT_TRUE(lives->HasInfiniteLives());
}

TEST(SubscriptionPrice, IsTheShopsOwnTextWithAnotherNumber) {
    const auto perDay = [](const char* price, double amount, const char* currency = "") {
        return VIPDialog::PriceADay({"", "", price, amount, "", currency});
    };
    // A month counts as 30 days: 49.99 / 30 = 1.67. The comma is a decimal sign in 24,99 but not
    // in 1,200, and a text without a number falls back on the currency's sign.
    EXPECT_EQ(perDay("49.99 ر.س", 49.99), "1.67 ر.س");
    EXPECT_EQ(perDay("24,99 €", 24.99), "0,83 €");
    EXPECT_EQ(perDay("R$19.90", 19.9), "R$0.66");
    EXPECT_EQ(perDay("¥1,200", 1200), "¥40.00");
    EXPECT_EQ(perDay("free", 0, "USD"), "$0.00");
}
