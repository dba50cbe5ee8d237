/*
 * Spins a reel of a few pictures over a ring of slots and lets it rest on the drawn prize. Spin
 * fills the slots, then lowers a running place from the last slot to 0, first evenly and then
 * eased; each frame ShowPlace turns that place into position, lean and contents of the pictures.
 * The loop sound starts in Spin and is stopped at its end, or in OnDisable when the reel goes away
 * earlier.
 */
#include "play/chests/ChestPrizesScrollAnimation.h"

#include <cmath>

#include "core/App.h"
#include "core/tween/Easing.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "player/inventory/GameplaySettings.h"
#include "ui/sound/SoundManager.h"

REGISTER(ChestPrizesScrollAnimation);

void ChestPrizesScrollAnimation::Describe(Class<ChestPrizesScrollAnimation>& c) {
    c.Field("prizes", &ChestPrizesScrollAnimation::prizes);
    c.Field("autoScrollVelocity", &ChestPrizesScrollAnimation::autoScrollVelocity);
    c.Field("maxYDisplacement", &ChestPrizesScrollAnimation::maxYDisplacement);
    c.Field("maxChestPrizeAngle", &ChestPrizesScrollAnimation::maxChestPrizeAngle);
    c.Field("distance", &ChestPrizesScrollAnimation::distance);
}

// What was drawn lies in the first slot, anything from the same loot in the others.
Routine ChestPrizesScrollAnimation::Spin(ChestType type, ChestPrizeData drawn) {
    const std::vector<ChestLoot> loot = GameplaySettings::Instance()->GetChestLoot(type);
    for (ChestPrizeData& slot : slots) {
        slot =
            loot.empty() ? drawn : loot[static_cast<std::size_t>(Random::Below(static_cast<int>(loot.size())))].prize;
    }
    slots[0] = drawn;
    // No picture begins on slot -1, so the first ShowPlace fills them all.
    shownSlots.assign(prizes.size(), -1);
    SoundManager::Play(SoundEvent::ChestPrizesRotatingStart);
    SoundManager::Loop(SoundEvent::ChestPrizesRotatingLoop);

    constexpr float slowSlots = 3;
    constexpr float slowSeconds = 1.2f;
    // At 4400 units a second and 260 a slot, the 16 slots from 19 to 3 take just under a second.
    for (float place = slotCount - 1; place > slowSlots;
         place -= autoScrollVelocity / distance * Clock::UnscaledDelta()) {
        ShowPlace(place);
        co_await NextFrame();
    }
    for (float passed = 0; passed < slowSeconds; passed += Clock::UnscaledDelta()) {
        ShowPlace(Eased(Ease::easeOutBack, slowSlots, 0.0f, passed / slowSeconds));
        co_await NextFrame();
    }
    ShowPlace(0);
    SoundManager::Stop(SoundEvent::ChestPrizesRotatingLoop, 0.05f);
    SoundManager::Play(SoundEvent::ChestPrizesRotatingEnd);
}

// `place` is the slot in the middle. They move to the right.
void ChestPrizesScrollAnimation::ShowPlace(float place) {
    const int middle = static_cast<int>(std::floor(place));
    for (std::size_t i = 0; i < prizes.size(); ++i) {
        const int slot = middle - 1 + static_cast<int>(i);
        if (std::exchange(shownSlots[i], slot) != slot) {
            // Slots outside 0 to 19 wrap round: at rest the left neighbour is slot -1, which shows
            // slot 19. The overshoot of easeOutBack reaches further down still.
            prizes[i]->SetPrize(slots[static_cast<std::size_t>((slot + slotCount) % slotCount)]);
        }
        const float x = (static_cast<float>(slot) - place) * distance;
        const float share = std::min(1.0f, std::abs(x) / (2 * distance));
        Object& picture = prizes[i]->Host();
        // The cube keeps the middle nearly level: one place away share is 0.5 and the prize sinks
        // 25 of 200, two places away all 200.
        picture.SetPosition({x, -maxYDisplacement * share * share * share});
        picture.SetRotation(x > 0 ? -maxChestPrizeAngle * share : maxChestPrizeAngle * share);
    }
}

void ChestPrizesScrollAnimation::OnDisable() {
    if (!App::isQuitting) SoundManager::Stop(SoundEvent::ChestPrizesRotatingLoop, 0.05f);
}
