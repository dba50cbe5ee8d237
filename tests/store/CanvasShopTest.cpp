// The shop of a game that runs in the social network's pages, against the servers of the desk.
#include <gmock/gmock.h>

#include "core/messages/NotificationCenter.h"
#include "publisher_sdk/vendors/LocalShop.h"
#include "store/purchases/FacebookStoreManager.h"
#include "tests/social/OnlineTest.h"

using Quorvane::LocalShop;
using testing::ElementsAre;

namespace {

// The tests drive the shop through Buy, Purchase or Restore and read what its callbacks gathered
// in shelf, paid and refused. What the servers hold is read separately through Pending(), so the
// two sides can be compared.
class CanvasShop : public OnlineTest {
  protected:
    CanvasShop() {
        // The lambda reads sheet when the player is asked, not now, so a test may change sheet at
        // any point before it buys.
        LocalShop::askPlayer = [this](const auto&, const LocalShop::Reply& reply) { reply(sheet); };
        NotificationCenter::AddListener({this, &CanvasShop::OnBegun}, NotificationType::FacebookPaymentInitiated);
        SetOnline(true);
        LogInAs("1005");
        EXPECT_TRUE(Settle());
        Open();
    }
    ~CanvasShop() override {
        // The hook is static and holds this, so it has to be cleared before the fixture goes;
        // otherwise the next question would write into a destroyed object. The listener is removed
        // for the same reason.
        LocalShop::askPlayer = {};
        NotificationCenter::RemoveReceiver(this);
    }
    void OnBegun() { ++begun; }

    // As after a start: of an earlier shop nothing is left, and what is pending has been looked up.
    void Open() {
        if (till) till->Host().DestroyNow();
        till = &Object::Create("till").Add<Till>();
        shop = std::make_unique<FacebookStoreManager>(*till);
        // The callbacks stand before shop->Open, so nothing that the opening reports is missed. Of
        // the gathered lists only shelf is cleared here; paid goes on growing over a reopening,
        // and the first test counts on that.
        shop->onOpened = [this](const auto& all) { shelf = all; };
        shop->onPaid = [this](const Quorvane::ShopPurchase& purchase) { paid.push_back(purchase); };
        shop->onRefused = [this](const std::string& product, const std::string& why) {
            refused.push_back(product + " " + why);
        };
        std::vector<Quorvane::CrossPlatformProduct> wanted(3);
        wanted[0].ReferenceName = "coins_1";
        wanted[1].ReferenceName = "coins_3";
        wanted[2].ReferenceName = FacebookStoreManager::coins;
        shelf.clear();
        // Asked counts over the whole test, so the wait below compares with the number from before
        // this opening. An earlier shop's request would otherwise pass for this one's.
        const int lookUps = Asked("GetPendingPayments");
        shop->Open(wanted);
        EXPECT_TRUE(FramesUntil([&] {
            return shelf.size() == 3 && Asked("GetPendingPayments") > lookUps && !shop->mobileCountry().empty();
        }));
    }
    // Tells only that the question to the player is over, not how it ended. A payment by phone
    // bill also gets this far while nothing is paid yet.
    bool IsAnswered() {
        return FramesUntil([this] { return !shop->IsAskingPlayer(); });
    }
    int Pending() const { return static_cast<int>(world->PendingPayments("1005").size()); }

    struct Till : Component {};
    Till* till = nullptr;
    LocalShop::Answer sheet = LocalShop::Answer::Pays;
    std::unique_ptr<FacebookStoreManager> shop;
    std::vector<Quorvane::ShopProduct> shelf;
    std::vector<Quorvane::ShopPurchase> paid;
    std::vector<std::string> refused;
    int begun = 0;  // payments that take their time
};

}  // namespace

TEST_F(CanvasShop, APaymentIsPendingUntilItsGoodsAreSafe) {
    EXPECT_EQ(shelf[1].price, "18.71 SAR");
    shop->Buy("coins_3", "");
    ASSERT_TRUE(IsAnswered());
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0].product, "coins_3");
    // The shop has reported the purchase, but the server keeps it pending until Finish is called
    // with its transaction.
    EXPECT_EQ(Pending(), 1);

    Open();  // killed before it could tell that the coins are there
    // The new shop finds the pending payment at the server and reports it again, as a second entry
    // beside the first. The equal transaction lets a receiver recognise it.
    ASSERT_TRUE(FramesUntil([this] { return paid.size() == 2; }));
    EXPECT_EQ(paid[1].transaction, paid[0].transaction) << "so it is known, and given once";
    shop->Finish(paid[1].transaction);
    EXPECT_TRUE(FramesUntil([this] { return Pending() == 0; }));
}

TEST_F(CanvasShop, TheServerKnowsWhatAPageDidNotSay) {
    sheet = LocalShop::Answer::LosesAnswer;
    shop->Buy("coins_3", "");
    // Waits for the server's side instead of IsAnswered(), since the page's answer is just what
    // gets lost here. Repeat() then has to bring the purchase to onPaid.
    ASSERT_TRUE(FramesUntil([this] { return Pending() == 1; }));
    shop->Repeat();
    ASSERT_TRUE(FramesUntil([this] { return !paid.empty(); }));
    EXPECT_EQ(paid[0].product, "coins_3");
}

