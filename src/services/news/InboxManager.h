// Letters with gifts that the makers leave in the player's inbox, to make good for a fault or just so. They open by
// themselves on the map, one at a time, and each pays once.
#pragma once

#include "core/SingleInstance.h"

namespace Quorvane {
struct InboxMessage;
}

class InboxManager : public SingleInstance<InboxManager> {
  public:
    void OnStart() override;

  private:
    static void OnInboxChanged();
    static bool ShowPopUp(const Quorvane::InboxMessage& message);
    static void ThrowAway(const Quorvane::InboxMessage& message);
};
