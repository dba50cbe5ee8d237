// How a creature walks sideways: it turns, speeds up, slips past those who stand in its way, and turns back.
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "core/tween/Easing.h"
#include "creatures/Character.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"

namespace {

constexpr float arrivalSpeed = 60;
constexpr float slowingDistance = 150;
constexpr float turningDistance = 30;
constexpr float acceleration = 100;
constexpr float smallestScale = 0.8f;  // beside another creature, as if behind it

}  // namespace

// Distances and speeds count in the creature's `unit`.
struct Character::Walk {
    float target;
    int direction;
    bool turnsBack;
    std::vector<Character*> others;
    float topSpeed = 0;
    float speed = 0;
    float deceleration = 0;
    bool isAccelerating = true;
    bool isTurningBack = false;
    float turnsFrom = 0;
    float left = 0;  // to the target
};

void Character::WalkXTo(float x, bool turnBack, Callback onComplete) {
    WalkXBy(x - Host().Position().x, turnBack, std::move(onComplete));
}

void Character::WalkXBy(float offset, bool turnBack, Callback onComplete) {
    // A shift this small starts no routine: a walk under way goes on, and onComplete isn't called.
    if (std::abs(offset) < 1e-4f) return;
    constexpr float turnTime = 0.5f;
    StopSteps();
    Start(WalkRoutine(Host().Position().x + offset, turnBack, turnTime, std::move(onComplete)));
}

Routine Character::WalkRoutine(float target, bool turnBack, float turnTime, Callback onComplete) {
    // Other walkers measure their distance to this place, not to where the creature is at the
    // moment.
    targetXPos = target;
    Walk walk{
        .target = target, .direction = target > Host().Position().x ? 1 : -1, .turnsBack = turnBack, .others = {}};
    const CharacterState walking = walk.direction > 0 ? CharacterState::walkingRight : CharacterState::walkingLeft;
    // Who was still turning, or has danced on the way, hasn't begun to walk.
    if (state != walking || !IsPlaying(WALK_ANIMATION)) {
        // A creature that already walks this way skips this block and goes on to its new target
        // without another turn or the delay of the first step.
        state = walking;
        PlayAnimation("Idle1", {}, true);
        FindNeighbours(walk.others);
        StepBehind(walk.others);
        const Avoidance avoidance = IsAvoidingOthers(walk.others, walk.direction);
        // -90 faces right and 90 left. With somebody near, the creature turns into the evading
        // angle at once instead of first facing its path.
        co_await Turn(avoidance.isNeeded ? avoidance.angle : -90.0f * static_cast<float>(walk.direction), turnTime);
        PlayAnimation(WALK_ANIMATION);
        co_await Seconds(DELAY_FOR_FIRST_STEP);
    }

    walk.topSpeed = walkingSpeed * Random::Between(0.9f, 1.1f);
    walk.speed = walk.topSpeed / 2;
    // From v² = u² + 2as: the speed falls to 60 within 150 units. A top speed of 180 gives (3600 -
    // 32400) / 300 = -96, which is added to the speed each second.
    walk.deceleration = (arrivalSpeed * arrivalSpeed - walk.topSpeed * walk.topSpeed) / (2 * slowingDistance);
    while (true) {
        Step(walk);
        if (walk.left <= 0) break;
        co_await NextFrame();
    }
    // The last step may go past the target by part of a frame, so the place is set exactly.
    Host().SetPosition({target, Host().Position().y});
    FaceAudience();
    if (onComplete) onComplete();
}

void Character::Step(Walk& walk) {
    const float seconds = Clock::Delta();
    const auto direction = static_cast<float>(walk.direction);
    if (Animation::State* clip = animation->Find(WALK_ANIMATION)) clip->speed = walkAnimSpeedFactor * walk.speed;
    const Vec2 place = Host().Position() + Vec2{seconds * walk.speed * direction * unit, 0};
    Host().SetPosition(place);
    // The direction makes this positive before the target and zero or less from there on,
    // whichever way the creature walks.
    walk.left = (walk.target - place.x) * direction / unit;
    FindNeighbours(walk.others);  // anyone may have left since the last frame
    TurnOnTheWay(walk);

    // Braking and turning back wait until the top speed has been reached once. From 90 to 180
    // takes 0.9 seconds and about 121 units, so a shorter walk at that pace arrives while still
    // speeding up.
    if (walk.isAccelerating) {
        walk.speed = std::min(walk.topSpeed, walk.speed + acceleration * seconds);
        walk.isAccelerating = walk.speed < walk.topSpeed;
    } else if (walk.left < slowingDistance) {
        walk.speed = std::max(arrivalSpeed, walk.speed + walk.deceleration * seconds);
    }
}

