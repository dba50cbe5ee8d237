/*
 * Splits a link into its query parameters once, in the constructor; the getters then read that
 * map, while Has and Target search the raw text. Items and Loot share the walk in ForEachItem and
 * hand back nullopt when an entry has too few parts.
 */
#include "services/links/DeepLink.h"

#include "core/settings/RemoteValues.h"
#include "core/utils/WebUtils.h"
#include "engine/base/Text.h"
#include "engine/net/Url.h"
#include "player/inventory/Items.h"

namespace {

using Item = VorlandexInventoryItem;
using RemoteValues::Parse;
using RemoteValues::Split;

// This one may be written in any case.
std::optional<Item> ItemOf(const std::string& name) {
    return ToLower(name) == "unlimitedlives" ? Item::unlimitedLives : FromName<Item>(name);
}

// "item1", "item2" and so on, each in its parts, up to the first that doesn't begin with a number.
template <class Take>
bool ForEachItem(const DeepLink& link, std::size_t parts, const Take& take) {
    // Numbers must run on from 1 without a gap: with item1 and item3 only item1 is read.
    for (int i = 1; link.parameters.contains(Text("item", i)); ++i) {
        const std::vector<std::string> item = Split(link.Value(Text("item", i)), '_');
        const std::optional<int> count = Parse<int>(item.front());
        if (!count) return true;
        if (item.size() < parts) return false;
        // A false from take ends the walk, but what was gathered before still counts.
        if (!take(*count, item)) return true;
    }
    return true;
}

}  // namespace

DeepLink::DeepLink(std::string_view url) : text(url), parameters(WebUtils::ParseParametersFromQueryString(url)) {}

std::string DeepLink::Value(const std::string& name) const {
    const auto found = parameters.find(name);
    return found == parameters.end() ? "" : found->second;
}

std::optional<int> DeepLink::Number(const std::string& name) const { return Parse<int>(Value(name)); }

bool DeepLink::HasExpired(Moment now) const {
    const std::vector<std::string> parts = Split(Value("expiry"), '.');
    // Anything but three numbers means no expiry at all, so "2026.12" keeps the link open.
    if (parts.size() != 3) return false;
    const auto year = Parse<int>(parts[0]), month = Parse<int>(parts[1]), day = Parse<int>(parts[2]);
    if (!year || !month || !day) return false;
    // Checked before the casts below, as a negative month would wrap around in unsigned.
    if (*year < 1 || *year > 9999 || *month < 1 || *month > 12 || *day < 1 || *day > 31) return true;
    const std::chrono::year_month_day date(std::chrono::year(*year), std::chrono::month(static_cast<unsigned>(*month)),
                                           std::chrono::day(static_cast<unsigned>(*day)));
    // 2026.2.30 gets through the ranges above; ok() is what catches it.
    return !date.ok() || Moment(std::chrono::sys_days(date)) < now;
}

std::optional<std::vector<ChestPrizeData>> DeepLink::Items() const {
    std::vector<ChestPrizeData> items;
    const bool isSound = ForEachItem(*this, 2, [&](int count, const std::vector<std::string>& parts) {
        const std::optional<Item> item = ItemOf(parts[1]);
        // Unknown names and counts below 1 are skipped, and the walk goes on to the next item.
        if (item && count > 0) items.push_back({*item, count});
        return true;
    });
    return isSound ? std::optional(items) : std::nullopt;
}

std::optional<std::vector<ChestLoot>> DeepLink::Loot() const {
    std::vector<ChestLoot> loot;
    const bool isSound = ForEachItem(*this, 3, [&](int count, const std::vector<std::string>& parts) {
        const std::optional<int> weight = Parse<int>(parts[2]);
        const std::optional<Item> item = ItemOf(parts[1]);
        if (!weight || !item) return false;
        if (Items::GiftOf(count) > 0 && *weight > 0) loot.push_back({{*item, count}, *weight});
        return true;
    });
    return isSound ? std::optional(loot) : std::nullopt;
}

// Cuts after the last plain '=', so target_url has to come last and its own '=' be written as %3D:
// "target_url=level%3D12" becomes "level=12". Without any '=', npos + 1 is 0 and the whole text is
// taken.
DeepLink DeepLink::Target() const { return DeepLink(UnescapeUrl(std::string_view(text).substr(text.rfind('=') + 1))); }
