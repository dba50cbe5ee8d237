// The player's coins at the top of the screen, while a screen that asks for them is open. A change is counted up or
// down; the bar comes by itself to show one.
#pragma once

#include "core/messages/Notification.h"
#include "engine/object/ClassInfo.h"
#include "engine/text/Label.h"

class InfoBar : public Component {
  public:
    void OnStart() override;
    void OnDisable() override;
    void OnDestroy() override;
    static void Describe(Class<InfoBar>& c);

  private:
    void OnShow();
    void OnHide();
    void OnGameStart();
    void OnInventoryUpdated(const Notification& note);

    void ShowCurrency(int coins);
    void CountTo(int coins);
    void CompleteCount();

    Handle<Label> coinsLabel;
    int _showCount = 0;
    int _currentCurrency = 0;
    int _animId = 0;
    bool _shouldHideAfterCurrencyUpdated = false;
};
