// Dresses the parts that all creatures share as one of them.
#pragma once

#include <string>
#include <string_view>

#include "engine/object/Object.h"

class CreatureFace;
struct CreatureBody;
struct CreatureLook;

class CharacterMaskSetter : public Component {
  public:
    bool isBlinkingEnabled = true;
    bool isRandomMask = true;  // another one at each enabling, instead of `maskIndex`
    int maskIndex = 0;

    // A tribe of -1 is that of the current map.
    void SetMask(int index, int tribe = -1);
    void SetMaskAndDisableRandomMaskChoosing(int index, int tribe = -1);
    // A creature by its card: 26 to a tribe.
    void SetCard(int card) { SetMaskAndDisableRandomMaskChoosing(card % 26, card / 26 + 1); }
    // Whoever has this letter, or somebody who borrows it.
    void SetLetter(std::string_view letter);
    // Everybody of a tribe who has a letter has had a turn before anyone comes again.
    void ChangeMask();
    // A dark shape without a face, for those not yet freed.
    void SetSilhouetted(bool silhouetted);
    void SetFemaleBody(bool isFemale);
    int TribeNumber() const { return tribeNumber; }

    CreatureFace& Face();

    void OnEnable() override;
    static void Describe(Class<CharacterMaskSetter>& c);

  protected:
    Object& Model();

  private:
    Object& Torso();
    void Dress();
    void PutTogether(const CreatureBody& body);
    void PaintFur(const CreatureLook& look);
    void PutOnHead(const CreatureLook& look);

    int tribeNumber = -1;
    std::string borrowedLetter;
    bool isSilhouetted = false;
    Object* model = nullptr;
};
