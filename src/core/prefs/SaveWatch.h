// Tells the player, on the map, when the disk refuses what the game wants to keep, and saves it as soon as that goes.
#pragma once

#include "core/SingleInstance.h"

class SaveWatch : public SingleInstance<SaveWatch> {
  public:
    static constexpr double SECONDS_BETWEEN_TRIES = 5;
    static constexpr double SECONDS_OF_PEACE = 600;  // for who would rather play on

    void OnStart() override { Start(Watch()); }

  private:
    Routine Watch();
    void Tell();

    bool isTelling = false;
    double peaceUntil = 0;  // in real time
};
