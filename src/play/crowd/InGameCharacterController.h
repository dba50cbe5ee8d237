// The freed creatures that watch a level from the shore: who comes, where they stand, and how they get on.
#pragma once

#include <optional>
#include <vector>

#include "play/crowd/InGameCharacter.h"

class Notification;

class InGameCharacterController : public Component {
  public:
    static constexpr float MIN_SPACING = 165;

    std::vector<Handle<InGameCharacter>> characters;  // the last one stays free for a caged creature
    float halfWidth = 330;                            // of the shore
    float takenAtRight = 0;                           // where something else stands
    float takenAtLeft = 0;

    void EndlessModeCharactersWorshipPlayer();
    // A creature that has just been freed; none where all are out already.
    InGameCharacter* CreateCharacterAtX(float worldX, int card);
    // False where there is no free place.
    bool GoToAnotherPosition(InGameCharacter& creature, std::function<void()> onArrived = {});
    void SwapWithAnotherCharacter(InGameCharacter& creature);

    void OnCreate() override;
    static void Describe(Class<InGameCharacterController>& c);

  private:
    void OnGameStart();
    void OnWordDoesNotExist();
    void OnPointsEarned(const Notification& note);
    void OnExplosion(const Notification& note);
    void OnLetterSelected(const Notification& note);
    void LookAt(Vec2 worldPoint);

    bool IsHiddenByLesson() const;
    Routine WalkIn();
    static void ComeFromTheRight(InGameCharacter& creature);
    void BringToTheEdge(InGameCharacter& creature) const;
    // In an endless game each of them stands for a life.
    Routine WalkOntoBridge();
    void StepOntoBridge(int life);
    void OnEndlessLifeLost(const Notification& note);
    void OnEndlessLifeGained(const Notification& note);
    std::vector<int> ChooseCards() const;
    std::vector<InGameCharacter*> IdleOnes(const InGameCharacter* except = nullptr) const;
    InGameCharacter* ClosestTo(const InGameCharacter& creature) const;
    std::optional<float> FindFreePlace(const std::vector<float>& taken) const;
    void Kick(InGameCharacter& kicker, InGameCharacter& kickee, float distance);

    RoutineId walkIn{};
};
