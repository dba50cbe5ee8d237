// The card of the end-game bundle, below the offer to go on: more moves, what comes with them, and the price.
#pragma once

#include "engine/input/Button.h"
#include "engine/text/Label.h"
#include "play/chests/PrizeRow.h"
#include "ui/screens/UITransitions.h"

struct EndGamePurchaseData;

class UIEndOfGameBundle : public Component {
  public:
    void Show(const EndGamePurchaseData& data);
    void Hide();
    void OnClickPurhcase();
    void OnUpdate() override;

    static void Describe(Class<UIEndOfGameBundle>& c);

  private:
    Handle<Object> seal;
    Handle<Label> discountText;
    Handle<Button> buyButton;
    Handle<Label> priceText;
    Handle<Label> movesText;
    Handle<PrizeRow> bundleItems;
    Handle<UITransitions> transition;
    std::string product;
};
