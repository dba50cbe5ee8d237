// What the crew says by itself: come aboard, here is your first medal, these letters are for your first try.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

class UICrewInfoDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void OnClickClose();  // goes aboard
    static void Describe(Class<UICrewInfoDialog>& c);

  private:
    Handle<Label> titleText;
    Handle<Label> descriptionText;
};

class UICrewRewardDialog : public UIScreenBase {
  public:
    void QueueInit(const std::vector<std::any>& values) override;  // the names
    void InitAsBadgeReceived(const std::vector<std::string>& botUsernames);
    void ShowData() override {}
    static void Describe(Class<UICrewRewardDialog>& c);

  private:
    Handle<Label> badgesDescription;
    Handle<Sprite> profileImage;
};

// The older way to explain them: a dialog instead of a line over the board.
class UICrewBonusDialog : public UIScreenBase {
  public:
    void ShowData() override;
    static void Describe(Class<UICrewBonusDialog>& c);

  private:
    Handle<Label> descriptionText;
    Handle<Label> amount;
};
