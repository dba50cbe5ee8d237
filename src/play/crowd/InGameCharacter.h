// A creature beside the board. It changes its place now and then, cheers over a won level, and minds being tapped.
#pragma once

#include "creatures/Character.h"

class InGameCharacter : public Character {
  public:
    static constexpr double COOLDOWN_TIME = 2;  // of the taps that count together

    void WalkOffScreen();
    void ResetOffScreen();
    Routine FallIntoWater();
    void BeginShock();  // stands still until it is told to go on
    void OnClick();

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<InGameCharacter>& c);

  protected:
    Routine IdleRoutine() override;

  private:
    void OnGameStart();
    void OnObjectivesMet();
    void OnGameWon();
    void TiltBack();
    void ActHappyDuringObjectivesMet();
    void ResetTimeWhenWeCanMoveRandomly();

    Vec2 offScreenPlace;
    double timeWhenWeCanMoveRandomly = 0;
    double resetClickCountTime = 0;
    int clickCount = 0;
    int tilt = 0;
    bool isCheering = false;
};
