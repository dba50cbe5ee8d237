// Before the player gives up a level with which more than a life is lost: all that is at stake, and how to keep it.
#pragma once

#include <functional>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

// The cards for the life, the presents of the streak and whatever other events have counted.
class WhatIsAtStake : public Component {
  public:
    void Show();
    static void Describe(Class<WhatIsAtStake>& c);

  private:
    std::vector<Handle<Object>> cards;  // the first is the life
};

class UIWinStreakQuitGame : public UIScreenBase {
  public:
    void QueueInit(const std::vector<std::any>& values) override;  // {leave, stay}
    void ShowData() override;
    static void Describe(Class<UIWinStreakQuitGame>& c);

  private:
    void OnOKClick() { CloseWith(leave); }
    void OnNoOKClick() { CloseWith(stay); }
    void CloseWith(const std::function<void()>& answer);

    Handle<WhatIsAtStake> atStake;
    std::function<void()> leave;
    std::function<void()> stay;
};

// Out of moves: once more the offer to go on.
class UIWinStreakExtraMovesDialog : public UIScreenBase {
  public:
    void QueueInit(const std::vector<std::any>& values) override;  // {accept, decline, cost}
    void ShowData() override;
    static void Describe(Class<UIWinStreakExtraMovesDialog>& c);

  private:
    void OnOKClick() { accept(); }  // stays open until the offer is answered: the coins may not suffice
    void OnNoOKClick();
    void OnClickBack();
    void OnClickAd();

    Handle<WhatIsAtStake> atStake;
    Handle<Label> price;
    std::vector<Handle<Label>> moves;
    Handle<Object> acceptButton;
    Handle<Object> videoButton;
    Handle<Button> declineButton;
    Handle<GrowingPaper> paper;
    Handle<Object> bundlePlace;
    std::function<void()> accept;
    std::function<void()> decline;
};
