// What the level teaches, while it runs: it leads the player from step to step, and closes whatever a step doesn't ask
// for. A step begins when the board is at rest.
#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <vector>

#include "levels/LevelTutorial.h"

struct Tile;
class TilePuzzleController;

class RunningTutorial {
  public:
    explicit RunningTutorial(TilePuzzleController& ownLevel);

    bool IsRunning() const { return lesson != nullptr; }
    // Not while the player may do anything.
    bool IsLeading() const { return lesson && !(hasBegun && Step().playsOn); }
    // None between two steps.
    const TutorialStep* CurrentStep() const { return lesson && hasBegun ? &Step() : nullptr; }
    int CurrentStepIndex() const { return static_cast<int>(stepIndex); }

    const std::string& ExactWord() const { return exactWord; }  // empty where none is asked for
    bool IsWordWhatIsBeingExpected(std::string_view word) const { return exactWord.empty() || word == exactWord; }
    // What a lesson lets the player spell is a word, whatever a newer dictionary says.
    bool IsTaught(std::string_view word) const { return std::ranges::count(taughtWords, word) > 0; }
    bool TakesWords() const;
    bool GivesLettersBack() const;  // to those who spell something else
    char NextLetter();              // 0: whatever the bag gives

    void Start();
    void Tick();
    void Hear(NotificationType type);  // something that a step may wait for
    void Finish();                     // also before its end: the player knows it all

  private:
    const TutorialStep& Step() const { return lesson->steps[stepIndex]; }
    bool IsOpen(const Tile& tile) const;
    void Begin();
    void Next();
    void ExpectWord();

    TilePuzzleController& level;
    const LevelTutorial* lesson = nullptr;
    std::size_t stepIndex = 0;
    bool hasStarted = false;
    bool hasBegun = false;  // the step
    int firstTick = 0;
    std::size_t lettersDealt = 0;
    std::string exactWord;  // from its first letter until it is sent
    std::vector<std::string> taughtWords;
};
