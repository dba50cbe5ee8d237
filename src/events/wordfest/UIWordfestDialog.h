// The fair by night: signs for the words, whose bulbs light up when they are found, and the prizes on the stage.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/RewardChest.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/ElementProgressSlider.h"

class UIWordfestDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void ContinueButton() { rewardcontinue = true; }
    static void Describe(Class<UIWordfestDialog>& c);

  private:
    void ShowWords();
    void Juggle(const std::string& word);
    void ShowPrizes();
    static void ShowPrize(Object& place, const ChestPrizeData& prize);
    Routine TimeLeft();
    Routine CheckReward(std::vector<ChestPrizeData> won, int scoreBefore);

    Handle<Label> title;
    Handle<Object> banner;
    Handle<Label> theme;
    std::vector<Handle<Object>> signs;  // for the words
    Handle<Label> timer;
    Handle<Object> nextWords;
    Handle<Label> timerNextWords;
    Handle<Object> prizeWon;
    Handle<Object> prizeNext;
    Handle<Object> prizeLater;
    Handle<Object> juggled;
    Handle<ElementProgressSlider> pbar;
    Handle<Object> celebration;
    Handle<Object> celebrated;
    bool rewardcontinue = false;
};
