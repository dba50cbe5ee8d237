/*
 * Plays one visit of a lift as a single routine: it is lowered from 800 units above its place,
 * opens its door, is hauled back up and despawns. Position and parent must be set before Animate,
 * because Visit takes the place it finds as the goal of the descent.
 */
#include "play/crowd/BringToBottomAnimationProp.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "ui/sound/SoundManager.h"

REGISTER(BringToBottomAnimationProp);

namespace {

constexpr float heightOffScreen = 800;
constexpr float shutAngle = 90;

}  // namespace

void BringToBottomAnimationProp::Describe(Class<BringToBottomAnimationProp>& c) {
    PoolObject::Describe(c);
    c.Field("door", &BringToBottomAnimationProp::door);
    c.Field("seat", &BringToBottomAnimationProp::seat);
}

void BringToBottomAnimationProp::OnCreate() {
    NotificationCenter::AddListener({this, &BringToBottomAnimationProp::OnDespawnTiles},
                                    NotificationType::DespawnTiles);
}

// The last visit left the door at 0 degrees, so a reused lift has to be shut again.
void BringToBottomAnimationProp::OnEnable() { door->SetRotation(shutAngle); }

void BringToBottomAnimationProp::Animate(std::function<void()> onDoorOpen) { Start(Visit(std::move(onDoorOpen))); }

Routine BringToBottomAnimationProp::Visit(std::function<void()> onDoorOpen) {
    constexpr auto Local = CoordinateSystem::Local;
    const Vec2 place = Host().Position();
    const Vec2 above = place + Vec2{0, heightOffScreen};
    SoundManager::Play(SoundEvent::BTB_PullyDown);
    Host().SetPosition(above);
    MyTween::MoveTo(*this, place, 2, {.coordinateSystem = Local});
    co_await Seconds(2);

    SoundManager::Play(SoundEvent::BTB_OpenCage);
    // Called while the lift stands still, so that the creature is off the seat before the lift is
    // pulled up.
    onDoorOpen();
    MyTween::ValueTo(*this, shutAngle, 0, 0.5f, [this](float angle) { door->SetRotation(angle); },
                     {.ease = Ease::easeOutBack});
    SoundManager::Play(SoundEvent::BTB_PullyUp, 0.15f);
    // The tweens do not hold up the routine; each wait repeats the length of its tween, so change
    // both together.
    co_await Seconds(0.5);
    MyTween::MoveTo(*this, above, 0.5f, {.ease = Ease::easeInBack, .coordinateSystem = Local});
    co_await Seconds(0.5);
    Despawn();
}
