// Small things that dialogs and scenes add to a creature.
#pragma once

#include <string>

#include "engine/object/Object.h"

// Plays a clip whenever the creature is shown, and then another.
class CharacterAnimationOnShow : public Component {
  public:
    std::string animationName;
    std::string subsequentAnimationName;  // none where empty

    void OnEnable() override;
    static void Describe(Class<CharacterAnimationOnShow>& c);

  private:
    Routine Play();
};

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
