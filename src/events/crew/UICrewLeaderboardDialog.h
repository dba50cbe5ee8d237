// The crew's ship: the player at the wheel, four crew-mates below, and the way of all their letters to three chests.
#pragma once

#include <vector>

#include "engine/text/Label.h"
#include "events/crew/UICrewLeaderboardElement.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/ElementProgressSlider.h"

// The dialog keeps handles to its parts but no scores or chests of its own; those are read from
// CrewEventManager whenever ShowMsg runs. ShowData plays the entrance, ShowMsg fills the screen
// and starts the bar, the countdown and the gifts.
class UICrewLeaderboardDialog : public UIScreenBase {
  public:
    void ShowData() override;
    static void Describe(Class<UICrewLeaderboardDialog>& c);

  private:
    void ShowMsg();
    void ShowTexts();
    void fillLeaderboard();
    void ShowPhoto();
    void PlaceChests();
    void ShowChests();
    void HopChests(int before, int now);
    void CountDown();
    Routine evaluateGifts();

    Handle<Label> eventTitleText;
    Handle<Label> eventDescriptionText;
    Handle<Countdown> timeRemainingText;
    Handle<Object> ship;
    Handle<Sprite> profileImage;
    Handle<Label> userName;
    Handle<Label> scoreText;
    Handle<Label> mybadgesAmountText;
    Handle<Object> badgeChest;
    std::vector<Handle<UICrewLeaderboardElement>> leaderboardElements;
    // In the order of CrewEventManager::Chest, as the index is cast to it.
    std::vector<Handle<Object>> chests;
    Handle<ElementProgressSlider> eventSlider;
};
