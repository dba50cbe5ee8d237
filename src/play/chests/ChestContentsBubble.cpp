/*
 * Shows and hides a bubble with the prizes of a chest and fits its size to their number.
 * SetChestData chooses width, scale and lean and fills the places; a click opens the bubble and
 * only then shifts it to stay within the frame. Bubble and pointer are moved together through
 * LeanTo, in opposite directions.
 */
#include "play/chests/ChestContentsBubble.h"

#include <algorithm>

#include "engine/draw/UiFrame.h"
#include "engine/object/World.h"
#include "ui/text/Localization.h"

REGISTER(ChestContentsBubble);

namespace {

struct Size {
    float width;
    float contentScale;
};
constexpr Size sizes[] = {{152, 1}, {279, 1}, {415, 1}, {560, 0.87f}, {691, 0.73f}};  // for 1 to 5 prizes

}  // namespace

void ChestContentsBubble::Describe(Class<ChestContentsBubble>& c) {
    c.Field("infoBubble", &ChestContentsBubble::infoBubble);
    c.Field("bubbleScaler", &ChestContentsBubble::bubbleScaler);
    c.Field("pointer", &ChestContentsBubble::pointer);
    c.Field("chestPrizes", &ChestContentsBubble::chestPrizes);
    c.Field("alignment", &ChestContentsBubble::alignment);
    c.Handler("OnClick", &ChestContentsBubble::OnClick);
}

// Serves as closing too: OnClick calls it on each bubble it finds.
void ChestContentsBubble::OnEnable() { infoBubble->Host().SetActive(false); }

void ChestContentsBubble::OnClick() {
    // Read before the loop, which closes this bubble as well; afterwards a second click would open
    // it again instead of closing it.
    const bool opens = !infoBubble->Host().IsActiveSelf();
    for (const Object* root : World::Roots()) {
        for (ChestContentsBubble* other : root->GetAllInChildren<ChestContentsBubble>()) other->OnEnable();
    }
    infoBubble->Host().SetActive(opens);
    if (opens) KeepOnScreen();
}

// The pointer stays at the chest.
void ChestContentsBubble::LeanTo(float x) {
    infoBubble->Host().SetPosition({x, infoBubble->Host().Position().y});
    pointer->SetPosition({-x, pointer->Position().y});
}

void ChestContentsBubble::KeepOnScreen() {
    const auto* frame = Host().GetInParents<UiFrame>();
    if (!frame) return;
    constexpr float margin = 16;
    const auto onScreen = [&](float x) { return frame->Host().ToLocal(Host().ToWorld({x, 0})).x; };
    // How much of the frame one unit of this object covers, so that the limits can be worked out
    // in the object's own units.
    const float unit = onScreen(1) - onScreen(0);
    // How far the bubble's middle may be from the frame's: a frame 1080 wide, a unit of 1 and a
    // bubble of 560 leave 540 - 16 - 280 = 244.
    const float room = (frame->Size().x / 2 - margin) / unit - infoBubble->size.x / 2;
    const float chest = onScreen(0) / unit;
    const float x = infoBubble->Host().Position().x;
    // Clamped as a position in the frame, then turned back into one relative to the chest: a chest
    // at 300 with that room gives 244 - 300 = -56. Where the bubble is too wide, the room counts
    // as 0 and it is centered.
    LeanTo(std::clamp(chest + x, -std::max(0.0f, room), std::max(0.0f, room)) - chest);
}

void ChestContentsBubble::SetChestData(const ChestMultiplePrizeData& chest) {
    // The smallest of the three keeps every index below valid, so prizes beyond the places or
    // sizes aren't shown.
    const std::size_t count = std::min({chest.prizes.size(), chestPrizes.size(), std::size(sizes)});
    if (count == 0) return;
    const Size size = sizes[count - 1];
    const float lean = alignment == ChestContentsAlignment::Center  ? 0.0f
                       : alignment == ChestContentsAlignment::Right ? 1.0f
                                                                    : -1.0f;
    // Shifts by half of the extra width, so one edge stays where a bubble for a single prize has
    // it: three prizes give (415 - 152) / 2 = 131.5.
    const float x = lean * (size.width - sizes[0].width) / 2;
    infoBubble->size.x = size.width;
    LeanTo(x);
    bubbleScaler->SetScale(size.contentScale);

    // The extra 0.4 leaves a margin at the ends, and dividing by the scale makes up for the
    // shrunken contents. Three prizes stand 415 / 3.4, about 122, apart.
    const float distance = size.width / (static_cast<float>(count) + 0.4f) / size.contentScale;
    for (std::size_t i = 0; i < chestPrizes.size(); ++i) {
        Object& place = chestPrizes[i]->Host();
        place.SetActive(i < count);
        if (i >= count) continue;
        // Spread evenly around the middle: -122, 0 and 122 for three.
        place.SetPosition({distance * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0});
        // When reading from the right, the first prize goes to the rightmost place in use.
        chestPrizes[i]->SetPrize(chest.prizes[Localization::ReadsFromTheRight() ? count - 1 - i : i]);
    }
}
