// Sells a stack of a power-up to a player who has none left, and sometimes offers a single one for a video. The game
// waits meanwhile.
#pragma once

#include "play/powerups/ItemDialog.h"
#include "play/videos/WatchAdButton.h"
#include "player/inventory/CoinShop.h"
#include "ui/widgets/Countdown.h"

class UINeedsToBuyPowerupDialog : public ItemDialog {
  public:
    Handle<Label> priceText;
    Handle<Label> stackText;
    Handle<Object> timerGO;  // how long until time gives one back
    Handle<Countdown> timerText;
    Handle<WatchAdForInGamePowerUpButton> video;

    static void Offer(VorlandexInventoryItem item);

    void Init(VorlandexInventoryItem item);
    void OnClickBuy();
    void OnClickVideo();
    void OnClickCancel();

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    static void Describe(Class<UINeedsToBuyPowerupDialog>& c);

  private:
    void OnClosedCoinPacks();
    void Buy();
    void Close();

    int stackSize = 3;
    int price = 0;
    CoinShop shop;
};
