// Asks players who have come some way whether they like the game, and those who do for a review. Whoever has gone to
// the store once is never asked again.
#pragma once

#include "core/SingleInstance.h"

class RateGameManager : public SingleInstance<RateGameManager> {
  public:
    static bool HasAlreadyRatedGame();
    static void RateGame();  // opens the store; also for links
    static void SetAnswered();

    void OnShowRateGameDialogMsg();

    void OnBegin() override;
    void OnStart() override;

  private:
    void OnTriggerRateGamePopup();
    static void Ask();
};
