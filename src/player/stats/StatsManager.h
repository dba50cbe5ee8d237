// What the game remembers of the player's way: plays, wins and losses, the furthest level, stars, best scores, freed
// creatures, and what has been spent. Rules and analytics read it here.
// It is created before any level, so that it hears a level's start before the board does.
#pragma once

#include "core/SingleInstance.h"
#include "core/prefs/SecureValue.h"

class Notification;

class StatsManager : public SingleInstance<StatsManager> {
  public:
    // Of the running level; what happens on its board is counted there (LevelStatistics).
    int GetLastGameStars() const { return lastGameStars; }  // that the level had before this play
    double GetLevelDuration() const;                        // in real seconds
    int winStreakTier = 0;  // that the level was started with; the win streak takes it back when the level is decided

    // The furthest level of the journey that was begun, counted from 1. Offers open with it.
    static int FurthestLevel();
    static void ReachLevel(int levelNumber);
    static int ChosenLevel();  // on the map, the last time

    static int SpendCount();  // purchases for money
    static bool HasPaid() { return SpendCount() > 0; }
    static std::string Currency();  // of the last purchase
    static void SetCurrency(std::string_view code);
    static int CoinsSpent();

    static int TotalPlays();
    void SetTotalPlays(int count);
    int TotalWins() const;
    void SetTotalWins(int count);
    int TotalSpendUSDCents() const;
    void SetTotalSpendUSDCents(int cents);
    int TimesPlayedEndless() const;
    void SetTimesPlayedEndless(int count);
    void SetLastParticipatedEvent(std::string_view event);

    // Rises whenever a level was played to its end or left, and by 2 for a lost one: several places report it.
    // Remote thresholds rest on that; a count of 0 means a first attempt.
    int GetNumLostForLevel(int levelIndex) const;
    void IncrementLostLevel(int levelIndex);
    int GetNumWonForLevel(int levelIndex) const;
    void IncrementWonLevel(int levelIndex);

    static int NumOfLevelsCompleted();
    bool HasAlreadyWonLevel(int levelIndex) const;
    void MarkLevelAsWon(int levelIndex);
    void JustWonLevel(int levelIndex);  // the last of an island, for the first time
    // The creature that it freed, once: also one whose moment was missed because the game had ended.
    void ShowUnlockedCharacter();
    int NumOfUnlockedCharacters() const { return unlockedCharacters.Value(); }

    // Gives the stars of the score; the best are kept.
    int CalculateCachedStarsForLevelWithScore(int levelIndex, int score);
    int GetCachedStarsForLevel(int levelIndex) const;
    void ResetCachedStarsForLevel(int levelIndex);
    void ResetCachedStars();
    int NumOfStarsForIsland(int island) const;
    int NumOfStarsInAllIslands() const;
    bool HasAlreadyGotAllStarsForIsland(int island) const;
    void GotAllStarsForIsland(int island);

    // A leaderboard has the id of its map node.
    int GetBestScoreForLeaderBoard(int id) const;
    int GetBestScoreForLevel(int levelIndex) const;
    bool SetBestScoreForLeaderBoard(int id, int score);  // whether it is a new best

    void ResetForNewPlayer();

    void OnBegin() override;

  private:
    static void MendFurthestLevel();
    void CheckIfUnlockedCharacter(int numOfLevelsCompleted, bool shouldShowUnlockedCharacterDialog);
    void OnLevelsCompleted(const Notification& note);
    void OnSelectedNode(const Notification& note);
    void OnGameStart();
    void OnGameLost();
    void OnPurchase();
    void OnSpentCoins(const Notification& note);

    int lastGameStars = 0;
    double levelTimeStart = 0;
    SecureIntValue unlockedCharacters{"FGBSBffd234", 7741, 17};
};
