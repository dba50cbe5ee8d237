/*
 * Fills one card of the streak dialog with its flames, presents and tag. The look decides the
 * pictures and sizes, the number of presents decides the width, and Init returns that width so
 * that the dialog can set the cards side by side.
 */
#include "events/streak/WinStreakRewardGroup.h"

#include <algorithm>

#include "player/inventory/Items.h"

REGISTER(WinStreakRewardGroup);

namespace {

// Shows as many as there are, around the middle.
template <class Part>
void Spread(const std::vector<Handle<Part>>& parts, int count, float distance) {
    // Goes through all the parts, so that a card filled before hides what it no longer needs.
    // Three parts at a distance of 66 stand at -66, 0 and 66, and two at -33 and 33.
    for (int i = 0; i < std::ssize(parts); ++i) {
        Object& part = parts[static_cast<std::size_t>(i)]->Host();
        part.SetActive(i < count);
        part.SetPosition({(static_cast<float>(i) - static_cast<float>(count - 1) / 2) * distance, part.Position().y});
    }
}

}  // namespace

void WinStreakRewardGroup::Describe(Class<WinStreakRewardGroup>& c) {
    c.Field("card", &WinStreakRewardGroup::card);
    c.Field("flames", &WinStreakRewardGroup::flames);
    c.Field("rewards", &WinStreakRewardGroup::Rewards);
    c.Field("text", &WinStreakRewardGroup::Text);
    c.Field("nowTag", &WinStreakRewardGroup::nowTag);
    c.Field("nextTag", &WinStreakRewardGroup::nextTag);
}

float WinStreakRewardGroup::Init(int tier, Look look, std::span<const WinStreakPowerUp> items) {
    const bool isBig = look == Look::Now || look == Look::Next;
    const float sizeOfReward = isBig ? 132.0f : 100.0f;
    // Presents beyond the sprites on the card are left out. Text is indexed in step with Rewards
    // and must be at least as long.
    const int count = static_cast<int>(std::min(items.size(), Rewards.size()));
    // Three presents on a big card need 3 * 132 + 40 = 436. A single one needs 172, so the least
    // width of 250 holds.
    const float width = std::max(isBig ? 250.0f : 190.0f, static_cast<float>(count) * sizeOfReward + 40);

    card->image = look == Look::Now ? "streakCardNow" : look == Look::Next ? "streakCardNext" : "streakCardPast";
    const float glow = look == Look::Next ? 36.0f : 0.0f;  // around the card
    // The picture is wider than the card by 16, and by 52 with the glow. The returned width leaves
    // this out, so the glow doesn't push the neighbours away.
    card->size = {width + 16 + glow, 330 + glow};
    nowTag->SetActive(look == Look::Now);
    nextTag->SetActive(look == Look::Next);

    Spread(flames, tier, 66);
    for (const Handle<Sprite>& flame : flames) flame->image = look == Look::Now ? "hud_tilesFire" : "streakPip";
    Spread(Rewards, count, sizeOfReward);
    for (int i = 0; i < count; ++i) {
        const auto& [item, amount] = items[static_cast<std::size_t>(i)];
        Rewards[static_cast<std::size_t>(i)]->ShowWithin(Items::GetSpriteName(item), sizeOfReward);
        // A single item goes without a number. The empty text also wipes what an earlier filling
        // wrote.
        Text[static_cast<std::size_t>(i)]->SetText(amount > 1 ? Items::AmountOf({item, amount}) : "");
    }
    return width;
}