void Character::TurnOnTheWay(Walk& walk) {
    if (walk.turnsBack && !walk.isAccelerating && walk.left < turningDistance) {
        // The facing is kept once, in the first frame of the turn. Taken anew each frame, the
        // easing would start from an angle that is already eased.
        if (!std::exchange(walk.isTurningBack, true)) walk.turnsFrom = facing;
        SetFacing(Eased(Ease::easeInSine, walk.turnsFrom, 0.0f, 1 - std::max(0.0f, walk.left) / turningDistance));
    }
    // While it turns back nobody is avoided, or both would pull at the facing; the scale then
    // returns home in the last branch.
    const Avoidance avoidance = walk.isTurningBack ? Avoidance{} : IsAvoidingOthers(walk.others, walk.direction);
    if (avoidance.isNeeded) {
        // A tenth of the way in each frame, so the facing doesn't jump when somebody else becomes
        // the closest.
        SetFacing(0.1f * avoidance.angle + 0.9f * facing);
        const float nearness = 1 - avoidance.distance / DIST_TO_START_AVOIDING_OTHERS;
        Host().SetScale(homeScale * Eased(Ease::easeInCubic, 1.0f, smallestScale, nearness));
    } else {
        Host().SetScale(Host().Scale() * 0.9f + homeScale * 0.1f);
    }
}

void Character::FindNeighbours(std::vector<Character*>& others) const {
    others.clear();
    if (!Host().Parent()) return;
    for (const Object* sibling : Host().Parent()->Children()) {
        Character* other = sibling->IsActive() ? sibling->Get<Character>() : nullptr;
        if (other && other != this) others.push_back(other);
    }
}

// What is drawn first lies behind.
void Character::StepBehind(std::span<Character* const> others) {
    int place = Host().SiblingIndex();
    // The lowest index among all of them: from place 3, beside others at 1 and 4, the walker moves
    // to 1 and is drawn before both.
    for (const Character* other : others) place = std::min(place, other->Host().SiblingIndex());
    Host().SetSiblingIndex(place);
}

Character::Closest Character::GetClosestCharacter(std::span<Character* const> others) const {
    Closest closest{.distance = std::numeric_limits<float>::max()};
    for (const Character* other : others) {
        if (!other->IsIdle() && other->state != CharacterState::shocking) continue;
        const float distance = std::abs(other->targetXPos - Host().Position().x) / unit;
        if (distance < closest.distance) closest = {other, distance};
    }
    return closest;
}

// A walker turns aside as it comes near, is turned fully half way, and finds back to its path as it passes.
Character::Avoidance Character::IsAvoidingOthers(std::span<Character* const> others, int direction) const {
    const Closest closest = GetClosestCharacter(others);
    // With nobody to avoid the distance is the largest float and there is no character, so this
    // return must come before closest.character is used.
    if (closest.distance >= DIST_TO_START_AVOIDING_OTHERS) return {};
    const bool isAhead = (Host().Position().x < closest.character->Host().Position().x) == (direction > 0);
    const auto side = static_cast<float>(direction);
    const float aside = (isAhead ? -135.0f : -45.0f) * side;
    const float along = -90.0f * side;
    constexpr float half = DIST_TO_START_AVOIDING_OTHERS / 2;
    // Walking right towards somebody, the angle goes from -90 at the starting distance to -135 at
    // half of it and back to -90 at distance 0. Once past, it swings out to -45 instead. Both
    // branches give the full angle at half way, so there is no jump between them.
    const float angle =
        closest.distance < half
            ? Eased(Ease::easeInOutCubic, aside, along, (half - closest.distance) / half)
            : Eased(Ease::easeInOutCubic, along, aside, (DIST_TO_START_AVOIDING_OTHERS - closest.distance) / half);
    return {true, angle, closest.distance};
}
