// One creature of the collection on its card: who it is, where it lives, and how many stars its island has given.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/object/Object.h"

class CardBackdrop;
class CharacterMaskSetter;
class CollectionCharacter;
class Label;
class LevelScenery;
class Panel;
class Sprite;

class CharacterCard : public Component {
  public:
    // Whether it is free is known from the player's way; only a creature that is just being freed is told otherwise.
    void SetCardForCharacter(int card, std::optional<bool> forcedUnlocked = {});
    void SetScenery(const Handle<LevelScenery>& islands) { scenery = islands; }

    char Letter() const { return _letter; }
    int CardNumber() const { return _cardNumber; }  // from 1; 0 before it shows anyone
    int TribeNumber() const { return _tribeNumber; }
    bool IsUnlocked() const;

    void ZoomingIn() { Refill(); }
    void Wake();  // it opens its eyes, still in the cage
    // Out of the keyhole, and the darkness over the whole card: 0 to 1.
    void SetLight(float ofKeyhole, float darkness);
    // The freed creature falls into its picture.
    void DropUnlockedCharacterIntoCard();

    void OnToggleInfoButtonMsg();
    void OnShareClickedButtonMsg();

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<CharacterCard>& c);

  private:
    void Refill();
    void FillStars(int island);
    void FillTexts(int island, bool isUnlocked);
    void PaintBorder(bool isUnlocked);
    void UpdatePanels();
    void Land();
    std::string KeyOf(const char* what) const;  // "Name" or "Description"

    Handle<Label> nameLabel;
    Handle<Label> islandNameLabel;
    Handle<Label> description;
    Handle<Label> cardNumber;
    Handle<Label> prizeReminder;
    Handle<Label> starsCollected;
    Handle<Label> lockedDescription;
    std::vector<Handle<Sprite>> stars;
    Handle<CollectionCharacter> collectionCharacter;
    Handle<CharacterMaskSetter> maskSetter;
    Handle<Sprite> border;
    Handle<Panel> keyholeLight;
    Handle<Sprite> dark;
    Handle<CardBackdrop> backdrop;
    Handle<LevelScenery> scenery;
    // One of each pair shows.
    Handle<Object> locked;
    Handle<Object> unlocked;
    Handle<Object> cage;
    Handle<Object> shareButton;
    // Of the stars, and of the creature.
    Handle<Object> starsInfo;
    Handle<Object> pellimosInfoLocked;
    Handle<Object> pellimosInfoUnlocked;
    Handle<Object> starsInfoIconOnTop;
    Handle<Object> pellimosInfoIconOnTop;
    Handle<Object> tabs;

    char _letter = 'a';
    int _cardNumber = 0;
    int _tribeNumber = 1;
    bool gotAllStars = false;
};
