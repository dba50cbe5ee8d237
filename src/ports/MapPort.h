#pragma once

class Object;

struct MapPort {
    virtual ~MapPort() = default;
    // After an update has brought more levels; a map that isn't shown reveals them when it is.
    virtual void RevealAnyNewIslands() {}
    // Not while the player looks at the shop or another screen beside it.
    virtual bool IsInFront() const { return true; }
    // The way back from the view of the whole map. False for who isn't there.
    virtual bool ComeNearer() { return false; }
    // After a won level the player walks on. Without a map there is no way to go.
    virtual bool HasPlayerArrived() const { return true; }
    // Takes the level that the player has walked to. False where there is none: behind the last one he hears that more
    // will come, and a random one leads nowhere.
    virtual bool ChooseNextLevel() { return false; }
    // For whoever wants to play: the newest level, or one that the die throws when all are won.
    virtual void ChooseLevelToPlay() {}
    // Puts a picture of that island below an object, in the colours of its world.
    virtual void ShowIsland(Object& /*place*/, int /*island*/) {}
};
