/*
 * Turns inventory items into what players see, such as picture names, localized texts and amounts,
 * and turns comma lists back into items, prizes and numbers. Text keys are built from the item's
 * name, so a renamed item needs renamed texts. The list parsers share RemoteValues::Split and skip
 * what they can't read, and the counts of prizes also pass through GiftOf.
 */
#include "player/inventory/Items.h"

#include <limits>

#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace Items {

namespace {

using Item = VorlandexInventoryItem;

// GetSpriteName uses the item's number as the index, so the included list must keep the order of
// the enum.
constexpr std::string_view pictures[] = {
#define ITEM(name, picture) picture,
#include "ports/VorlandexInventoryItems.inc"
#undef ITEM
};

// A part that Parse refuses leaves no gap, so positions may shift: "1,x,3" gives two numbers, 1
// and 3.
template <class Number>
std::vector<Number> ParseNumbers(std::string_view text) {
    std::vector<Number> numbers;
    for (const std::string& part : RemoteValues::Split(text)) {
        if (auto number = RemoteValues::Parse<Number>(part)) numbers.push_back(*number);
    }
    return numbers;
}

}  // namespace

std::string_view GetSpriteName(Item item) { return pictures[static_cast<size_t>(item)]; }

// Works by exclusion: a new item counts as a power-up unless it is named here.
bool IsPowerUp(Item item) { return item != Item::coins && item != Item::lives && item != Item::Sunchest; }

std::string NameKey(Item item) { return Text("needsToBuyPowerUpPack.title.", NameOf(item)); }
std::string DescriptionKey(Item item) { return Text("needsToBuyPowerUpPack.description.", NameOf(item)); }

std::string GetLocalizedName(Item item) { return Localization::Get(NameKey(item), true); }
std::string GetLocalizedDescription(Item item) { return Localization::Get(DescriptionKey(item), true); }

// A count of 3 becomes "X3"; for unlimitedLives the number comes first and the localized suffix
// for hours follows.
std::string GetSuffix(Item item, int count) {
    if (item != Item::unlimitedLives) return Text("X", count);
    return StringExtension::ArabicFix(Text(count, Localization::Get("unlimitedLives.hoursAmountSuffix")));
}

std::string Counted(const std::vector<ChestPrizeData>& items) {
    std::string all;
    for (const auto& [item, count] : items) {
        const std::string own = Text("itemAmount.", NameOf(item));
        // An item with a text of its own gets the form that CountedText picks for the count. The
        // others share one pattern, which takes the count first and the name second.
        std::string one = Localization::Exists(own) ? Format(CountedText(own, count), {Text(count)})
                                                    : Format(Localization::Get("itemAmount"),
                                                             {Text(count), Localization::Get(NameKey(item))});
        // Hours replace whatever was chosen above, because they read as name, number and suffix.
        if (item == Item::unlimitedLives) {
            one = Text(Localization::Get(NameKey(item)), ' ', count,
                       Localization::Get("unlimitedLives.hoursAmountSuffix"));
        }
        // The comma goes before every entry but the first, so an empty list gives an empty text.
        all += (all.empty() ? "" : Localization::Get("list.comma") + ' ') + one;
    }
    return all;
}

std::string AmountOf(const ChestPrizeData& prize, std::string_view sign) {
    return prize.item == Item::unlimitedLives ? GetSuffix(prize.item, prize.count) : Text(sign, prize.count);
}

bool ParseItem(std::string_view text, Item& item) {
    const auto known = FromName<Item>(text);
    // After a failure coins is only a placeholder, so callers must look at the result before they
    // use `item`.
    item = known.value_or(Item::coins);
    return known.has_value();
}

// 1 and 1000 pass unchanged, while -5, 0 and 1001 become 0. A count above the limit is dropped,
// not cut down to it.
int GiftOf(int count) {
    constexpr int most = 1000;
    return count > 0 && count <= most ? count : 0;
}

std::vector<Item> ParseItems(std::string_view text) {
    std::vector<Item> items;
    for (const std::string& part : RemoteValues::Split(text)) {
        if (auto known = FromName<Item>(part)) items.push_back(*known);
    }
    return items;
}

std::vector<ChestPrizeData> ParsePrizes(std::string_view text) {
    std::vector<ChestPrizeData> prizes;
    const std::vector<std::string> parts = RemoteValues::Split(text);
    // Names and counts come in pairs, and a last name without a count is ignored: "joker,2,coins"
    // gives one prize. A bad pair is skipped as a whole, so the pairs behind it stay aligned.
    for (std::size_t i = 0; i + 1 < parts.size(); i += 2) {
        const auto item = FromName<Item>(parts[i]);
        const auto count = RemoteValues::Parse<int>(parts[i + 1]);
        // A count that can't be read becomes 0 and so fails the same test as one that GiftOf turns
        // down.
        if (item && GiftOf(count.value_or(0)) > 0) prizes.push_back({*item, *count});
    }
    return prizes;
}

std::vector<int> ParseIntegers(std::string_view text) { return ParseNumbers<int>(text); }

std::vector<float> ParseFloats(std::string_view text) {
    const std::vector<double> numbers = ParseNumbers<double>(text);
    return {numbers.begin(), numbers.end()};
}

}  // namespace Items
