// The stage with the wheel. A turn costs a video while there is one to watch, and coins otherwise.
#pragma once

#include "events/luckyspin/SpinWheel.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/SpeechBubble.h"

class Character;

class UILuckySpinDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void ComeBack() override;
    void CloseScreen() override;  // not while the wheel turns
    void BuySpinMsg();
    void OnSpinButtonClickedMsg();
    static void Describe(Class<UILuckySpinDialog>& c);

  private:
    Routine KeepButtonsUpToDate();
    void ShowButtons();
    void Say(std::string_view textKey);
    void Spin(int slot);
    void ShowRewardZone(const ChestPrizeData& prize);

    Handle<SpinWheel> spinWheelComp;
    Handle<Object> RewardPanel;
    Handle<Sprite> rewardSprite;
    Handle<Label> RewardAmountText;
    Handle<Object> adButton;
    Handle<Object> priceButton;
    Handle<Object> closeButton;
    Handle<Object> Clock;
    Handle<Countdown> clockText;
    Handle<Label> numberOfSpinsText;
    Handle<Label> spinPriceText;
    Handle<Character> dancer;
    Handle<SpeechBubble> speech;
    std::string_view said;
};
