/*
 * Flies a balloon that can be tapped from below the screen to above it, where it destroys itself.
 * Rise comes first: it sets path, speed and the callback for a tap. A tap halts the balloon;
 * FlyOff then sends it on faster, while Pop bursts it and shows the reward. The flags `moving` and
 * `isCanceled` steer both the flight and whether a tap counts.
 */
#include "play/videos/InGameAdBalloon.h"

#include <utility>

#include "core/tween/MyTween.h"
#include "engine/base/Random.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/World.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "player/inventory/Items.h"
#include "ui/sound/SoundManager.h"

REGISTER(InGameAdBalloon);

namespace {

constexpr float height = 400;
constexpr float secondsToCross = 20;

}  // namespace

void InGameAdBalloon::Describe(Class<InGameAdBalloon>& c) {
    c.Field("balloon", &InGameAdBalloon::balloon);
    c.Field("powerupIcon", &InGameAdBalloon::powerupIcon);
    c.Field("powerupRewardImage", &InGameAdBalloon::powerupRewardImage);
    c.Field("shreds", &InGameAdBalloon::shreds);
    c.Handler("OnClickBalloon", &InGameAdBalloon::OnClickBalloon);
}

void InGameAdBalloon::Rise(VorlandexInventoryItem powerUp, std::function<void()> newTapped) {
    tapped = std::move(newTapped);
    powerupIcon->image = powerupRewardImage->image = Items::GetSpriteName(powerUp);
    const UiFrame* frame = World::FindFirst<UiFrame>();
    const Vec2 screen = frame ? frame->Size() : Vec2{1080, 1920};
    // Heights count from the middle. For 1920 that is (1920 + 400) / 2 = 1160, so it crosses 2320
    // units in 20 seconds, 116 a second.
    highest = (screen.y + height) / 2;
    Host().SetPosition({screen.x * Random::Between(-0.35f, 0.35f), -highest});
    speedY = 2 * highest / secondsToCross;
    moving = true;
}

void InGameAdBalloon::OnUpdate() {
    if (!moving) return;
    // Once canceled it makes 812 units a second instead of 116.
    const Vec2 place = Host().Position() + Vec2{0, speedY * (isCanceled ? 7 : 1) * Clock::Delta()};
    Host().SetPosition(place);
    if (place.y > highest) Host().Destroy();
}

void InGameAdBalloon::OnClickBalloon() {
    // Cancellation is tested first, so a tap on a leaving balloon doesn't clear `moving` and leave
    // it hanging. Otherwise the first tap clears it, and a second finds nothing to do.
    if (isCanceled || !std::exchange(moving, false)) return;
    tapped();
}

void InGameAdBalloon::FlyOff() { Start(FlyOffSoon()); }

Routine InGameAdBalloon::FlyOffSoon() {
    co_await Seconds(0.2);
    // The tap had stopped the balloon, so it has to be set moving again.
    moving = isCanceled = true;
}

void InGameAdBalloon::Pop() { Start(PopAndGo()); }

Routine InGameAdBalloon::PopAndGo() {
    // Otherwise OnUpdate could carry it past the top and destroy it before the reward has been
    // seen.
    moving = false;
    SoundManager::Play(SoundEvent::PowerUpReplenished);
    balloon->SetActive(false);
    shreds->Emit(26);
    Object& reward = powerupRewardImage->Host();
    reward.SetActive(true);
    reward.SetScale(0.6f);
    MyTween::ValueTo(*this, 0.6f, 1.5f, 0.4f, [&reward](float size) { reward.SetScale(size); },
                     {.ease = Ease::easeOutBack});
    // The reward grows for 0.4 seconds, stands for 0.4 and fades for 0.4 before all of it goes.
    co_await Seconds(0.8);
    MyTween::ValueTo(*this, 1, 0, 0.4f, [this](float alpha) { powerupRewardImage->color.a = alpha; });
    co_await Seconds(0.4);
    Host().Destroy();
}
