// The way across the island: a stone for each level, and the explorer on the newest.
#pragma once

#include <vector>

#include "events/treasurehunt/ElementTreasureHuntMission.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"

class UITreasureHuntProgressDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void CloseScreen() override;
    static void Describe(Class<UITreasureHuntProgressDialog>& c);

  private:
    void LayStones(int progress);
    Vec2 PlaceOnWay(std::size_t leg, float share) const;

    std::vector<Handle<ElementTreasureHuntMission>> missions;
    std::vector<Handle<Object>> ways;  // to each chest: the corners of its way
    Handle<Object> stones;
    Handle<Object> explorer;
    Handle<Countdown> timeLeft;
    double timeOpened = 0;
};

// Comes up at the start of the game while the hunt is on.
class UITreasureHuntInterstitialDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void OnClickGo();  // to the hunt
    static void Describe(Class<UITreasureHuntInterstitialDialog>& c);

  private:
    Handle<Countdown> timeLeft;
};
