// The subscription: what it brings and costs. Whoever has one sees the same page as its owner, with the way to end it.
#pragma once

#include "engine/input/Button.h"
#include "engine/text/Label.h"
#include "store/catalogue/IAPProduct.h"
#include "ui/screens/UIScreenBase.h"

class VIPDialog : public UIScreenBase {
  public:
    void OnBuyClickedMsg();
    void OnManageButtonClickedMsg();
    void OnRestoreButtonClickedMsg();

    // As the shop writes the price of a month: "1.67 ر.س" for "49.99 ر.س".
    static std::string PriceADay(const IAPProduct& month);

    void ShowData() override;
    void OnUpdate() override;
    static void Describe(Class<VIPDialog>& c);

  private:
    void ShowPage();
    void ShowPrice();
    void Arrive();
    void Laugh();

    Handle<Object> balloon;
    Handle<Object> heart;
    std::vector<Handle<Object>> passengers;
    Handle<Object> cards;
    Handle<Object> offer;
    Handle<Object> owned;
    Handle<Button> buyButton;
    Handle<Object> buyFace;  // its words, with the price
    Handle<Label> priceLabel;
    Handle<Label> perDay;
    Handle<Label> whyNot;
    std::vector<Handle<Label>> links;  // each with a line below it
    bool isOwned = false;
};
