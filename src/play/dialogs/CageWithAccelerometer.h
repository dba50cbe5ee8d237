// The creature that waits on the island, over the dialog of its levels. Its cage swings as if the device were never
// held quite still. Once it is free it stands there and waves.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"

class Character;

class CageWithAccelerometer : public Component {
  public:
    static constexpr float FACTOR = 0.95f;  // of the swing that stays, each thirtieth of a second

    Handle<Object> cageTransform;
    Handle<Character> creature;
    std::vector<Handle<Sprite>> paws;  // on the bars, in the creature's colour

    void Hop();  // the creature is looking forward to the level

    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<CageWithAccelerometer>& c);

  private:
    float lean = 0;  // of the pull, in degrees
    double time = 0;
    bool isCaged = false;
};

// Without a prisoner there is no cage.
class DisableDialogCageIfCharacterCollecteded : public Component {
  public:
    std::vector<Handle<Object>> cageParts;

    void OnEnable() override;
    static void Describe(Class<DisableDialogCageIfCharacterCollecteded>& c);
};
