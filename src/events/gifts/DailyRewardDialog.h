// The calendar of daily gifts. It comes by itself when one waits; otherwise it can only be looked at.
#pragma once

#include <string>
#include <vector>

#include "events/gifts/DailyRewardSlot.h"
#include "ui/screens/UIScreenBase.h"

class DailyRewardDialog : public UIScreenBase {
  public:
    void OnCollectClickedMsg();

    void ShowData() override;
    void ComeBack() override;
    static void Describe(Class<DailyRewardDialog>& c);

  private:
    Routine AwaitGift();
    Routine LeaveSoon();
    void Leave();

    std::vector<Handle<DailyRewardSlot>> slots;
    Handle<Object> collectButton;
    Handle<Object> closeButton;
    bool isCollected = false;
    std::string gift;  // that was collected
};
