#pragma once

struct MapPort {
    virtual ~MapPort() = default;
    // After an update has brought more levels; a map that isn't shown reveals them when it is.
    virtual void RevealAnyNewIslands() {}
};
