// The endless mode: rounds against a rival. Each spells a word of the same length, the dearer one takes the round, and
// a lost round costs a heart. All of it is decided here; the pictures in this folder only follow.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "core/states/FSMSystem.h"

class Notification;
struct Tile;

enum class EndlessModeState {
    Null,
    PlayerFormingWord,
    PhoenixWaitingForIdleBoard,
    PhoenixThinking,
    PhoenixFormingWord
};
enum class EndlessModeTransition { Null, WordSubmitted, NoWordFound, BoardIdled, PhoenixFoundWord };

// A comparison, in seconds from its start. The panel shows what is told here.
namespace EndlessComparison {
inline constexpr double phoenixScore = 0.5;
inline constexpr double playerScore = 1;
inline constexpr double verdict = 1.5;
inline constexpr double leaves = 3;
inline constexpr double ends = 3.75;
}  // namespace EndlessComparison

class EndlessModeManager : public SingleInstance<EndlessModeManager> {
  public:
    static constexpr int LEVEL_INDEX_FOR_ENDLESS_MODE = 12;  // the map node that it begins with
    static constexpr int ENDLESS_LEADERBOARD_ID = -99999;
    static constexpr int LEVEL_NUMBER_WHEN_TO_ENABLE = 5;
    static constexpr int CHANGE_LEVEL_THRESHOLD = 10;
    static constexpr int MaxLives = 3;
    static constexpr int roundsForALife = 10;  // won in a row

    static bool IsEndlessEnabled();
    static bool IsPlayingEndlessMode();
    static bool HasJustPlayedEndlessMode();  // until another level starts
    static bool IsPhoenixTurn();
    static bool IsPhoenixWord();  // the one that is being accepted
    // The board changes in the middle of a game: GameStart begins no new one.
    static bool HasNewBoard();
    // Board, word and power-ups are not the player's: the rival plays, words are compared, or the board is changed.
    static bool HasPlayerToWait();

    void Play();
    void DeInit();

    int LivesLeft() const { return livesLeft; }
    int ConsecutiveWonRounds() const { return consecutiveWonRounds; }
    int RoundNumber() const { return roundNumber; }
    std::string RoundText() const;  // "Round 7"
    int PlayerWordScore() const { return playerWordScore; }
    int PhoenixWordScore() const { return phoenixWordScore; }
    bool IsPhoenixOnStage() const { return isPhoenixOnStage; }
    bool IsComparing() const { return isComparing; }

    // What the comparison decides.
    void SetLivesLeft(int lives);
    void NextRound(bool won);

    void OnBegin() override;
    void OnUpdate() override;
    void OnDestroy() override;

  private:
    using Machine = FSMSystem<EndlessModeTransition, EndlessModeState>;

    void BuildMachine();
    void Perform(EndlessModeTransition transition);
    bool Is(EndlessModeState state) const { return fsm && fsm->CurrentStateID() == state; }

    void OnGameStart();
    void OnWordMatched(const Notification& note);
    void OnPuzzleIdle() { Perform(EndlessModeTransition::BoardIdled); }
    void OnAnsweredOffer(const Notification& note);
    void OnGameLost();
    void OnBoardDoorClosed();

    void SetConsecutiveWonRounds(int rounds);
    Routine GainLives(int first);
    Routine AnnounceRound();
    Routine LoadNextRandomLevel();

    // The rival's turn.
    Routine PlayPhoenixTurn();
    void Search(std::string letters);
    std::string ChooseWord() const;
    Routine SelectLetters(std::string word, std::vector<Tile*> tiles);
    Routine LoseWithoutWord();
    Routine CompareWords();

    void StopFastForward();

    std::unique_ptr<Machine> fsm;  // none: the mode isn't played
    bool hasJustPlayed = false;
    int livesLeft = MaxLives;
    int consecutiveWonRounds = 0;
    int roundNumber = 0;
    int nextLevelChange = CHANGE_LEVEL_THRESHOLD;
    std::string playerWord;
    int playerWordScore = 0;
    int phoenixWordScore = 0;

    int searches = 0;  // the answer to an earlier one is dropped
    std::optional<std::vector<std::string>> foundWords;
    bool isPhoenixOnStage = false;
    bool canFastForward = false;  // there is nothing to do but watch
    bool isComparing = false;
    bool isChangingLevel = false;
};
