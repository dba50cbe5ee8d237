/*
 * Shows in a bubble what the week's chest may hold. Toggle flips the bubble, lets Choices reduce
 * the loot to one entry for each item, then fills and places a label and a picture for each line
 * and fits the height to their number.
 */
#include "events/challenges/WeeklyPrizes.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "player/inventory/Items.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(WeeklyPrizes);

namespace {

constexpr VorlandexInventoryItem coins = VorlandexInventoryItem::coins;

std::string TextOf(const ChestPrizeData& prize) {
    // Powerups are shown by name alone; coins are shown with their count.
    if (prize.item != coins) {
        return Format(Localization::Get("weeklyChallenge.prizesDialog.powerup"), {Items::GetLocalizedName(prize.item)});
    }
    return StringExtension::ArabicFix(
        Format(CountedText("weeklyChallenge.prizesDialog.coins", prize.count), {Text(prize.count)}));
}

}  // namespace

void WeeklyPrizes::Describe(Class<WeeklyPrizes>& c) {
    c.Field("bubble", &WeeklyPrizes::bubble);
    c.Field("title", &WeeklyPrizes::title);
    c.Field("powerupSprites", &WeeklyPrizes::powerupSprites);
    c.Field("prizes", &WeeklyPrizes::prizes);
}

// The bubble starts closed whenever the pad is enabled, even if it was open before.
void WeeklyPrizes::OnEnable() { bubble->Host().SetActive(false); }

std::vector<ChestPrizeData> WeeklyPrizes::Choices(std::span<const ChestLoot> loot) {
    std::vector<ChestPrizeData> choices;
    for (const ChestLoot& each : loot) {
        // The loot can hold an item several times with different counts. Joker 1, coins 5 and
        // coins 20 become joker 1 and coins 20.
        const auto known = std::ranges::find(choices, each.prize.item, &ChestPrizeData::item);
        if (known == choices.end()) {
            choices.push_back(each.prize);
        } else {
            known->count = std::max(known->count, each.prize.count);
        }
    }
    // Coins go to the top, and the other items keep the order of the loot.
    std::ranges::stable_partition(choices, [](const ChestPrizeData& each) { return each.item == coins; });
    return choices;
}

// The bubble stands on its foot and grows with its lines.
void WeeklyPrizes::Toggle(std::span<const ChestLoot> loot) {
    constexpr float lineHeight = 92, foot = 74, head = 118;
    constexpr float side = 76;  // of a picture
    bubble->Host().SetActive(!bubble->Host().IsActiveSelf());
    const std::vector<ChestPrizeData> choices = Choices(loot);
    const std::size_t count = std::min({choices.size(), prizes.size(), powerupSprites.size()});
    // Heights are measured from the foot, so the first line is the highest: three lines stand at
    // 258, 166 and 74.
    const auto height = [&](std::size_t line) { return foot + lineHeight * static_cast<float>(count - line - 1); };
    // Mirrors the lines: pictures are at -216 and texts at 50 when reading from the left, and at
    // 216 and -50 from the right.
    const float across = Localization::ReadsFromTheRight() ? 1 : -1;
    for (std::size_t i = 0; i < prizes.size(); ++i) {
        prizes[i]->Host().SetActive(i < count);
        powerupSprites[i]->Host().SetActive(i < count);
        if (i >= count) continue;
        prizes[i]->SetText(TextOf(choices[i]));
        prizes[i]->Host().SetPosition({-50 * across, height(i)});
        powerupSprites[i]->Host().SetPosition({216 * across, height(i)});
        powerupSprites[i]->ShowWithin(Items::GetSpriteName(choices[i].item), side);
    }
    // Three lines give 118 + 74 + 276 - 40 = 428, and the title stands at 358.
    bubble->size.y = head + foot + lineHeight * static_cast<float>(count) - 40;
    title->SetPosition({0, bubble->size.y - 70});
}
