// A parcel with the coins of the day. Closed unopened, it stays on the map.
#pragma once

#include "ui/screens/UIScreenBase.h"

class HolidayGiftDialog : public UIScreenBase {
  public:
    void OnCollectGiftMsg();

    void ShowData() override {}
    static void Describe(Class<HolidayGiftDialog>& c);
};
