/*
 * Turns the settings' texts into bundles and decides whether and how long this player may buy
 * them. The Parse functions read rows through Fields, where one bad number spoils the rest of the
 * row and leaves the bundle disabled. ShouldBeActive and AvailableTime then judge a parsed bundle
 * by the shop's product, the player's progress and the clock. Purchase counts and the times of
 * milestone bundles live in the preferences under keys made from the product.
 */
#include "store/catalogue/BundleData.h"

#include <algorithm>
#include <cmath>

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PersonalEnd.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "player/stats/StatsManager.h"

namespace {

using Item = VorlandexInventoryItem;

// The fields of a text, read one after the other. From the first that makes no sense on, all read as nothing.
class Fields {
  public:
    explicit Fields(std::string_view text) : fields(RemoteValues::Split(text)) {}

    std::size_t Count() const { return fields.size(); }
    // An index past the end reads as empty text, which lets a row leave out its last optional
    // fields.
    std::string_view operator[](std::size_t index) const {
        return index < fields.size() ? Trimmed(fields[index]) : std::string_view();
    }
    bool IsTrue(std::size_t index) const { return ToLower((*this)[index]) == "true"; }
    int Whole(std::size_t index) { return static_cast<int>(Read(index, true)); }
    double Decimal(std::size_t index) { return Read(index, false); }
    // Anything but true or false spoils the row, unlike IsTrue, which takes every other text for
    // false and leaves isGood alone.
    bool Flag(std::size_t index) {
        isGood = isGood && (IsTrue(index) || ToLower((*this)[index]) == "false");
        return isGood && IsTrue(index);
    }
    bool AreGood() const { return isGood; }

  private:
    double Read(std::size_t index, bool isWhole) {
        if (!isGood) return 0;
        const auto number = RemoteValues::Parse<double>((*this)[index]);
        // The bound keeps the later cast to int in range, and NaN fails it too. As a whole number
        // "3.0" passes and "3.5" doesn't.
        isGood = number && std::abs(*number) < 2e9 && (!isWhole || *number == std::trunc(*number));
        return isGood ? *number : 0;
    }

    std::vector<std::string> fields;
    bool isGood = true;
};

void ReportBadNumber(const std::string& product) {
    Log::Error("Could not parse data in Store Bulk ProductID: ", product);
}

BundleData::BulkBundleType GetBulkType(std::string_view text) {
    if (text == "exclusive") return BundleData::BulkBundleType::EXCLUSIVE;
    if (text == "milestone") return BundleData::BulkBundleType::MILESTONE;
    return BundleData::BulkBundleType::UNLIMITED;
}

BundleData::AdType GetAdType(std::string_view text) {
    if (text == "valuable" || text == "most_valuable") return BundleData::AdType::MOST_VALUABLE;
    if (text == "popular" || text == "most_popular") return BundleData::AdType::MOST_POPULAR;
    return BundleData::AdType::NONE;
}

// Both dates or none.
BundleData::GlobalTime ParseDate(std::string_view startText, std::string_view endText) {
    const auto start = ServerTime::ParseTime(startText);
    const auto end = ServerTime::ParseTime(endText);
    return start && end ? BundleData::GlobalTime{*start, *end} : BundleData::GlobalTime{};
}

int CountAfter(std::string_view entry, std::size_t line) {
    // "coins_55" with the underscore at 5 gives 55. No underscore or no number gives 0, which the
    // callers leave out.
    return line == entry.npos ? 0 : RemoteValues::Parse<int>(entry.substr(line + 1)).value_or(0);
}

// These texts are keys of saved data: a changed one would lose the purchase counts or start
// running times anew.
std::string CountKey(const std::string& product) { return product + "_purchaseCount"; }
std::string StartKey(const std::string& product) { return "BundleLastTimeRecordedPref_" + product; }
std::string MinutesKey(const std::string& product) { return "BundleTimeInMinutes_" + product; }

}  // namespace

CoinBundleData CoinBundleData::Parse(std::string_view text) {
    CoinBundleData pack;
    Fields fields(text);
    // The pack returned here has Enabled still false, so ShouldBeActive turns it down.
    if (fields.Count() < 6) {
        Log::Error("Could not parse data in Coin Bundle, not enough fields in data.");
        return pack;
    }
    pack.ProductID = fields[5];
    pack.Priority = -1;
    int coins = 0;
    if (fields.IsTrue(0)) {
        // The value is dropped but the reading counts: a price that isn't a whole number disables
        // the pack.
        fields.Whole(1);  // the shop says the price
        pack.Discount = fields.Whole(2);
        coins = fields.Whole(3);
        pack.Priority = fields.Whole(4);
        pack.Enabled = fields.AreGood() && coins > 0;
        if (!fields.AreGood()) ReportBadNumber(pack.ProductID);
    }
    pack.Items = {{Item::coins, coins}};
    return pack;
}

