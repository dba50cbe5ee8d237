// The publisher's library without the game: `game --scene PublisherTest` opens its tools alone, with a shop of its own.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"

class SampleRunner : public Component {
  public:
    static bool IsRunning();
    static void LoadOtherScene();  // the library outlives its scene

    // Once a run each callback of the library is told: to the log, and to the foot of the tools.
    static void TellAllNews();

    void OnStart() override;
};
