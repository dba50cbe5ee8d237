// Tells whoever has an account whether the map knows the newest from the game server.
#pragma once

#include "engine/object/Object.h"

class SyncIndicator : public Component {
  public:
    Handle<Object> progress;
    Handle<Object> error;

    void OnUpdate() override;
    static void Describe(Class<SyncIndicator>& c);
};
