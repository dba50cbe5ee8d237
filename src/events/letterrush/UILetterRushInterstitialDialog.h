// Tells of the letter rush: first how many letters win a seat, later what the leagues bring. The player's creature
// stands on the step of its league.
#pragma once

#include <vector>

#include "engine/text/Label.h"
#include "play/chests/ChestContentsBubble.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/ElementProgressSlider.h"

class UILetterRushInterstitialDialog : public UIScreenBase {
  public:
    static bool IsDue();            // to invite the player; once it has said so, it isn't any more
    void Show(bool fromMapButton);  // right after it has been opened by the player
    void ShowData() override;
    void CloseScreen() override;
    static void Describe(Class<UILetterRushInterstitialDialog>& c);

  private:
    void ShowChests();

    Handle<Label> titleText;
    Handle<Label> descriptionText;
    Handle<Countdown> timeLeft;
    std::vector<Handle<Object>> leaguesGlows;  // in the order of the leagues
    std::vector<Handle<Object>> steps;
    Handle<Object> hero;
    Handle<Object> cup;        // on the highest step, for whoever gets there
    Handle<Object> gathering;  // shown until the player has a seat
    Handle<ElementProgressSlider> progress;
    Handle<Object> chests;  // and from then on
    std::vector<Handle<ChestContentsBubble>> contents;
    Handle<Label> placement;  // "4–10": who wins the last of them

    bool isShowingFromMapButton = false;
    double timeOpened = 0;
};