BulkBundleData BulkBundleData::Parse(std::string_view options, std::string_view contents) {
    BulkBundleData bundle;
    bundle.Bundletype = BundleType::BULK;
    Fields fields(options);
    // Fields 0 to 12 must be there; 13, the badge, and 14, the discount, may be missing.
    if (fields.Count() < 13) {
        Log::Error("Could not parse data in Store Bulk, not enough fields in options data.");
        return bundle;
    }
    bundle.ProductID = fields[12];
    bundle.bulkBundleType = GetBulkType(fields[2]);
    bundle.SpriteName = fields[3];
    bundle.globalTime = ParseDate(fields[8], fields[9]);
    bundle.adType = GetAdType(fields[13]);
    // Parsed apart from Fields, so a bad discount becomes 0 and doesn't disable the bundle.
    bundle.Discount = RemoteValues::Parse<int>(fields[14]).value_or(0);
    for (const std::string& entry : RemoteValues::Split(contents)) {
        const std::size_t line = entry.find('_');
        const auto item = FromName<Item>(entry.substr(0, line));
        const int count = CountAfter(entry, line);
        if (item && count > 0) bundle.Items.push_back({*item, count});
    }
    // A disabled row keeps its product, contents and dates, but its numbers are not checked.
    if (!fields.IsTrue(0)) return bundle;
    bundle.Priority = fields.Whole(1);
    fields.Decimal(4);  // the shop says the price
    bundle.ActivationLevel = fields.Whole(6);
    bundle.LocalTime = static_cast<float>(fields.Decimal(7));
    bundle.PurchaseLimit = fields.Whole(10);
    bundle.IsPayer = fields.Flag(11);
    // Contents that could not be read are left out above; a bundle with none left isn't sold.
    bundle.Enabled = fields.AreGood() && !bundle.Items.empty();
    const bool hasDates = bundle.bulkBundleType != BulkBundleType::EXCLUSIVE || bundle.globalTime.EndDate != Moment();
    if (!fields.AreGood() || !hasDates) ReportBadNumber(bundle.ProductID);
    return bundle;
}

bool BundleData::ShouldBeActive() const {
    const IAPProduct* product = FindProduct(ProductID);
    if (!Enabled || !product || product->title.empty() || product->price.empty()) return false;
    // Level, payer and purchase limit are asked only of bundles with two or more items. A coin
    // pack has one and is done here.
    if (Items.size() < 2) return true;
    const StatsManager& stats = *StatsManager::Instance();
    return stats.NumOfLevelsCompleted() >= ActivationLevel && (!IsPayer || StatsManager::HasPaid()) &&
           (PurchaseLimit == 0 || GetPurchasesAmount() < PurchaseLimit);
}

// For a milestone bundle this is more than a question: it may write a new end to the preferences.
std::optional<TimeWindow> BundleData::AvailableTime() const {
    if (bulkBundleType == BulkBundleType::UNLIMITED) return {};
    const Moment now = NowUtc();
    if (bulkBundleType == BulkBundleType::EXCLUSIVE) {
        return FixedWindow(now, FromWall(globalTime.StartDate), FromWall(globalTime.EndDate));
    }
    // Minutes become whole seconds: 1.5 gives 90.
    const std::chrono::seconds length(static_cast<long long>(LocalTime * 60));
    const PersonalEnd personal{StartKey(ProductID), length, PersonalEnd::Form::Ticks, true};
    // The time starts anew when no end is stored or the settings have changed the length. Going
    // from 60 to 90 minutes gives 90 from now, not 30 more.
    if (QXPrefs::GetFloat(MinutesKey(ProductID)) != LocalTime || !personal.At()) {
        // End and length belong together: if only one were stored, the next call would start the
        // time again.
        const Preferences::Transaction together;
        personal.Set(now + length);
        QXPrefs::SetFloat(MinutesKey(ProductID), LocalTime);
    }
    return personal.Window(now);
}

int BundleData::GetPurchasesAmount() const { return QXPrefs::GetInt(CountKey(ProductID)); }

void BundleData::AddPurchase() const {
    // Saved at once, because ShouldBeActive holds this count against the limit. With a limit of 3,
    // the bundle goes after the third purchase.
    QXPrefs::SetInt(CountKey(ProductID), GetPurchasesAmount() + 1);
    QXPrefs::Save();
}

std::vector<ChestPrizeData> ParseBundleItems(std::string_view text) {
    std::vector<ChestPrizeData> items;
    for (const std::string& entry : RemoteValues::Split(text)) {
        // Cuts at the last underscore, so a name may contain some itself: "a_b_5" is 5 of "a_b".
        const std::size_t line = entry.rfind('_');
        const int count = CountAfter(entry, line);
        const std::string name = ToLower(entry.substr(0, line));
        // Both sides are compared in small letters, which is what makes the letter case of the
        // text meaningless.
        const auto item =
            std::ranges::find(enumMembers<Item>, name, [](const auto& known) { return ToLower(known.name); });
        if (count > 0 && item != std::end(enumMembers<Item>)) {
            items.push_back({item->value, count});
        } else {
            Log::Warning("Error: could not parse PowerUpBundleItem with data ", entry, ".");
        }
    }
    return items;
}
