// The map that shows, as those who lead there know it. CurrentMapViewManager (map/view/) makes it of its islands.
#pragma once

#include "engine/object/Object.h"

class MapScene : public Component {
  public:
    virtual int MapNumber() const = 0;
    virtual int CurrentVisibleIslandIndex() const = 0;  // over all maps: the one nearest to the middle of the screen
    virtual bool HasPlayerArrived() const = 0;          // and the camera with him
    virtual bool IsZoomedOut() const = 0;
    virtual void ZoomOut() = 0;
    virtual void ZoomIn() = 0;
    virtual void ReturnToNextLevel() = 0;
    virtual void ShowProgress(bool hasPlayerMoved) = 0;  // after something has changed elsewhere
    virtual void RevealAnyNewIslands() = 0;              // that an update has brought

    // While clouds close over the map, and while they part.
    virtual void FlyInto(int levelIndex) = 0;
    virtual void ComeBack() = 0;
    virtual void RunOut(bool upwards) = 0;
    virtual void ComeIn(bool upwards) = 0;
};
