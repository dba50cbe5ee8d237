// Small things that dialogs and scenes add to a creature.
#pragma once

#include <string>

#include "engine/object/Object.h"

// The creature on a card of the collection, somewhere below this object.
class CollectionCharacter : public Component {
  public:
    void SetUnlocked(bool isUnlocked);
    void SetCharacterIndex(int maskIndex);
    void SetYPos(float y) { Host().SetPosition({0, y}); }
};

// Wears the mask of the creature that the selected level frees.
class SelectMaskAccordingToSelectedLevel : public Component {
  public:
    void OnEnable() override;
};
