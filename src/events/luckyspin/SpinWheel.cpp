/*
 * Turns a disc of prizes to a slot that is known beforehand, with clacking sounds, a tipping
 * pointer and blinking lamps. A turn stores its target and a callback, moves the disc frame by
 * frame and ends in Stop, which sets the exact angle and runs the callback. The stored callback is
 * also the mark of a running turn: as long as it is there, IsSpinning is true.
 */
#include "events/luckyspin/SpinWheel.h"

#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/Easing.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "player/inventory/Items.h"
#include "ui/sound/SoundManager.h"

REGISTER(SpinWheel);

namespace {

constexpr float anglePerItem = 360.0f / LuckySpinData::slots;

}  // namespace

void SpinWheel::Describe(Class<SpinWheel>& c) {
    c.Field("disc", &SpinWheel::disc);
    c.Field("background", &SpinWheel::background);
    c.Field("pointer", &SpinWheel::pointer);
    c.Field("lamps", &SpinWheel::lamps);
    c.Field("pictures", &SpinWheel::pictures);
    c.Field("amounts", &SpinWheel::amounts);
}

void SpinWheel::Init(const std::vector<SpinPrizeData>& prizes) {
    // The amounts are indexed along with the pictures, so that list must be at least as long.
    for (std::size_t slot = 0; slot < std::min(prizes.size(), pictures.size()); ++slot) {
        const ChestPrizeData& prize = prizes[slot].prize;
        const bool isCoins = prize.item == VorlandexInventoryItem::coins;
        pictures[slot]->ShowWithin(isCoins ? "coins" : Items::GetSpriteName(prize.item), 118);
        amounts[slot]->SetText(Items::AmountOf(prize));
    }
}

void SpinWheel::OnEnable() {
    // Ends the routines of the last showing. A turn cut short is finished at once: the disc jumps
    // to its slot and the callback runs. Otherwise IsSpinning would stay true and the dialog
    // couldn't be closed.
    StopAll();
    Start(BlinkLamps());
    if (IsSpinning()) Stop();
}

void SpinWheel::SpinTheWheel(int slot, std::function<void()> then) {
    const int revolutions = 5 + Random::Below(2);  // as many seconds
    itemNumber = slot;
    // Must not be empty: the wheel would count as resting, and Stop would call an empty function.
    whenStopped = std::move(then);
    NotificationCenter::Post(NotificationType::LuckySpinWheelSpinning, revolutions);
    Start(Turn(revolutions));
}

Routine SpinWheel::Turn(int revolutions) {
    constexpr Ease curves[] = {Ease::easeInOutCubic, Ease::easeInOutSine, Ease::easeOutCubic};
    const auto curve = GetEasingFunction(curves[Random::Below(static_cast<int>(std::size(curves)))]);
    const auto seconds = static_cast<float>(revolutions);
    const float lastPart =
        SoundManager::Instance() ? SoundManager::Instance()->GetClipLength(SoundEvent::LuckySpinClacksLastPart) : 0;
    SoundManager::Loop(SoundEvent::LuckySpinClacksFirstPart);
    // The last clip is timed to end with the wheel. If it lasts 2 seconds and the turn 5, it
    // begins after 3, which is also when the loop falls silent.
    SoundManager::Play(SoundEvent::LuckySpinClacksLastPart, std::max(0.0f, seconds - lastPart));

    const float from = std::fmod(angle, 360.0f);
    // If a slot took 45 degrees, slot 3 with 5 revolutions would end at 135 + 1800 = 1935. The
    // start is brought below 360 so that earlier turns don't eat into the way.
    const float to = anglePerItem * static_cast<float>(itemNumber) + 360 * seconds;
    for (float passed = 0; passed < seconds; passed += Clock::UnscaledDelta()) {
        if (passed > seconds - lastPart) SoundManager::Stop(SoundEvent::LuckySpinClacksFirstPart);
        SetAngle(Lerp(from, to, curve(passed / seconds)));
        co_await NextFrame();
    }
    Stop();
}

void SpinWheel::Stop() {
    SoundManager::Stop(SoundEvent::LuckySpinClacksFirstPart);
    SetAngle(anglePerItem * static_cast<float>(itemNumber));
    // Emptied before it is called, so the callback already finds the wheel at rest and may start
    // another turn.
    std::exchange(whenStopped, nullptr)();
}

// At each line between two slots the pointer tips aside and springs back.
void SpinWheel::SetAngle(float degrees) {
    constexpr float furthestTip = 24, reachOfLine = 9;
    angle = degrees;
    disc->SetRotation(angle);
    background->SetRotation(angle);
    // With slots of 45 degrees a line passes at 22.5, where this gives 0 and the full tip of 24.
    // Three degrees on the tip is 16, and from 9 on it is 0. At the middle of a slot it gives
    // 22.5, so the pointer rests upright.
    const float pastLine = std::fmod(angle + anglePerItem / 2, anglePerItem);
    pointer->SetRotation(pastLine < reachOfLine ? furthestTip * (1 - pastLine / reachOfLine) : 0);
}

Routine SpinWheel::BlinkLamps() {
    for (bool isOdd = false;; isOdd = !isOdd) {
        lamps->SetRotation(isOdd ? anglePerItem / 2 : 0);
        co_await RealSeconds(IsSpinning() ? 0.15 : 0.5);
    }
}
