// One start boost in the dialog before a level: chosen with a tap, bought when there is none, locked in early levels.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/text/Label.h"
#include "ports/VorlandexInventoryItem.h"

class Notification;

class ElementPowerupSelector : public Component {
  public:
    Handle<Sprite> powerupIcon;
    Handle<Object> hasPowerupGO;
    Handle<Object> buyPowerupGO;
    Handle<Label> amountText;
    Handle<Object> selectedImage;
    Handle<Object> lockedImage;
    Handle<Label> lockedText;  // the level that opens it
    Handle<Button> button;

    void Init(VorlandexInventoryItem item, int levelNumber);
    void SetResting(bool rests);  // while another one is explained: no taps, no number
    bool IsLocked() const { return isLocked; }
    VorlandexInventoryItem Powerup() const { return powerup; }
    void OnClickPowerup();

    void OnCreate() override;
    static void Describe(Class<ElementPowerupSelector>& c);

  private:
    void OnInventoryUpdated(const Notification& note);
    void OnCancelledBuying(const Notification& note);
    void UpdateAmount();

    VorlandexInventoryItem powerup = VorlandexInventoryItem::coins;
    bool isLocked = true;
    bool isResting = false;
    int amount = 0;
    bool isSelected = false;
    bool isWaitingForPlayerToBuyPack = false;
};
