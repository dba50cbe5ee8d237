// Letters with the crew's colours, collected during an event.
#pragma once

#include "engine/base/Geometry.h"

struct CrewEventPort {
    struct TileColors {
        Color top;
        Color bottom;
    };

    virtual ~CrewEventPort() = default;
    virtual bool IsActive() const { return false; }
    virtual bool CountsThisLevel() const { return false; }
    virtual int SimultaneousLetters() const { return 0; }  // on the board at once
    virtual int FirstAttemptBonusLetters() const { return 0; }
    virtual TileColors GetCurrentTileColors() const { return {}; }
    virtual void AddTilesWon(int /*count*/) {}
};
