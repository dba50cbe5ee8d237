/*
 * Checks how the shop's packs are priced, named, laid out and sold. Sell() replaces the settings,
 * the catalogue and the shop's products together, so packs and prices agree; OpenShop() builds the
 * shop screen from its template and lets it settle. Tests of calculation ask Assortment and
 * PriceText() directly, while the others look at cards and read their position, label or state.
 */
#include "engine/base/Json.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "store/catalogue/Assortment.h"
#include "store/catalogue/CurrencySymbols.h"
#include "store/catalogue/IAPBundlesData.h"
#include "store/shelves/GameStoreView.h"
#include "tests/store/StoreTest.h"

namespace {

class ShelvesTest : public StoreTest {
  protected:
    ShelvesTest() { Begin(); }

    // Coins, and the price in hundredths.
    static void Sell(std::vector<std::pair<int, int>> packs) {
        std::string group = Text(R"({"coinBundlesNumber": )", packs.size(), R"(, "coinsExpandedScreenLimit": 7)");
        std::vector<IAPProduct> products;
        for (const auto& [coins, price] : packs) {
            // The number is taken before the product is added, so group and id agree: the pack
            // {30, 200} in second place becomes coinsBundle_2 with "true,0,0,30,1,coins_2".
            const std::string id = Text("coins_", products.size() + 1);
            group += Text(R"(, "coinsBundle_)", products.size() + 1, R"(": "true,0,0,)", coins, ",", products.size(),
                          ",", id, "\"");
            // The text stays in hundredths and only the decimal is divided: 200 gives "200" and
            // 2.0.
            products.push_back({id, id, Text(price), price / 100.0, "", ""});
        }
        // The settings go first, as the catalogue is built from them.
        RemoteValues::Replace("IAP Bundles", ParseJson(group + "}"));
        IAPBundlesData::InitDynamicData();
        SetProducts(products);
    }
    static Object* OpenShop() {
        Object& frame = Object::Create("frame");
        frame.Add<UiFrame>();
        Object* shop = Template::Make("store/Shop", &frame);
        shop->SetActive(true);
        Frames(30);
        return shop;
    }
};

}  // namespace

TEST_F(ShelvesTest, TheBestValueFollowsFromTheShopsOwnPrices) {
    const auto best = [](std::vector<std::pair<int, int>> packs) {
        Sell(std::move(packs));
        return std::string(Assortment::BestValue(Assortment::CoinPacks()));
    };
    // Hundredths for one coin: 100 / 10 = 10, 200 / 30 = 6.67 and 400 / 50 = 8, so the second is
    // cheapest.
    EXPECT_EQ(best({{10, 100}, {30, 200}, {50, 400}}), "coins_2");
    EXPECT_EQ(best({{10, 100}, {20, 200}}), "") << "all are worth the same";
    // At 0 the first pack would win; left out, it leaves 10 against 7.5.
    EXPECT_EQ(best({{10, 0}, {20, 200}, {40, 300}}), "coins_3") << "a price of nothing is none";
    EXPECT_EQ(best({}), "");
}

TEST_F(ShelvesTest, ATitleLosesTheNameOfTheGame) {
    SetProducts({{"a", "Sailor's bundle (Isles of Letters)", "1", 1, "", ""}, {"b", "(x) Coins (y", "1", 1, "", ""}});
    EXPECT_EQ(Assortment::Title("a"), "Sailor's bundle");
    // Only a closed pair of brackets is cut out; the open one stays, and so does the space in
    // front.
    EXPECT_EQ(Assortment::Title("b"), " Coins (y");
    EXPECT_EQ(Assortment::Title("unknown"), "");
    EXPECT_EQ(Assortment::Price("unknown"), "");
}

// Three on a shelf, then two that share the next or one that has it alone.
TEST_F(ShelvesTest, PacksFillTheirShelvesWithoutAGap) {
    const Log::Capture withoutPictures;
    Object& frame = Object::Create("frame");
    frame.Add<UiFrame>();
    Object* shop = Template::Make("store/Shop", &frame);
    shop->SetActive(true);
    struct Row {
        std::size_t packs;
        std::vector<float> places;  // of those on the last shelf
    };
    // The first pack has the largest x. Two cards stand at three quarters of the outer distance:
    // 341 * 0.75 = 255.75.
    for (const auto& [packs, places] : {Row{3, {341, 0, -341}}, Row{4, {0}}, Row{5, {255.75f, -255.75f}}}) {
        Sell(std::vector<std::pair<int, int>>(packs, {10, 100}));
        shop->Get<GameStoreView>()->SetOut();
        for (std::size_t i = 0; i < places.size(); ++i) {
            // With five packs and two places this gives coins_4 and coins_5.
            const std::string name = Text("coins_", packs - places.size() + i + 1);
            Object* card = shop->FindDeep(name);
            ASSERT_TRUE(card) << name << " of " << packs;
            EXPECT_NEAR(card->Position().x, places[i], 1) << name << " of " << packs;
        }
        Frames(1);
    }
}

TEST_F(ShelvesTest, OpenShelvesShowThePricesThatHold) {
    const Log::Capture withoutPictures;
    const Object* shop = OpenShop();
    // Prices change while the shelves are open; the notification makes them follow, and cards of
    // packs no longer sold go.
    Sell({{10, 123}});
    NotificationCenter::Post(NotificationType::ReceivedStoreProducts);
    Frames(1);
    EXPECT_EQ(shop->FindDeep("coins_1")->FindDeep("price")->GetInChildren<Label>()->text, "123");
    EXPECT_FALSE(shop->FindDeep("coins_2"));
}

TEST_F(ShelvesTest, ATapBuysOnceAndThanks) {
    const Log::Capture withoutPictures;
    const Object* shop = OpenShop();
    auto* card = shop->FindDeep("coins_3")->Get<StoreOfferCard>();
    card->OnClickPurchase();
    card->OnClickPurchase();
    Frames(60);
    EXPECT_EQ(Coins(), 60);
    EXPECT_THAT(messages, testing::ElementsAre("purchasingCoinsSuccessful.title"));
}

TEST_F(ShelvesTest, OnlyWhatIsSoldOnceWaitsForALateAnswer) {
    const Log::Capture withoutPictures;
    answer = Answer::LosesAnswer;
    for (const char* product : {"coins_3", "bundle_sailor"}) {
        Purchase(*inventory, *FindOffer(product), PurchaseLocation::STORE);
        Frames(150);
        // Made after the purchase, so the card can know of the open wish only from what the game
        // keeps.
        Object* made = Template::Make("store/Bundle");
        made->SetActive(true);
        auto* card = made->Get<StoreOfferCard>();
        card->Init(*IAPBundlesData::Get().GetProductByID(product));
        EXPECT_EQ(card->IsOnItsWay(), product == std::string_view("bundle_sailor"));
    }
}

TEST(CurrencySymbols, StandBeforeTheAmountAndLongOnesApart) {
    EXPECT_EQ(PriceText("BRL", 19.9), "R$19.90");
    // 19.9 / 30 is 0.663, shown with two decimals.
    EXPECT_EQ(PriceText("BRL", 19.9 / 30), "R$0.66");
    EXPECT_EQ(PriceText("RUB", 5), "РУБ 5.00");
    EXPECT_EQ(PriceText("SAR", 5), "SAR 5.00") << "without a sign, its code";
}
