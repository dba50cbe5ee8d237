/*
 * Drives a creature through routines that change its clip, facing and position: idling, reacting
 * to matched words, turning and flying after a kick. They share `state`, which decides whether
 * idle clips and word reactions may start, and `currentAnimation`, which keeps PlayAnimation from
 * restarting a clip that already plays. Idle and FlyByKick first call StopSteps, which ends the
 * running routines together with their pending callbacks, and only then set the state and start a
 * routine of their own.
 */
#include "creatures/Character.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/Easing.h"
#include "creatures/CreatureFace.h"
#include "creatures/CreatureStage.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "player/words/WordMatcher.h"
#include "ui/sound/SoundManager.h"

REGISTER(Character);

namespace {

constexpr int MIN_TIME_FOR_NEXT_RANDOM_ANIMATION = 10;
constexpr int MAX_TIME_FOR_NEXT_RANDOM_ANIMATION = 15;  // exclusive
constexpr int numOfRandomTimes = 20;

// Counts characters of UTF-8 text by skipping continuation bytes, which have the form 10xxxxxx:
// "é" takes two bytes but counts once.
auto CountLetters(std::string_view word) {
    return std::ranges::count_if(word, [](char byte) { return (byte & 0xC0) != 0x80; });
}

// None where the word leaves a creature cold.
const char* ReactionTo(std::string_view word) {
    const WordMatcher* matcher = WordMatcher::Find();
    if (matcher && matcher->IsWordRude(word)) return "Nonono";
    const auto letters = CountLetters(word);
    if (letters >= 6) return "Worship";
    // One draw serves all the remaining lengths. A draw of 0.45 gives "Salto" for four letters but
    // nothing for three.
    const float chance = Random::Value();
    if (letters == 3) return chance < 0.3f ? "Happy" : nullptr;
    if (chance < 0.3f) return "JumpUp";
    return chance < 0.6f ? "Salto" : "Happy";
}

}  // namespace

void Character::Describe(Class<Character>& c) {
    c.Include<CharacterMaskSetter>();
    c.Field("walkingSpeed", &Character::walkingSpeed);
    c.Field("walkAnimSpeedFactor", &Character::walkAnimSpeedFactor);
    c.Field("unit", &Character::unit);
    c.Field("idlesWith", &Character::idleClip);
}

void Character::OnCreate() {
    animation = Model().Get<Animation>();
    animation->Use(ClipSet::Find(animation->clips));  // children wake after this
    homePosition = Host().Position();
    homeScale = Host().Scale();
    for (int i = 0; i < numOfRandomTimes; ++i) {
        const int range = MAX_TIME_FOR_NEXT_RANDOM_ANIMATION - MIN_TIME_FOR_NEXT_RANDOM_ANIMATION;
        randomAnimationTimes.push_back(static_cast<float>(MIN_TIME_FOR_NEXT_RANDOM_ANIMATION + Random::Below(range)));
    }
}

void Character::OnEnable() {
    Host().SetPosition(homePosition);
    NotificationCenter::AddListener({this, &Character::OnWordMatched}, NotificationType::WordMatchAnimationComplete);
    SetFacing(Random::Between(-15, 15));
    Idle(true);
    CharacterMaskSetter::OnEnable();
}

void Character::OnDisable() {
    NotificationCenter::RemoveListener({this, &Character::OnWordMatched}, NotificationType::WordMatchAnimationComplete);
    StopSteps();
}

void Character::StopSteps() {
    StopAll();
    if (state != CharacterState::flying) return;
    Host().SetPosition({Host().Position().x, homePosition.y});  // who is stopped in the air comes down at once
    Host().SetRotation(0);
}

void Character::PlayAnimation(std::string_view clip, Callback onComplete, bool randomStart, float blend, float speed) {
    Animation::State* next = animation ? animation->Find(clip) : nullptr;
    // An unknown clip changes nothing, and its callback is dropped without being called.
    if (!next) return;
    next->speed = speed;
    const float length = next->clip->length;
    if (clip == currentAnimation) {
        // The clip isn't restarted, so the callback waits only for the rest: 0.5 seconds when a
        // clip of 2 seconds stands at 1.5.
        if (onComplete) Start(CallAfter(length - next->time, std::move(onComplete)));
        return;
    }
    CharacterMaskSetter::Face().Relax();
    // A clip that doesn't loop would otherwise begin where its last run left it; a looping one may
    // go on from there.
    if (!next->clip->loops) next->time = 0;
    animation->CrossFade(clip, blend);
    currentAnimation = clip;
    if (randomStart) {
        next->time = Random::Value() * length;
        next->speed = Random::Between(0.9f, 1.1f);
    }
    if (onComplete) Start(CallAfter(length, std::move(onComplete)));
}

