// Carries a power-up up from the beach and behind the board into the sky: it never hides a tile.
#pragma once

#include <functional>

#include "engine/draw/Sprite.h"
#include "ports/VorlandexInventoryItem.h"

class ParticleSystem;

class InGameAdBalloon : public Component {
  public:
    void Rise(VorlandexInventoryItem powerUp, std::function<void()> tapped);
    void FlyOff();  // nobody wants it
    void Pop();     // and leaves what it carried

    void OnClickBalloon();
    void OnUpdate() override;
    static void Describe(Class<InGameAdBalloon>& c);

  private:
    Routine FlyOffSoon();
    Routine PopAndGo();

    Handle<Object> balloon;
    Handle<Sprite> powerupIcon;
    Handle<Sprite> powerupRewardImage;
    Handle<ParticleSystem> shreds;

    std::function<void()> tapped;
    float highest = 0;
    float speedY = 0;
    bool moving = false;
    bool isCanceled = false;
};