TEST_F(CanvasShop, WhoeverChangesHisMindPaysNothing) {
    sheet = LocalShop::Answer::Refuses;
    shop->Buy("coins_1", "");
    ASSERT_TRUE(IsAnswered());
    // onRefused joins product and reason with a space, which gives this one text.
    EXPECT_THAT(refused, ElementsAre("coins_1 UserCancelled"));
    EXPECT_TRUE(paid.empty());
    EXPECT_EQ(Pending(), 0);
}

TEST_F(CanvasShop, APhonesBillBuysAsManyCoinsAsItIsWorth) {
    EXPECT_EQ(shop->mobileCountry(), "SA");
    EXPECT_THAT(shop->possibleMobileCountries(), ElementsAre("SA", "EG", "AE"));
    const std::vector<Quorvane::ShopProduct> points = shop->GetIAPProductsFromPricePoints();
    ASSERT_EQ(points.size(), 3u);
    EXPECT_EQ(points[1].price, "10.00 SAR");
    // 10.00 / 0.38 is 26.3, and only whole coins are sold, so 26.
    EXPECT_EQ(shop->CoinsFor(points[1]), 26) << "at 0.38 each";

    shop->Purchase(FacebookStoreManager::coins, 26, points[1].id);
    ASSERT_TRUE(IsAnswered());
    // The question is answered, yet the payment is merely initiated: the notification has raised
    // begun, and onPaid waits until ProcessPendingPayments finds the charge completed.
    EXPECT_EQ(begun, 1);
    EXPECT_TRUE(paid.empty()) << "the phone's company takes its time";
    shop->ProcessPendingPayments();
    ASSERT_TRUE(FramesUntil([this] { return !paid.empty(); }));
    EXPECT_EQ(paid[0].quantity, 26);

    shop->ChooseCountry("EG");
    // The price points follow the chosen country at once; no frame passes between the choice and
    // this reading.
    EXPECT_EQ(shop->GetIAPProductsFromPricePoints()[0].currency, "EGP");
}

TEST_F(CanvasShop, WhoAsksForEarlierPurchasesIsAnsweredOnce) {
    std::vector<bool> answers;
    // Both calls come before any frame has run, so the second one meets a request that is still
    // open. ElementsAre checks the value and also that there is a single answer.
    for (int tap = 0; tap < 2; ++tap) shop->Restore([&](bool hasAny) { answers.push_back(hasAny); });
    EXPECT_TRUE(FramesUntil([&] { return !answers.empty(); }));
    EXPECT_THAT(answers, ElementsAre(false)) << "everything that is sold here is used up";
}

TEST(CanvasCurrency, RoundsToWholeMinorUnits) {
    struct Case {
        double perDollar;
        long long minorUnits;
        double dollars;
        const char* shown;
    };
    // 0.99 * 3.75 is 3.7125, shown as 3.71 with 100 minor units. Halves go to the even neighbour:
    // 2.5 becomes 2 and 3.5 becomes 4. A rate of 0 leaves the dollar amount as it is, 1000 minor
    // units give three decimals, and 0 minor units count as whole units, so 2.4 becomes 2.
    for (const auto& [perDollar, minorUnits, dollars, shown] : {Case{3.75, 100, 0.99, "3.71"},
                                                                {0, 1, 2.5, "2"},
                                                                {0, 1, 3.5, "4"},
                                                                {0, 100, 4.99, "4.99"},
                                                                {0.3, 1000, 1, "0.300"},
                                                                {2, 0, 1.2, "2"}}) {
        const CanvasCurrency currency{"XYZ", perDollar, minorUnits};
        EXPECT_EQ(currency.PriceText(currency.LocalPrice(dollars)), shown);
    }
}

TEST(CanvasPayment, CountsItemsOnceHoweverOftenItIsCharged) {
    // The charge appears twice, initiated and then completed, with a refund between. The status
    // comes from the last charge, and the 500 coins are counted once, not per charge. The
    // product's name is the file name of its page without the ending; the item "x" is no such page
    // and is dropped.
    const auto payment = CanvasPayment::Read(R"({"id": "7", "actions": [{"type": "charge", "status": "initiated"},
        {"type": "refund", "status": "x"}, {"type": "charge", "status": "completed"}],
        "items": [{"product": "https://a.b/coins.html", "quantity": 500}, {"product": "x", "quantity": 1}]})");
    ASSERT_TRUE(payment);
    EXPECT_EQ(payment->status, "completed");
    EXPECT_EQ(payment->products, (std::map<std::string, int>{{"coins", 500}}));
    // Text that isn't JSON and an id that isn't a string both give an empty result instead of an
    // exception.
    EXPECT_FALSE(CanvasPayment::Read("<html>"));
    EXPECT_FALSE(CanvasPayment::Read(R"({"id": 7})"));
}
