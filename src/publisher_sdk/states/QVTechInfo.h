// How the game runs on this device, as the state "tech".
#pragma once

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {

class QVTechInfo : public Component {
  public:
    bool updatesNow = true;  // every two minutes

    static QVDataState& TechState() { return QVStateStore::Find()->GetState("tech"); }
    int AverageFPS() const;
    static int UsedMemory();  // MiB

    void OnStart() override;
    void OnApplicationPause(bool isPaused) override;

  private:
    static constexpr double secondsBetweenUpdates = 120;
    Routine Update();
    void Measure();  // quietly: a new version of the state every two minutes would say little

    double beginning = 0;
    long long firstFrame = 0;
};

}  // namespace Quorvane
