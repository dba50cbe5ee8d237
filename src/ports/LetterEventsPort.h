// Events that live on the letters of the board: the letter rush and the weekly golden letter.
#pragma once

#include <vector>

#include "ports/RewardChest.h"

struct LetterRushPort {
    virtual ~LetterRushPort() = default;
    virtual bool IsEnabled() const { return false; }
    virtual bool CountsThisLevel() const { return false; }
    // The same of the level that the map shows as the next one.
    virtual bool IsLastUnlockedLevel_LateMapUpdate() const { return false; }
    virtual int LettersInProgress() const { return 0; }  // collected in this game
    // Letters have to be collected before the first league; the interstitial tells of it.
    virtual bool IsInEngagementPhase() const { return false; }
    virtual void ShowInterstitial() {}
    virtual void ShowEngagementChestAfterGameWon() {}
    virtual bool HasLeaderboard() const { return false; }
};

struct WeeklyChallengePort {
    virtual ~WeeklyChallengePort() = default;
    virtual bool IsLetterGolden(char /*letter*/) const { return false; }  // a draw of its own at each call
    virtual std::vector<ChestLoot> Loot() const { return {}; }
};
