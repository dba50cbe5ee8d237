// The jar asks to be broken: for money, cheaper for a while, or shaken for a video.
#pragma once

#include "engine/input/Button.h"
#include "engine/text/Label.h"
#include "store/piggybank/CoinJar.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/ElementProgressSlider.h"
#include "ui/widgets/GrowingPaper.h"

class PiggyBankFeatureDialog : public UIScreenBase {
  public:
    void OnClickPurchase();
    void OnClickShake();
    void OnClickHelpButton();

    void ShowData() override;
    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<PiggyBankFeatureDialog>& c);

  private:
    void OnPurchase(const Notification& note);
    void UpdatePriceButton();

    Handle<CoinJar> jar;
    Handle<Object> stage;  // the beach with the jar
    Handle<GrowingPaper> paper;
    Handle<Label> description;
    Handle<ElementProgressSlider> progress;
    Handle<Button> buyButton;
    Handle<Sprite> buyFace;
    Handle<Object> price;
    Handle<Label> buyCostLabel;
    Handle<Object> internetSign;  // takes the place of the price
    Handle<Object> discount;
    Handle<Label> discountTag;
    Handle<Object> shakeButton;
    Handle<Label> shakeAmount;

    PiggyBankState state = PiggyBankState::UNBREAKABLE;  // as it was when the dialog opened: that price counts
    bool isBusy = false;
    bool isBroken = false;  // by a payment that came late
};
