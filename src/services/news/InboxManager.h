// Letters with gifts that the makers leave in the player's inbox, to make good for a fault or just so. Each opens by
// itself and pays once.
#pragma once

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
};