void Character::PlayAnimationIfIdle(std::string_view clip, Callback onComplete, bool randomStart, float blend) {
    if (IsIdle() && IsRunning()) PlayAnimation(clip, std::move(onComplete), randomStart, blend);
}

Routine Character::CallAfter(float seconds, Callback callback) {
    co_await Seconds(seconds);
    callback();
}

void Character::Idle(bool force) {
    // Must come before the state changes: StopSteps brings a creature down from the air only while
    // the state is still `flying`.
    StopSteps();
    state = CharacterState::idle;
    // With no current name, PlayAnimation can't take the next clip for one already playing and
    // cross-fades to it anew.
    if (force) currentAnimation.clear();
    targetXPos = Host().Position().x;
    Start(IdleRoutine());
}

void Character::IdleWith(std::string_view clip) {
    idleClip = clip;
    Idle(true);
}

Routine Character::IdleRoutine() {
    while (true) {
        const char* any = Random::Value() < 0.5f ? "Idle1" : "Idle2";
        // Only the two general clips start at a random point; a clip set by IdleWith doesn't. If
        // the draw hits the clip that already plays, it simply runs on.
        PlayAnimationIfIdle(idleClip.empty() ? any : idleClip, {}, idleClip.empty());
        co_await Seconds(randomAnimationTimes[static_cast<std::size_t>(Random::Below(numOfRandomTimes))]);
    }
}

void Character::OnWordMatched(const Notification& note) {
    if (!IsIdle() || CreatureStage::isOpponentsTurn()) return;
    if (const char* reaction = ReactionTo(note.Get<std::string_view>())) {
        PlayAnimationIfIdle(reaction, [this] { Idle(); });
    }
}

void Character::SetFacing(float degrees) {
    facing = degrees;
    CharacterMaskSetter::Face().Turn(degrees);
}

void Character::FaceAudience() {
    // Idle stops every routine, so the turn has to start after it.
    Idle();
    TurnTo(Random::Between(-15, 15), 0.25f);
}

void Character::TurnTo(float degrees, float seconds) {
    // Two turns at once would both write `facing` in the same frame.
    Stop(turning);
    turning = Start(Turn(degrees, seconds));
}

Routine Character::Turn(float degrees, float seconds) {
    const float from = facing;
    // With zero seconds the loop is skipped, so nothing is divided by zero and the final SetFacing
    // turns the creature at once.
    for (float time = 0; time < seconds; time += Clock::Delta()) {
        SetFacing(Eased(Ease::easeOutCubic, from, degrees, time / seconds));
        co_await NextFrame();
    }
    SetFacing(degrees);
}

void Character::FlyByKick(int direction, Callback onComplete) {
    SoundManager::Play(SoundEvent::Animation_Kick);
    SoundManager::Play(SoundEvent::PellimoKicked);
    // Runs before the state becomes `flying`, so that a creature on the ground keeps its height,
    // while one still in the air is set down before Fly reads its starting point.
    StopSteps();
    state = CharacterState::flying;
    Start(Fly(direction, std::move(onComplete)));
}

Routine Character::Fly(int direction, Callback onComplete) {
    constexpr float distance = 768;
    constexpr float height = 200;
    const Vec2 from = Host().Position();
    co_await Seconds(0.2);
    for (float time = 0; time < 1; time += Clock::Delta()) {
        // Each half of the second is stretched to 0..1, slowing towards the top and speeding up on
        // the way down. At 0.25 the rise is 200 * (1 - 0.5^3) = 175, and at 0.75 it is 175 again.
        const float rise = time < 0.5f ? Eased(Ease::easeOutCubic, 0.0f, height, time * 2)
                                       : Eased(Ease::easeInCubic, height, 0.0f, time * 2 - 1);
        Host().SetPosition(from + Vec2{static_cast<float>(direction) * distance * time, rise});
        Host().SetRotation(static_cast<float>(-direction) * 360 * time);
        co_await NextFrame();
    }
    // The last frame of the loop falls short of 1, so the landing place and the upright angle are
    // set exactly, before the callback can read them.
    Host().SetPosition(from + Vec2{static_cast<float>(direction) * distance, 0});
    Host().SetRotation(0);
    if (onComplete) onComplete();
}
