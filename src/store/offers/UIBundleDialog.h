// Sells one bundle: its picture, what it holds, what it costs, and how long it waits.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/text/Label.h"
#include "store/offers/BundleInfoData.h"
#include "store/offers/OfferCard.h"
#include "ui/screens/UIScreenBase.h"

class UIBundleDialog : public UIScreenBase {
  public:
    void Init(const BundleInfoData& bundle);
    void QueueInit(const std::vector<std::any>& values) override;
    void ShowData() override {}

    // A picture that campaigns name as a file.
    static Image PictureOf(const std::string& remoteName, const char* otherwise);

    void OnUpdate() override;
    static void Describe(Class<UIBundleDialog>& c);

  private:
    void ShowTimeLeft();
    void ShowPrice();
    void StampSeal();
    void OnClickPurchase();
    void OnPaid();

    BundleInfoData bundle;
    std::vector<Handle<OfferCard>> dealt;
    long long shownSeconds = -1;
    bool isBought = false;

    Handle<Sprite> background;
    Handle<Object> ribbon;
    Handle<Label> title;
    Handle<Label> timeLeft;
    Handle<Sprite> clock;
    Handle<Sprite> pill;
    Handle<Object> cards;
    Handle<Object> seal;
    Handle<Label> discount;
    Handle<Button> buyButton;
    Handle<Label> buttonText;
    Handle<Label> price;
    Handle<Object> priceField;
    Handle<Label> whyNot;
};
