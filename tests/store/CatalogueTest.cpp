/*
 * Checks how the catalogue's settings texts become coin packs, bundles and currency rates, and
 * when a bundle may be shown. The parsing tests feed comma-separated lines, good and broken,
 * straight to the Parse functions; a bad field switches a pack off or drops an item, and doesn't
 * throw. The tests of activity and time need a running store, so they call Begin() first and then
 * steer the bundle through preferences, its own fields and the wall clock. One options line serves
 * all bundle tests, so a change to its fields shifts expectations in several of them.
 */
#include "core/prefs/QXPrefs.h"
#include "store/catalogue/BundleData.h"
#include "store/catalogue/CurrencyConverter.h"
#include "store/catalogue/IAPBundlesData.h"
#include "tests/Damager.h"
#include "tests/store/StoreTest.h"

namespace {

using Item = VorlandexInventoryItem;

// Fifteen fields in a fixed order. The literals are joined by the compiler, and the break falls
// inside the end date, so the space before the closing quote belongs to the value.
const std::string options =
    "true,10,unlimited,coinsPackSmall,0,20,1,14400,2019-02-12 00:00:00,2020-03-12 "
    "00:00:00,1,false,bundle_sailor,popular,25";

class CatalogueTest : public StoreTest {};

}  // namespace

TEST(CatalogueTexts, CoinPacksAreReadFieldByField) {
    const Log::Capture log;
    struct Case {
        const char* text;
        bool enabled;
        int coins, priority;
    };
    // Coins are the fourth field and priority the fifth; blanks and capitals don't matter. A
    // fraction in the second field makes the pack unusable with priority 0, while a pack that is
    // switched off has -1. Even then Items has one entry and the product is known.
    for (const auto& [text, enabled, coins, priority] :
         {Case{"true,0,0,10,1,coins_1", true, 10, 1}, Case{" TRUE ,0,20, 130 ,4,coins_1", true, 130, 4},
          Case{"true,0.99,0,10,1,coins_1", false, 0, 0}, Case{"false,0,0,10,1,coins_1", false, 0, -1}}) {
        const CoinBundleData pack = CoinBundleData::Parse(text);
        EXPECT_EQ(pack.Enabled, enabled) << text;
        EXPECT_EQ(pack.Items.at(0).count, coins) << text;
        EXPECT_EQ(pack.Priority, priority) << text;
        EXPECT_EQ(pack.ProductID, "coins_1");
    }
    EXPECT_FALSE(CoinBundleData::Parse("true,0,0").Enabled);
    // There is nothing to expect of damaged text but that Parse returns: an exception or a crash
    // fails the test.
    DamageManyTimes(500, [](Damager& damager) {
        const Bytes bytes = damager.Damage(Bytes(options.begin(), options.end()));
        BulkBundleData::Parse(std::string(bytes.begin(), bytes.end()), std::string(bytes.begin(), bytes.end()));
    });
}

TEST(CatalogueTexts, BundlesAreReadFieldByField) {
    const BulkBundleData bundle = BulkBundleData::Parse(options, "coins_55,joker_4,unheardOf_3,joker_x");
    EXPECT_TRUE(bundle.Enabled);
    // unheardOf is no known item and x is no count, so both are dropped and the rest of the bundle
    // stays.
    EXPECT_EQ(bundle.Items, (std::vector<ChestPrizeData>{{Item::coins, 55}, {Item::joker, 4}}));
    EXPECT_EQ(bundle.adType, BundleData::AdType::MOST_POPULAR);
    EXPECT_EQ(bundle.Discount, 25);
    EXPECT_EQ(bundle.PurchaseLimit, 1);
    // 365 days to 12 February 2020 and 29 more to 12 March, as 2020 is a leap year.
    EXPECT_EQ(bundle.globalTime.EndDate - bundle.globalTime.StartDate, std::chrono::days(394));
}

TEST_F(CatalogueTest, BundlesAskForLevelsForPayersAndForOneThatIsLeft) {
    Begin();
    BulkBundleData bundle = BulkBundleData::Parse(options, "coins_55,joker_4");
    EXPECT_FALSE(bundle.ShouldBeActive()) << "a level must be won";
    QXPrefs::SetInt("numOfLevelsCompleted", 1);
    EXPECT_TRUE(bundle.ShouldBeActive());
    bundle.IsPayer = true;
    EXPECT_FALSE(bundle.ShouldBeActive());
    QXPrefs::SetInt("SpendCount", 1);
    EXPECT_TRUE(bundle.ShouldBeActive());
    // The options allow one purchase, so this one uses up the bundle.
    bundle.AddPurchase();
    EXPECT_FALSE(bundle.ShouldBeActive());
    bundle.ProductID = "nobody sells this";
    EXPECT_FALSE(bundle.ShouldBeActive());
}

TEST_F(CatalogueTest, SomeBundlesStandThereForAWhile) {
    Begin();
    BulkBundleData bundle = BulkBundleData::Parse(options, "coins_55,joker_4");
    // Without a type that has a time the result is empty, which differs from a time that isn't on.
    // EXCLUSIVE goes by the dates in the options, MILESTONE by LocalTime.
    EXPECT_FALSE(bundle.AvailableTime());
    bundle.bulkBundleType = BundleData::BulkBundleType::EXCLUSIVE;
    EXPECT_FALSE(bundle.AvailableTime()->isOn) << "it was 2019";
    bundle.bulkBundleType = BundleData::BulkBundleType::MILESTONE;
    // LocalTime is in minutes: 60 are over after 61, and 120 make the 7200 seconds below.
    bundle.LocalTime = 60;
    EXPECT_TRUE(bundle.AvailableTime()->isOn);
    MoveWallClock(std::chrono::minutes(61));
    EXPECT_FALSE(bundle.AvailableTime()->isOn);
    bundle.LocalTime = 120;  // the settings give another time: it begins anew
    EXPECT_EQ(bundle.AvailableTime()->SecondsLeft(NowUtc()), 7200);
}

TEST(CurrencyConverterTest, RatesComeAsAFile) {
    CurrencyConverter converter;
    // Names match in any case, a later line replaces an earlier one, and a carriage return does no
    // harm: 9 / 0.5 is 18, where the first line would have given 1. Lines without a usable rate
    // don't spoil the file, and a rate of 0 counts as none. Dollars need no line.
    const std::string file = "EUR,9\neur,0.5\r\nSAR\nGBP,none\nJPY,0\n";
    bool isTaken = false;
    converter.UpdateFrom({reinterpret_cast<const uint8_t*>(file.data()), file.size()},
                         [&](bool isInUse) { isTaken = isInUse; });
    EXPECT_TRUE(isTaken);
    IAPProduct product;
    product.priceDecimal = 9;
    EXPECT_EQ(converter.ConvertToCurrencyUSD(product, "Eur"), 18);
    EXPECT_EQ(converter.ConvertToCurrencyUSD(product, "usd"), 9);
    EXPECT_EQ(converter.ConvertToCurrencyUSD(product, "JPY"), CurrencyConverter::NO_CURRENCY_CONVERSION_AVAILABLE);
}
