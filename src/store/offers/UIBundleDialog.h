// An offer that fills the screen: its picture, what it holds, what it costs, and how long it waits. Bundles are sold
// here for money, and the sale for coins.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/time/Windows.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/text/Label.h"
#include "player/inventory/CoinShop.h"
#include "store/offers/OfferCard.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"

// Texts are ready to show. What is empty is absent.
struct OfferPage {
    Offer offer;
    Image picture;
    std::string title = {};
    std::string buttonText = {};
    Image buttonPicture = {};  // a campaign's own
    std::string seal = {};
    std::optional<Moment> until = {};
    int usualCoins = 0;              // what the same costs otherwise
    std::function<bool()> buy = {};  // for coins, where more than the exchange must be stored
    std::function<void()> declined = {};
};

class UIBundleDialog : public UIScreenBase {
  public:
    void Init(const OfferPage& newPage);
    void QueueInit(const std::vector<std::any>& values) override { Init(std::any_cast<OfferPage>(values.at(0))); }
    void ShowData() override {}
    void CloseScreen() override;
    void ComeBack() override;

    void OnCreate() override;
    void OnUpdate() override;
    bool fillsScreen = true;  // its picture reaches the foot of every screen, however tall
    static void Describe(Class<UIBundleDialog>& c);

  private:
    bool IsForCoins() const { return page.offer.product.empty(); }
    bool IsOver() const;
    void FillScreen();
    void StampSeal();
    void ShowPrice();

    void OnClickPurchase();
    void OnPurchase(const Notification& note);
    void BuyForCoins();
    void Celebrate();
    Routine HandOver();

    OfferPage page;
    std::vector<Handle<OfferCard>> dealt;
    bool isBought = false;
    bool isAsking = false;     // the shop of the phone
    bool hasComeLate = false;  // what was paid for
    CoinShop shop;

    Handle<Sprite> background;
    Handle<Object> ribbon;
    Handle<Label> title;
    Handle<Countdown> timeLeft;
    Handle<Object> cards;
    Handle<Object> seal;
    Handle<Label> discount;
    Handle<Button> buyButton;
    Handle<Label> buttonText;
    Handle<Object> priceField;
    Handle<Label> price;
    Handle<Object> coin;
    Handle<Label> usualPrice;
    Handle<Label> whyNot;
};
