// The way to a new island may ask for a video, where the settings say so. Who can't have one goes through all the same.
#pragma once

namespace IslandGate {

// The level's dialog waits behind the gate.
bool IsClosed(int levelIndex);
void OfferVideo(int levelIndex);

bool HasSeenAdForIslandStartingOnLevel(int levelIndex);
void RewardAdGateUnlockForOptInVideo(int levelIndex);

}  // namespace IslandGate
