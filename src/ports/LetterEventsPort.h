// The letter rush as the map sees it.
#pragma once

struct LetterRushPort {
    virtual ~LetterRushPort() = default;
    virtual bool IsEnabled() const { return false; }
    // It counts the level that the map shows as the next one.
    virtual bool IsLastUnlockedLevel_LateMapUpdate() const { return false; }
    // Letters have to be collected before the first league; the interstitial tells of it.
    virtual bool IsInEngagementPhase() const { return false; }
    virtual void ShowInterstitial() {}
    virtual void ShowEngagementChestAfterGameWon() {}
    virtual bool HasLeaderboard() const { return false; }
};
