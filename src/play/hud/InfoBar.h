// The player's coins at the top of the screen, over the map and over dialogs that ask for them. New ones fly there; a
// change is counted up or down, and the bar comes by itself to show one.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/text/Label.h"

class Notification;
struct ChestPrizeData;
class SpriteSpawner;

class InfoBar : public Component {
  public:
    // In the world. Whoever hands out coins may let them come from there.
    static inline Vec2 sourceOfCoins;
    // Paid already, but they still lie before the player: they count when he takes them.
    static void HoldBack(const ChestPrizeData& prize);
    static void LetCome(int coins, Vec2 from);
    // Below a screen as large as this there is no level to keep clear of.
    static inline bool isLevelCovered = false;

    void OnStart() override;
    void OnDisable() override;
    static void Describe(Class<InfoBar>& c);

  private:
    void OnShow();
    void OnHide();
    void ShowSaleBanner();
    void OnGameStart();
    void OnInventoryUpdated(const Notification& note);

    void ChooseLayer();
    void ChooseHeight();
    void ShowCurrency(int coins);
    void CountTo(int coins);
    void CompleteCount();
    Routine Settle();

    static inline int heldBack = 0;
    static int Balance();

    Handle<Label> coinsLabel;
    Handle<SpriteSpawner> flyingCoins;
    Handle<Object> purse;  // where they fly
    Handle<Object> plus;
    Handle<Object> iapSaleBanner;
    int _showCount = 0;
    int _currentCurrency = 0;
    int _animId = 0;
    bool _shouldHideAfterCurrencyUpdated = false;
};
