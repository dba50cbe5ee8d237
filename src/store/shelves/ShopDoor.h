// Opens the shop for whoever is short of coins, and reports who that was.
#pragma once

#include <string>

#include "core/SingleInstance.h"

class Notification;

class ShopDoor : public SingleInstance<ShopDoor> {
  public:
    void OnBegin() override;

  private:
    void OnNeedsMoreVirtualCurrency(const Notification& note);
    void OnClosedVirtualCurrencyPacksDialog();

    std::string lastLocation;  // who sent the player here, and since when it is open
    double openTime = 0;
};
