// The best second of the day: a chest lands, is opened, bursts, and hands out what it holds, one thing after the other.
// It is paid as it bursts; closed in any way before that, it is paid then.
#pragma once

#include <vector>

#include "play/chests/ChestPrize.h"
#include "player/inventory/Owed.h"
#include "ui/screens/UIScreenBase.h"

class Button;
class ChestPrizesScrollAnimation;
class ChestView;

class UIChestRewardDialog : public UIScreenBase {
  public:
    void Init(const Debt& newChest);

    void OnClickOpenChest();          // the button
    void OnClickPlayOpenAnimation();  // a touch anywhere
    void OnClickDoubleRewards();
    void OnClickCloseScreen();

    void ShowData() override {}
    void ComeBack() override;
    void CloseScreen() override;
    static void Describe(Class<UIChestRewardDialog>& c);

  private:
    enum class Step { Closed, Waiting, Opening, Summary };

    Routine OpenChest();
    Routine LightUp();
    void Pay();
    void MakePrizes();
    void ShowSummary();
    bool HoldsCoins() const;
    Vec2 PlaceOf(std::size_t prize) const;
    float ScaleOfPrizes() const;

    Handle<Label> titleText;
    Handle<Label> descriptionText;
    Handle<ChestView> view;
    Handle<ChestPrizesScrollAnimation> reel;  // only the older screen has one
    Handle<Object> prizes;                    // around the mouth of the chest
    Handle<Object> light;                     // grows as it opens
    Handle<Object> spilled;
    Handle<Object> openChestButton;
    Handle<Object> watchAdButton;
    Handle<Object> collectButton;

    Debt chest;
    std::vector<Handle<ChestPrize>> shown;
    Step step = Step::Closed;
    bool isPaid = false;
    bool canDouble = false;
    RoutineId waiting;
};
