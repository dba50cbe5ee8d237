// Opens the shop for whoever is short of coins, and reports who that was.
#pragma once

#include "core/SingleInstance.h"
#include "core/messages/Notification.h"

class ShopDoor : public SingleInstance<ShopDoor> {
  public:
    void OnBegin() override;

  private:
    void OnNeedsMoreVirtualCurrency(const Notification& note);
};
