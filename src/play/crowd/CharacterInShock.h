// A creature that lightning strikes: its bones show, it falls over, and gets up again.
#pragma once

#include "engine/draw/Sprite.h"

class CharacterInShock : public Component {
  public:
    static constexpr float SHOCK_TIME = 0.5f;

    Handle<Object> characterMesh;
    Handle<Sprite> picture;  // shown in its place

    void ShockMsg();

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<CharacterInShock>& c);

  private:
    void OnGameLost();
    void ShowPicture(bool isShown);
    Routine Shock(bool walksOff);
    Routine Flicker();
};
