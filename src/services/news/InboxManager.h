// Letters with gifts that the makers leave in the player's inbox, to make good for a fault or just so. Each opens by
// itself on the map, and pays once.
#pragma once

#include <set>
#include <string>

#include "core/SingleInstance.h"

namespace Quorvane {
struct InboxMessage;
}

class InboxManager : public SingleInstance<InboxManager> {
  public:
    void OnStart() override;

  private:
    void OnInboxChanged();
    static void ShowPopUp(const Quorvane::InboxMessage& message);
    static void ThrowAway(const Quorvane::InboxMessage& message);

    std::set<std::string> waiting;  // letters that have been announced to the host
};
