// The level that the player has chosen, and its play from the launch to the frozen result.
#pragma once

#include <functional>
#include <optional>

#include "board/LevelStart.h"
#include "core/SingleInstance.h"
#include "play/launch/PlayedLevel.h"

class Notification;

class LevelLauncher : public SingleInstance<LevelLauncher> {
  public:
    int CurrentLevelIndex() const { return levelIndex; }  // -1 for the gate
    const LevelTemplate& CurrentLevel() const { return currentLevel; }
    bool IsPlayingALevel() const;
    bool IsCharacterLockedForCurrentIsland() const;
    // None before the first level was decided, and while one runs.
    const std::optional<PlayedLevel>& LastPlay() const { return lastPlay; }

    // The running level as it stands: given up now, it would be lost.
    std::optional<PlayedLevel> SummarizeRunningLevel() const;

    void SelectLevel(int mapNode);
    void LaunchLevelForEndless(int mapNode);  // the next board of a game that goes on

    // A game that ended amid the bonuses had won: recorded before anything asks how far the player is, and settled with
    // the features once their settings tell which are on.
    void FinishInterruptedWin();
    static void SettleInterruptedWin();

    static inline std::function<bool()> isEndless = [] { return false; };  // what begins now

    void OnBegin() override;

  private:
    LevelStart PrepareStart() const;
    void OnSelectedMapNode(const Notification& note);
    void OnLaunchLevel();
    void CountGains(PlayedLevel& play);
    void KeepWin();
    Routine KeepWinWhilePlaying();
    void OnGameEnded();
    void OnKillLevel();
    static std::optional<PlayedLevel> ReadWin(const std::string& stored);
    static void Settle(PlayedLevel& play);
    static void SettleFeatures(const PlayedLevel& play);
    static void Advance(int wonLevel);
    static void RecordWin(PlayedLevel& play);
    static void RecordLoss(const PlayedLevel& play);
    static void BankCoins(PlayedLevel& play);

    int levelIndex = 0;
    LevelTemplate currentLevel;
    std::optional<PlayedLevel> lastPlay;
    std::map<std::string, int, std::less<>> gains;  // of the running level, from its last goal on
    RoutineId winKeeper{};
};
