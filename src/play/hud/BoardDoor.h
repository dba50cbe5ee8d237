// Covers the board between levels. Its messages are the edges of a level on the screen.
#pragma once

#include "engine/particles/ParticleSystem.h"

class BoardDoor : public Component {
  public:
    float shakeWhenOpening = 3;
    float shakeWhenFinishedOpening = 3;
    float shakeWhenClosing = 3;
    float shakeWhenFinishedClosing = 3;
    float delayBeforeOpening = 1;
    float delayBeforeClosing = 1;
    float openingTime = 2;
    float closingTime = 1;
    Handle<ParticleSystem> baseDust;
    Handle<ParticleSystem> topLeftDust;
    Handle<ParticleSystem> topRightDust;

    void Open() { Slide(Opening(0)); }
    void Close() { Slide(Closing(0, false)); }

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<BoardDoor>& c);

  private:
    static constexpr float OFF_SCREEN_Y_POS = 1210;

    void OnLaunchLevel();
    void OnGameEnded();
    void Slide(Routine sequence);  // in place of the one under way
    Routine Opening(float delay);
    Routine Closing(float delay, bool endsLevel);
    Routine MoveTo(float height, float seconds);
    void ShakeCorners(float amount);
    void RaiseDust(Handle<ParticleSystem> dust, float seconds);
    Routine Dust(Handle<ParticleSystem> dust, float seconds);

    float shutHeight = 0;
    RoutineId slide{};
};
