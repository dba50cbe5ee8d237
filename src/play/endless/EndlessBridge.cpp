/*
 * Turns lives and won rounds into the place of the bridge and the look of the hearts. OnUpdate
 * asks EndlessModeManager for both numbers each frame and starts a slide only when they differ
 * from shownLives and shownRounds; the hearts are coloured anew every frame. Only the swelling of
 * a gained heart comes by notification. OnEnable sets the bridge down without a slide and already
 * needs the manager's instance.
 */
#include "play/endless/EndlessBridge.h"

#include <cmath>
#include <numbers>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/time/Clock.h"
#include "play/endless/EndlessModeManager.h"
#include "ui/sound/SoundManager.h"

REGISTER(EndlessBridge);

namespace {

Handle<EndlessBridge> current;

}  // namespace

EndlessBridge* EndlessBridge::Current() { return current.Get(); }

void EndlessBridge::Describe(Class<EndlessBridge>& c) {
    c.Field("bridge", &EndlessBridge::bridge);
    c.Field("bridgePositionMarkers", &EndlessBridge::bridgePositionMarkers);
    c.Field("livesSprites", &EndlessBridge::livesSprites);
}

void EndlessBridge::OnCreate() {
    current = this;
    NotificationCenter::AddListener({this, &EndlessBridge::OnLifeGained}, NotificationType::EndlessLifeGained);
}

// It stands where it belongs when a game begins.
void EndlessBridge::OnEnable() {
    const EndlessModeManager& mode = *EndlessModeManager::Instance();
    shownLives = mode.LivesLeft();
    shownRounds = mode.ConsecutiveWonRounds();
    bridge->SetPosition(PlaceFor(shownLives, shownRounds));
}

Vec2 EndlessBridge::PlaceOfLife(int life) const {
    return livesSprites[static_cast<std::size_t>(life - 1)]->Host().Parent()->WorldPosition();
}

// Won rounds cover the way to the next marker: 2 lives and 5 of 10 rounds stand half way between
// markers 2 and 3. The tenth win gives 3 lives and 0 rounds, which is marker 3 itself, so the
// bridge doesn't jump.
Vec2 EndlessBridge::PlaceFor(int lives, int wonRounds) const {
    const auto marker = static_cast<std::size_t>(lives);
    const Vec2 place = bridgePositionMarkers[marker]->Position();
    // With all lives there is no next marker, so this must return before marker + 1 is read.
    if (lives == EndlessModeManager::MaxLives) return place;
    const float share = static_cast<float>(wonRounds) / EndlessModeManager::roundsForALife;
    return Lerp(place, bridgePositionMarkers[marker + 1]->Position(), share);
}

void EndlessBridge::OnUpdate() {
    const EndlessModeManager& mode = *EndlessModeManager::Instance();
    const int lives = mode.LivesLeft();
    const int wonRounds = mode.ConsecutiveWonRounds();
    if (lives != shownLives || wonRounds != shownRounds) MoveTo(lives, wonRounds);
    ShowHearts(lives, wonRounds);
}

void EndlessBridge::MoveTo(int lives, int wonRounds) {
    // Has to be read before shownLives is overwritten. Coming back from no life at all is the
    // long, even slide of three seconds.
    const bool isNew = shownLives == 0;
    shownLives = lives;
    shownRounds = wonRounds;
    const Vec2 place = PlaceFor(lives, wonRounds);
    // With all lives a won round doesn't shift the place, so there is neither slide nor sound.
    if (place == bridge->Position()) return;
    MyTween::StopAnimation(*this, slide);
    Object& moved = *bridge;
    slide = MyTween::ValueTo(*this, moved.Position().x, place.x, isNew ? 3 : 1,
                             [&moved](float x) {
                                 moved.SetPosition({x, moved.Position().y});
                             },
                             {.ease = isNew ? Ease::linear : Ease::easeOutCubic});
    SoundManager::Play(SoundEvent::BridgeMoving);
}

// The next one blinks when it is near, faster with each round.
void EndlessBridge::ShowHearts(int lives, int wonRounds) {
    constexpr int nearRounds = 7;
    constexpr float dimmed = 0.5f;
    // The factor is 0 below seven rounds, then 1, 2 and 3, so a blink takes 2 seconds at seven
    // rounds and two thirds of one at nine. Adding up the age keeps the brightness from jumping
    // when the pace changes.
    age += Clock::Delta() * static_cast<float>(std::max(wonRounds - nearRounds + 1, 0));
    for (int life = 0; life < static_cast<int>(livesSprites.size()); ++life) {
        // Hearts are counted from 0 here, so the index equal to lives is the first one missing.
        const bool blinks = life == lives && wonRounds >= nearRounds;
        const float blink = 0.5f + 0.5f * std::cos(age * std::numbers::pi_v<float>);
        livesSprites[static_cast<std::size_t>(life)]->color.a = life < lives ? 1 : blinks ? blink : dimmed;
    }
}

void EndlessBridge::OnLifeGained(const Notification& note) {
    if (!IsRunning()) return;
    Sprite& heart = *livesSprites[static_cast<std::size_t>(note.Get<int>() - 1)];
    MyTween::ScaleTo(heart, {2, 2}, 0.5f, {.loop = Loop::pingPong, .numOfLoops = 1});
}
