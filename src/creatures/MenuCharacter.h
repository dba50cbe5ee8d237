// A dancer of the menu: comes in from the left and leaves to the right.
#pragma once

#include <functional>
#include <string>

#include "engine/object/Object.h"

class Character;

class MenuCharacter : public Component {
  public:
    static constexpr float OFF_SCREEN_DELTA = 700;

    void WalkIn();
    // Whoever is on his way arrives first.
    void WalkOut();
    void Animate(const std::string& clip, std::function<void()> onComplete = {});
    void Hop();
    void ChangeMask();

    void OnCreate() override;
    void OnEnable() override;

  private:
    Character& Creature() const;
    Routine WalkSoon(bool in);
    void OnceArrived(std::function<void()> next);

    Vec2 offScreenPos;
    float endX = 0;
    bool isWalking = false;
    std::function<void()> onArrival;
};
