// A creature that lives: it plays clips, idles, rejoices over words and walks around its neighbours.
//
//     Object* creature = Template::Make("creatures/Creature", &shore);
//     creature->Get<Character>()->SetCard(30);  // the fifth of the second tribe
//     creature->SetActive(true);
//     creature->Get<Character>()->PlayAnimation("Happy");
//
// What it holds is an object below it with the component Held (creatures/Held.h); friends who stand beside each other
// are a CreatureRow (creatures/CreatureRow.h).
//
// It stands on its own place, is about 230 units high and moves in the units of its parent.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "creatures/CharacterMaskSetter.h"
#include "engine/animation/Animation.h"

class Notification;

enum class CharacterState { idle, walkingLeft, walkingRight, flying, shocking };

class Character : public CharacterMaskSetter {
  public:
    using Callback = std::function<void()>;

    static constexpr std::string_view WALK_ANIMATION = "WalkWithTimedFootsteps";
    static constexpr float DIST_TO_START_AVOIDING_OTHERS = 125;
    static constexpr float DELAY_FOR_FIRST_STEP = 0.15f;

    float walkingSpeed = 50;
    float walkAnimSpeedFactor = 0.02f;
    // What the distances of walking are counted in, for a creature under a scaled parent.
    float unit = 1;

    // --- Clips ------------------------------------------------------------------------------------------------------
    // The callback comes when the clip has run its length once; going idle or walking cancels it.
    void PlayAnimation(std::string_view clip, Callback onComplete = {}, bool randomStart = false, float blend = 0.3f,
                       float speed = 1);
    void PlayAnimationIfIdle(std::string_view clip, Callback onComplete = {}, bool randomStart = false,
                             float blend = 0.3f);
    void Dance() { PlayAnimation("Dance"); }
    // Once and at once: a touch is answered before the picture changes.
    void Hop() { PlayAnimation("Hop", {}, false, 0.05f); }
    // Idles with this clip from now on, instead of looking around: "HoldUp", "HoldOut", "HoldHigh". Empty: as ever.
    void IdleWith(std::string_view clip);

    // `force` begins the next clip anew even where it plays already.
    virtual void Idle(bool force = false);
    bool IsIdle() const { return state == CharacterState::idle; }
    CharacterState State() const { return state; }

    // --- Places, in units of the parent -----------------------------------------------------------------------------
    // Going nowhere calls nobody.
    void WalkXTo(float x, bool turnBack = false, Callback onComplete = {});
    void WalkXBy(float offset, bool turnBack = false, Callback onComplete = {});
    void FaceAudience();
    // Through the air and down again; it stays `flying` until told otherwise.
    void FlyByKick(int direction, Callback onComplete = {});
    float TargetXPos() const { return targetXPos; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<Character>& c);

    // Stops walks, waits and callbacks.
    void StopSteps();

  protected:
    virtual Routine IdleRoutine();
    bool IsPlaying(std::string_view clip) const { return currentAnimation == clip; }
    void SetState(CharacterState newState) { state = newState; }

  private:
    struct Avoidance {
        bool isNeeded = false;
        float angle = 0;
        float distance = 0;
    };
    struct Closest {
        const Character* character = nullptr;
        float distance;
    };
    struct Walk;

    void OnWordMatched(const Notification& note);
    Routine CallAfter(float seconds, Callback callback);

    Routine WalkRoutine(float target, bool turnBack, float turnTime, Callback onComplete);
    void Step(Walk& walk);
    void TurnOnTheWay(Walk& walk);
    void FindNeighbours(std::vector<Character*>& others) const;
    void StepBehind(std::span<Character* const> others);
    Closest GetClosestCharacter(std::span<Character* const> others) const;
    Avoidance IsAvoidingOthers(std::span<Character* const> others, int direction) const;

    void SetFacing(float degrees);
    void TurnTo(float degrees, float seconds);
    Routine Turn(float degrees, float seconds);
    Routine Fly(int direction, Callback onComplete);

    Animation* animation = nullptr;
    std::string currentAnimation;
    std::string idleClip;  // none: any
    CharacterState state = CharacterState::idle;
    Vec2 homePosition;
    Vec2 homeScale{1, 1};
    float targetXPos = 0;
    float facing = 0;
    RoutineId turning;
    std::vector<float> randomAnimationTimes;
};
