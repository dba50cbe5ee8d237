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
    // The letter of the week, while its chest can still be won, and how often a new tile of it is golden.
    virtual char GoldenLetter() const { return 0; }
    virtual float ChanceOfGold() const { return 0; }
    virtual std::vector<ChestLoot> Loot() const { return {}; }
};
