// The button of a power-up beside the board: how many the player holds, or a plus to buy some, and how far time has
// refilled the next.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Label.h"
#include "ports/VorlandexInventoryItem.h"

class Notification;

class InGamePowerUp : public Component {
  public:
    Handle<Sprite> icon;
    Handle<Sprite> rechargingSprite;  // the dimmed icon below it
    Handle<Object> amountBadge;
    Handle<Label> countLabel;
    Handle<Object> addBadge;
    Handle<Sprite> attentionHighlight;
    Handle<Label> keptLetter;  // on a tile of its own
    Handle<Object> socket;     // with a lock, where the level has nothing for this place
    Handle<ParticleSystem> sparkles;
    int powerUpIndex = 0;  // in the level's list

    VorlandexInventoryItem PowerUp() const { return item; }
    void OnClick();
    // Stands above the dialog that gives it.
    void ShowAsFree(bool isFree);

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<InGamePowerUp>& c);

  private:
    void OnGameStart();
    void OnPlayerStartedPlaying() { isOpen = true; }
    void OnInventoryUpdated(const Notification& note);
    void OnCancelledBuying(const Notification& note);
    void OnBalloonReward(const Notification& note);
    void OnBoardAtRest();
    void OnWordUpdate(const Notification& note);
    void OnFinishedTutorial();
    void OnUseBegan();
    void OnUseEnded();

    void ShowCount();
    int JokersInWord() const;
    Routine Sparkle();
    void ShowRefill();
    void ShowKeptLetter();
    void Use();
    void UseWhenAwaited();
    Routine UseSoon();
    void AttractAttention(bool isOn);

    VorlandexInventoryItem item = VorlandexInventoryItem::joker;
    int count = 0;
    int shownSecond = -1;
    char shownLetter = 0;
    bool isOpen = false;  // as the board is
    bool isWaitingForPlayerToBuyPack = false;
    bool isAttracting = false;
    float attractingAge = 0;  // below zero: it still waits
};
