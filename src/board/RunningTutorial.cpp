/*
 * Walks through a level's lesson one step at a time. Tick waits until the player is awaited and
 * calls Begin, which opens the tiles that the step needs and closes the others; Hear ends the step
 * on the event it waits for, and a later Tick begins the next. A null lesson means that nothing is
 * taught, and TakesWords then holds nothing back.
 */
#include "board/RunningTutorial.h"

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationType.h"

using enum NotificationType;
using Action = TutorialStep::ActionType;

RunningTutorial::RunningTutorial(TilePuzzleController& ownLevel) : level(ownLevel) {
    const LevelTutorial* own = level.start.isEndless ? nullptr : level.levelTemplate.tutorial;
    if (own && !own->steps.empty()) lesson = own;
}

bool RunningTutorial::TakesWords() const {
    if (!IsLeading()) return true;
    return hasBegun && (Step().actionType == Action::SelectLetters || Step().EndsOn(WordMatched));
}

bool RunningTutorial::GivesLettersBack() const {
    return !IsLeading() || (hasBegun && Step().actionType == Action::SelectLetters);
}

// Needs a running lesson, as it reads the lesson's letters without a check. Each letter in the
// buffer is dealt once.
char RunningTutorial::NextLetter() {
    const std::string& letters = lesson->characterBuffer[level.start.language];
    return lettersDealt < letters.size() ? letters[lettersDealt++] : '\0';
}

void RunningTutorial::Start() {
    constexpr double secondsToLook = 0.3;
    hasStarted = true;
    firstTick = level.Now() + level.Ticks(secondsToLook);
}

void RunningTutorial::Tick() {
    if (!lesson || !hasStarted || hasBegun || level.Now() < firstTick) return;
    if (level.ending.HasBegun()) {
        // Dropped without Finish: no start boosts and no TutorialEnded once the ending has begun.
        lesson = nullptr;
    } else if (level.player.IsAwaited()) {
        Begin();
    }
}

void RunningTutorial::Begin() {
    if (stepIndex >= lesson->steps.size()) return Finish();
    if (Step().actionType == Action::RemoveTiles) {
        level.effects.RemoveTilesOfColor(Step().removedColor);
        // hasBegun stays false, so the next step waits for a later Tick that finds the player
        // awaited.
        ++stepIndex;
        return;
    }
    if (Step().IsAboutFriends() && !level.start.canAskFriends) {
        ++stepIndex;
        return;
    }
    hasBegun = true;
    ExpectWord();
    for (PlaceHolder& cell : level.grid.Board()) {
        if (cell.tile) cell.tile->isEnabled = IsOpen(*cell.tile);
    }
    level.listener.TutorialStepBegan(Step());
    if (Step().playsOn) level.hints.ShowHint();
}

// The step that sends the word follows the one that spells it.
void RunningTutorial::ExpectWord() {
    const TutorialStep& step = Step();
    // Spelling c, a, t in one step leaves "cat" here for a next step that ends on WordMatched;
    // other steps start from an empty word.
    if (!step.EndsOn(WordMatched) || step.playsOn) exactWord.clear();
    if (step.actionType == Action::SelectLetters) {
        for (const GridVector cell : step.highlightTiles) {
            if (const Tile* tile = level.grid.GetTile(cell)) exactWord += tile->letter;
        }
    }
    for (const std::string& word : {exactWord, step.exactWord[level.start.language]}) {
        if (!word.empty()) taughtWords.push_back(word);
    }
}

bool RunningTutorial::IsOpen(const Tile& tile) const {
    const TutorialStep& step = Step();
    const GridVector cell = tile.currentHolder->gridCoord;
    if (step.playsOn) return true;
    if (step.actionType == Action::SelectLetters) return std::ranges::count(step.highlightTiles, cell) > 0;
    if (step.actionType != Action::Swipe) return false;
    return cell == step.swipeFrom || cell == step.swipeTo || std::ranges::count(step.otherSwipes, cell) > 0;
}

void RunningTutorial::Hear(NotificationType type) {
    if (!lesson || !hasBegun || !Step().EndsOn(type)) return;
    // With "cat" expected, "ca" doesn't end the step.
    if (type == WordBeingBuiltUpdate && level.word.Word() != exactWord) return;
    Next();
}

void RunningTutorial::Next() {
    ++stepIndex;
    hasBegun = false;
    level.hints.StopHint();
    level.listener.TutorialStepEnded();
}

void RunningTutorial::Finish() {
    if (!lesson) return;
    // Cleared first, so that IsLeading is false and tiles created from here on, by the boosts too,
    // are enabled.
    lesson = nullptr;
    hasBegun = false;
    exactWord.clear();
    for (PlaceHolder& cell : level.grid.Board()) {
        if (cell.tile) cell.tile->isEnabled = true;
    }
    level.ApplyStartBoosts();
    level.listener.TutorialEnded();
    if (level.player.IsAwaited()) level.hints.ShowHint();
}
