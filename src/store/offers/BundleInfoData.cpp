/*
 * Reads bundles from the settings and keeps track of what has become of them for this player.
 * `ReadBundles` turns JSON entries into `BundleInfoData` by way of `Entry` and drops those without
 * an id, a product or items. The player's side is stored under keys that begin with the bundle's
 * id: the end of its time, whether it was bought, and the countdown to its next popup.
 * `ShouldBeActive` joins both sides.
 */
#include "store/offers/BundleInfoData.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "store/catalogue/BundleData.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr int longestHours = 24 * 365;

std::string EngagedKey(const std::string& id) { return id + " engage_date"; }
std::string ConsumedKey(const std::string& id) { return id + " already_consumed"; }
std::string PopupKey(const std::string& id) { return id + " popup_count"; }

// A field of another kind reads as nothing.
class Entry {
  public:
    explicit Entry(const Json& entryJson) : json(entryJson) {}

    std::string Words(const char* key) const { return Value<std::string>(key, &Json::is_string); }
    bool Flag(const char* key) const { return Value<bool>(key, &Json::is_boolean); }
    int Number(const char* key) const { return Value<int>(key, &Json::is_number_integer); }

  private:
    template <class Kind>
    Kind Value(const char* key, bool (Json::*isKind)() const noexcept) const {
        const auto found = json.find(key);
        return found != json.end() && ((*found).*isKind)() ? found->get<Kind>() : Kind();
    }
    // Only a reference is kept, so the JSON must outlive the `Entry`.
    const Json& json;
};

BundleInfoData Read(BundleFamily family, const Entry& entry) {
    BundleInfoData bundle;
    bundle.family = family;
    bundle.id = entry.Words("bundle_id");
    bundle.sku = entry.Words("sku");
    bundle.items = ParseBundleItems(entry.Words("rewards"));
    bundle.enabled = entry.Flag("enabled");
    bundle.minLevel = entry.Number("min_level");
    if (family == BundleFamily::LiveOps) {
        bundle.start = RemoteValues::ParseDate(bundle.id, entry.Words("start_date"));
        bundle.end = RemoteValues::ParseDate(bundle.id, entry.Words("end_date"));
    }
    // The clamp turns a negative duration into 0 and holds a huge one to 365 days.
    bundle.duration = std::chrono::hours(std::clamp(entry.Number("duration"), 0, longestHours));
    bundle.popupFrequency = entry.Number("popup_frequency");
    bundle.requireTitle = entry.Flag("title_loca_required");
    bundle.requireDiscount = entry.Flag("discount_loca_required");
    bundle.title = entry.Words("title_loca");
    bundle.buttonText = entry.Words("button_loca");
    bundle.discountText = entry.Words("discount_loca");
    bundle.mapIcon = entry.Words("map_icon");
    bundle.background = entry.Words("popup_background");
    bundle.button = entry.Words("button");
    return bundle;
}

}  // namespace

bool BundleInfoData::ShouldBeActive(Moment now, int level) const {
    if (!enabled || IsConsumed()) return false;
    // The player's own time, once begun, runs to its end even if the level has moved on or the
    // calendar's window has closed.
    if (EndOfOffer().At()) return EndOfOffer().Window(now).isOn;
    if (family == BundleFamily::Milestone) return level == minLevel;
    return start && end && FixedWindow(now, *start, *end).isOn && level >= minLevel;
}

PersonalEnd BundleInfoData::EndOfOffer() const { return {EngagedKey(id), duration}; }

bool BundleInfoData::IsConsumed() const { return QXPrefs::GetInt(ConsumedKey(id)) == 1; }

void BundleInfoData::Consume() const {
    QXPrefs::SetInt(ConsumedKey(id), 1);
    QXPrefs::Save();
}

bool BundleInfoData::IsDueAgain() const {
    // With a frequency of 3 the count goes 2, 1, 0: the third call is due and stores 3 again. With
    // nothing stored, a frequency of 0 starts at -1 and moves away from 0, so the bundle doesn't
    // come up by itself. Asking is what counts, so one view of the map may ask only once.
    const int viewsLeft = QXPrefs::GetInt(PopupKey(id), popupFrequency) - 1;
    QXPrefs::SetInt(PopupKey(id), viewsLeft == 0 ? popupFrequency : viewsLeft);
    QXPrefs::Save();
    return viewsLeft == 0;
}

std::vector<BundleInfoData> ReadBundles(BundleFamily family) {
    const bool isMilestone = family == BundleFamily::Milestone;
    const std::string group = isMilestone ? "Milestone Bundles" : "Live Ops Bundles";
    const std::string kind = isMilestone ? "Milestone Bundle " : "Live Ops Bundle ";
    const Json& entries = RemoteValues::Group(group);
    std::vector<BundleInfoData> bundles;
    if (!entries.is_object()) return bundles;
    int number = 1;
    for (const auto& [name, entry] : entries.items()) {
        // Entries must follow each other as 1, 2, 3: after a gap no later number matches, while an
        // entry that is dropped below still uses up its own.
        if (!entry.is_object() || name != Text(kind, number)) continue;
        ++number;
        BundleInfoData bundle = Read(family, Entry(entry));
        if (!bundle.id.empty() && !bundle.sku.empty() && !bundle.items.empty()) bundles.push_back(std::move(bundle));
    }
    // Lower levels come first, and the stable sort leaves bundles of one level in the order of the
    // settings.
    if (isMilestone) std::ranges::stable_sort(bundles, {}, &BundleInfoData::minLevel);
    return bundles;
}

std::string TextInLanguage(const std::string& texts, std::string_view key) {
    const Json json = ReadJson(texts);
    for (const std::string& language : {Localization::Language(), std::string("English")}) {
        // On a constant JSON object `[]` needs a key that exists, so `contains` has to come before
        // it.
        if (!json.is_object() || !json.contains(language) || !json[language].is_string()) continue;
        return StringExtension::ArabicFix(json[language].get<std::string>());
    }
    return Localization::Get(key, true);
}
