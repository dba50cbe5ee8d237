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
    Handle<Object> examples;  // of what each power-up does, by its name
    Handle<Object> timerGO;   // how long until time gives one back
    Handle<Countdown> timerText;
    Handle<WatchAdForInGamePowerUpButton> video;

    static void Offer(VorlandexInventoryItem item);

    void Init(VorlandexInventoryItem item);
    void OnClickBuy();
    void OnClickVideo();
    void OnClickCancel();

    void OnUpdate() override;
    void OnDestroy() override;
    static void Describe(Class<UINeedsToBuyPowerupDialog>& c);

  private:
    void Buy();
    void Close();

    ::Offer stack;
    CoinShop shop;
};
