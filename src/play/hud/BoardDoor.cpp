/*
 * Slides its object between the shut height and a place off the screen, with sounds, shakes and
 * dust along the way. Launching a level opens it and winning or losing closes it, each as a
 * routine handed to Slide, so that one movement at a time owns the position. BoardDoorOpened and
 * BoardDoorClosed are posted when the movement has ended, not when it is asked for.
 */
#include "play/hud/BoardDoor.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/object/Object.h"
#include "engine/time/Clock.h"
#include "ui/sound/SoundManager.h"

REGISTER(BoardDoor);

namespace {

void Shake(float amount) { NotificationCenter::Post(NotificationType::CameraShake, amount); }

}  // namespace

void BoardDoor::Describe(Class<BoardDoor>& c) {
    c.Field("shakeWhenOpening", &BoardDoor::shakeWhenOpening);
    c.Field("shakeWhenFinishedOpening", &BoardDoor::shakeWhenFinishedOpening);
    c.Field("shakeWhenClosing", &BoardDoor::shakeWhenClosing);
    c.Field("shakeWhenFinishedClosing", &BoardDoor::shakeWhenFinishedClosing);
    c.Field("delayBeforeOpening", &BoardDoor::delayBeforeOpening);
    c.Field("delayBeforeClosing", &BoardDoor::delayBeforeClosing);
    c.Field("openingTime", &BoardDoor::openingTime);
    c.Field("closingTime", &BoardDoor::closingTime);
    c.Field("baseDust", &BoardDoor::baseDust);
    c.Field("topLeftDust", &BoardDoor::topLeftDust);
    c.Field("topRightDust", &BoardDoor::topRightDust);
}

void BoardDoor::OnCreate() {
    // The height at creation counts as shut. OnEnable, Opening and Closing return to it, so it is
    // read before anything moves the door.
    shutHeight = Host().Position().y;
    NotificationCenter::AddListener({this, &BoardDoor::OnLaunchLevel}, NotificationType::LaunchLevel);
    NotificationCenter::AddListener({this, &BoardDoor::OnGameEnded}, NotificationType::GameWon);
    NotificationCenter::AddListener({this, &BoardDoor::OnGameEnded}, NotificationType::GameLost);
}

// One comes nearer as the clouds part, and the scenery does the same.
void BoardDoor::OnEnable() {
    Host().SetPosition({Host().Position().x, shutHeight});
    Host().SetScale(1.08f);
    MyTween::ScaleTo(*this, {1, 1}, 0.5f);
    for (const auto& dust : {baseDust, topLeftDust, topRightDust}) {
        if (!dust) continue;
        dust->Stop();
        dust->Clear();  // of a level that was left
    }
}

void BoardDoor::OnLaunchLevel() { Slide(Opening(delayBeforeOpening)); }

void BoardDoor::OnGameEnded() {
    // This comes at once, while the door itself waits for delayBeforeClosing and then slides.
    ShakeCorners(shakeWhenClosing);
    Slide(Closing(delayBeforeClosing, true));
}

void BoardDoor::ShakeCorners(float amount) {
    Shake(amount);
    RaiseDust(topLeftDust, 0.3f);
    RaiseDust(topRightDust, 0.3f);
}

void BoardDoor::RaiseDust(Handle<ParticleSystem> dust, float seconds) {
    if (dust) Start(Dust(dust, seconds));
}

Routine BoardDoor::Dust(Handle<ParticleSystem> dust, float seconds) {
    dust->Play();
    co_await Seconds(seconds);
    // Tested again because the particles may have gone during the wait.
    if (dust) dust->Stop();
}

void BoardDoor::Slide(Routine sequence) {
    // Two routines left running would both set the position in each frame. An opening that is
    // stopped here never posts BoardDoorOpened.
    Stop(slide);
    slide = Start(std::move(sequence));
}

Routine BoardDoor::Opening(float delay) {
    Host().SetPosition({Host().Position().x, shutHeight});
    co_await Seconds(delay);
    SoundManager::Play(SoundEvent::DoorOpening);
    Shake(shakeWhenOpening);
    RaiseDust(baseDust, 0.5f);
    co_await MoveTo(OFF_SCREEN_Y_POS, openingTime);
    NotificationCenter::Post(NotificationType::BoardDoorOpened);
    ShakeCorners(shakeWhenFinishedOpening);
}

Routine BoardDoor::Closing(float delay, bool endsLevel) {
    co_await Seconds(delay);
    SoundManager::Play(SoundEvent::GameOver_CloseDoor);
    co_await MoveTo(shutHeight, closingTime);
    // Close() passes false, so a door shut by hand does not tell the listeners that a level has
    // ended.
    if (endsLevel) NotificationCenter::Post(NotificationType::BoardDoorClosed);
    Shake(shakeWhenFinishedClosing);
    RaiseDust(baseDust, 0.2f);
}

Routine BoardDoor::MoveTo(float height, float seconds) {
    const Vec2 from = Host().Position();
    for (float passed = 0; passed < seconds;) {
        co_await NextFrame();
        passed += Clock::Delta();
        // The cap lets the last frame land exactly on the height. After 1 of 2 seconds the share
        // is 0.5, and easeInCubic has covered an eighth of the way.
        const float share = std::min(passed / seconds, 1.0f);
        Host().SetPosition({from.x, Eased(Ease::easeInCubic, from.y, height, share)});
    }
}
