// Treasure that any level may bring for a while. The hunt begins when the player has come far enough: RefreshMapNodes
// tells of each step.
#pragma once

struct TreasureHuntPort {
    virtual ~TreasureHuntPort() = default;
    virtual bool IsRunning() const { return false; }
};
