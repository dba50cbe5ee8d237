// Buttons that offer a video in place of a price. They show themselves only while one can be watched and the player has
// none of what it brings.
#pragma once

#include <functional>

#include "engine/object/Object.h"
#include "ports/VorlandexInventoryItem.h"

class WatchAdButtonBase : public Component {
  public:
    Handle<Object> graphics;  // what is shown and hidden

    void OnEnable() override { SetEnabled(IsOptInEnabled()); }
    void SetEnabled(bool isShown);
    bool IsShown() const { return graphics && graphics->IsActive(); }
    static void Describe(Class<WatchAdButtonBase>& c);

  protected:
    virtual bool IsOptInEnabled() = 0;  // draws anew each time, where chance has a say
};

// In the dialog that sells a power-up.
class WatchAdForInGamePowerUpButton : public WatchAdButtonBase {
  public:
    void SetPowerUp(VorlandexInventoryItem item);
    void Watch(std::function<void(bool hasPaid)> then);  // one comes
    static void Describe(Class<WatchAdForInGamePowerUpButton>& c) { c.Include<WatchAdButtonBase>(); }

  protected:
    bool IsOptInEnabled() override;

  private:
    VorlandexInventoryItem _item = VorlandexInventoryItem::coins;  // until it is known
};
