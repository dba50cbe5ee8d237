// The die behind the last island: once every level is won, it throws one of them.
#pragma once

#include "engine/draw/Sprite.h"

class RandomLevelClick : public Component {
  public:
    Handle<Sprite> lockedSprite;
    Handle<Sprite> unlockedSprite;
    Handle<Sprite> eventMark;  // its levels count as well

    void OnClick();
    void OnEnable() override;
    static void Describe(Class<RandomLevelClick>& c);

  private:
    bool playedEveryLevel = false;
};
