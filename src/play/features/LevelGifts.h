// Power-ups that levels give: the first of a new kind, the present of a new level, and a word finder as comfort for who
// loses one twice in a row.
#pragma once

#include <functional>

#include "core/SingleInstance.h"

class Notification;

class LevelGifts : public SingleInstance<LevelGifts> {
  public:
    void OnBegin() override;

  private:
    void OnNewPowerup(const Notification& note);
    void OfferPresent();
    Routine GiveAtRest(std::function<bool()> show);
    void OnBoardDoorClosed();
};
