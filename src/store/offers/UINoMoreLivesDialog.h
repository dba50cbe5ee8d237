// No hearts left: the next one grows before the player's eyes, and coins, friends or a video bring some at once.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "player/inventory/CoinShop.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"

class UINoMoreLivesDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void ComeBack() override;

    void OnBuyClickedMsg();
    void OnRequestFacebookLivesMsg();
    void SeeAnAdd();

    void OnUpdate() override;
    static void Describe(Class<UINoMoreLivesDialog>& c);

  private:
    void ArrangeButtons();
    static int HeartsInInbox();
    void ShowGrowth();
    void Buy();
    Routine Ripen();
    void GoOn();

    Handle<Label> pricelabel;
    Handle<Label> stackLabel;
    Handle<Object> countdownGO;
    Handle<Countdown> timeLeftLabel;
    Handle<Sprite> friendsButton;
    Handle<Label> heartsInInbox;  // on its red badge
    Handle<Object> VideoAdLife;
    Handle<Sprite> juice;  // rises in the heart that grows
    Handle<Object> surface;
    std::vector<Handle<Object>> ripeHearts;

    Offer refill;
    CoinShop shop;
    bool isRipening = false;
    bool hadNone = false;
};
