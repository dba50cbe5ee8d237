/*
 * Carries out the player's swaps and words on the board. Swap and SubmitWord begin only while
 * IsAwaited holds; a move that takes time sets isUnderWay, and its routine clears it at the end. A
 * swap changes the grid at once and the routine only waits for the picture to catch up, so a
 * failed one is already undone when its animation starts. The tiles of an accepted word are queued
 * at once but removed only after the letters have landed.
 */
#include "board/PlayerMoves.h"

#include <cstdlib>
#include <string>

#include "board/ScoreTable.h"
#include "board/TilePuzzleController.h"
#include "board/WordJudge.h"
#include "core/messages/NotificationType.h"
#include "levels/Letters.h"

namespace {

// A letter rises and falls back onto its tile; each starts a little after the one before it.
constexpr double letterUpSeconds = 0.4;
constexpr double letterSlamSeconds = 0.25;
constexpr double secondsBetweenLetters = 0.05;
constexpr double secondsAfterLastLetter = 0.2;
constexpr double secondsBetweenBlockers = 0.025;

int ScoreOf(std::span<const WordLetter> word, const Letters& alphabet) {
    int sum = 0;
    for (const WordLetter& letter : word) {
        // A joker counts once; a letter worth 4 on a tile with multiplier 3 adds 12.
        const int multiplier = letter.tile ? letter.tile->multiplier : 1;
        sum += ScoreTable::GetScore(GetStatTypeForLetter(letter.letter), alphabet) * multiplier;
    }
    return sum;
}

// Counted from the start of the word: about 0.65 seconds for the first letter and 0.8 for the
// fourth, each part turned into ticks.
int LandingTick(size_t letterIndex) {
    const int flight = TilePuzzleController::Ticks(letterUpSeconds) + TilePuzzleController::Ticks(letterSlamSeconds);
    const double delay = static_cast<double>(letterIndex) * secondsBetweenLetters;
    return flight + (letterIndex ? TilePuzzleController::Ticks(delay) : 0);
}

}  // namespace

bool PlayerMoves::IsAwaited() const {
    // Idle alone isn't enough, because a swap or word in progress passes on its transition only
    // when it ends.
    return level.CurrentStateID() == TilePuzzleStateID::Idle && !isUnderWay && !level.machine.IsHeld();
}

// --- Swaps

SwapResult PlayerMoves::Swap(GridVector from, GridVector direction) {
    // Only a step to a direct neighbour passes: (1, 0) adds up to 1, while (1, 1) gives 2 and (0,
    // 0) gives 0.
    if (!IsAwaited() || std::abs(direction.x) + std::abs(direction.y) != 1) return SwapResult::Unknown;
    PlaceHolder* first = level.grid.GetTilePlaceHolder(from);
    PlaceHolder* second = level.grid.GetTilePlaceHolder(from + direction);
    if (!first || !second || first->isChained || second->isChained || !first->tile) return SwapResult::Unknown;
    if (first->tile->IsLetter()) return SwapResult::Unknown;  // a touch selects it for a word
    // Remembered from here on, even if the next check refuses the swap.
    previousSwipeDirection = direction;
    if (!second->tile || !first->tile->isEnabled || !second->tile->isEnabled) return SwapResult::Unknown;

    Tile& a = *first->tile;
    Tile& b = *second->tile;
    // The tiles change places before the search, since HasMatches has to judge the board as it
    // would be after the swap.
    SwapTiles(a, b);
    SwapResult outcome = SwapResult::Succeeded;
    // Asked before the matches, as a combo is valid without one.
    if (level.effects.PrepareCombo(a, b)) {
        outcome = SwapResult::SwappedSpecialTile;
    } else if (!level.matcher.HasMatches()) {
        SwapTiles(a, b);
        outcome = SwapResult::Failed;
    }
    isUnderWay = true;
    level.listener.SwapStarted(a, b, outcome);
    level.routines.Start(AnimateSwap(&a, &b, outcome));
    return outcome;
}

void PlayerMoves::SwapTiles(Tile& a, Tile& b) {
    // Stays off until CompleteSwap or AnimateSwitch turns it on again, so whoever calls this for
    // good must start one of their routines.
    level.isSwipingEnabled = false;
    PlaceHolder& cellA = *a.currentHolder;
    PlaceHolder& cellB = *b.currentHolder;
    level.grid.UnSetTile(cellB);
    level.grid.SetTile(cellB, a);
    level.grid.UnSetTile(cellA);
    level.grid.SetTile(cellA, b);
}

Routine PlayerMoves::AnimateSwap(Tile* a, Tile* b, SwapResult outcome) {
    const double leg = level.start.settings.TileSwapTime;
    co_await Seconds(leg);
    // A failed swap goes there and back, so at 0.1 seconds a leg it takes 0.2.
    if (outcome == SwapResult::Failed) co_await Seconds(leg);
    CompleteSwap(*a, *b, outcome);
}

void PlayerMoves::CompleteSwap(Tile& a, Tile& b, SwapResult outcome) {
    isUnderWay = false;
    level.isSwipingEnabled = true;
    if (outcome == SwapResult::Failed) {
        // A failed swap costs no move and passes on no transition, as the grid is as it was
        // before.
        level.listener.SwapEnded(a, b, outcome);
        return;
    }
    const bool isCombo = outcome == SwapResult::SwappedSpecialTile;
    if (isCombo) {
        level.QueueTileForDeletion(&a);
        level.QueueTileForDeletion(&b);
        level.RemoveTiles();
    }
    level.listener.SwapEnded(a, b, outcome);
    level.tutorial.Hear(NotificationType::SuccessfulTileSwap);
    level.letters.BreakExpired();
    FreeSwappedCages(a, b);
    level.progress.ReduceMoves();
    if (isCombo) level.isSwipingEnabled = false;
    // The tiles of a combo have already gone through RemoveTiles, while those of a plain swap
    // still have matches to be processed.
    level.SetTransition(isCombo ? TilePuzzleTransition::RemovedTiles : TilePuzzleTransition::ProcessTiles);
}

void PlayerMoves::FreeSwappedCages(Tile& a, Tile& b) {
    // Either tile may be a cage that the swap has brought to where it can drop out.
    for (Tile* tile : {&a, &b}) {
        if (tile->IsCage() && level.grid.CanDropToBottom(tile->currentHolder->gridCoord)) {
            level.FreeCage(*tile, TileExit::FreedBySwap);
        }
    }
}

// Exchanges two tiles without asking for a match and without taking a move. Both must lie in a
// cell, as SwapTiles follows their holders.
void PlayerMoves::SwitchTiles(Tile& a, Tile& b) {
    SwapTiles(a, b);
    isUnderWay = true;
    level.listener.SwapStarted(a, b, SwapResult::Succeeded);
    level.routines.Start(AnimateSwitch());
}

// A creature that has come to the bottom then drops out.
Routine PlayerMoves::AnimateSwitch() {
    co_await Seconds(level.start.settings.TileSwapTime);
    isUnderWay = false;
    level.isSwipingEnabled = true;
    level.SetTransition(TilePuzzleTransition::RemovedTiles);
}

// --- Words

bool PlayerMoves::IsLetterSelectable(GridVector cell) const {
    if (level.ending.HasBegun()) return false;
    const PlaceHolder* holder = level.grid.GetTilePlaceHolder(cell);
    return holder && !holder->isChained && holder->tile && holder->tile->IsLetter() && holder->tile->isEnabled;
}

bool PlayerMoves::TakesWord(std::size_t letters) const {
    return letters >= LetterSelection::MIN_WORD_LENGTH && IsAwaited() && level.tutorial.TakesWords();
}

bool PlayerMoves::IsRight(std::string_view text) const {
    // A word that the tutorial teaches passes without a dictionary, so a lesson also works where
    // words is null.
    return level.tutorial.IsTaught(text) || (level.start.words && level.start.words->IsWordValid(text));
}

// True means that the word was dealt with, not that it was right. One that the lesson doesn't
// expect costs nothing, a right one costs a move, and a wrong one costs a move only outside a
// tutorial.
bool PlayerMoves::SubmitWord(std::span<const WordLetter> word) {
    if (!TakesWord(word.size())) return false;
    std::string text;
    for (const WordLetter& letter : word) text += letter.letter;
    if (!level.tutorial.IsWordWhatIsBeingExpected(text)) {
        level.listener.WrongWordInTutorial();
    } else if (IsRight(text)) {
        // Paid before the letters score, so the move that meets the last goal still counts in
        // movesDone.
        level.progress.ReduceMoves();
        AcceptWord(text, word);
    } else {
        if (!level.tutorial.IsRunning()) level.progress.ReduceMoves();
        RefuseWord(text);
    }
    return true;
}

void PlayerMoves::RefuseWord(std::string_view text) {
    level.progress.statistics.wordsSpelledIncorrectly.emplace_back(text);
    level.listener.WordDoesNotExist(text);
    level.RemoveTiles();
    level.SetTransition(TilePuzzleTransition::RemovedTiles);
    level.letters.BreakExpired();
}

void PlayerMoves::AcceptWord(std::string_view text, std::span<const WordLetter> word) {
    isUnderWay = true;
    level.isSwipingEnabled = false;
    for (const WordLetter& letter : word) {
        // A joker has nothing to remove from the board; it scores later, in FlyWordHome.
        if (!letter.tile) continue;
        letter.tile->isLetterPartOfLastWord = true;
        level.QueueTileForDeletion(letter.tile);
    }
    level.progress.statistics.wordsSpelled.emplace_back(text);
    level.progress.statistics.wordsSpelledScores.push_back(ScoreOf(word, Letters::Of(level.start.language)));
    level.listener.WordAccepted(text);
    level.letters.BreakExpired();
    // The routine gets a copy of its own, because the span may point to letters that are gone once
    // the caller returns.
    level.routines.Start(FlyWordHome({word.begin(), word.end()}));
}

// Each letter scores as it lands; the tiles leave together after the last.
Routine PlayerMoves::FlyWordHome(std::vector<WordLetter> word) {
    std::string text;
    for (size_t i = 0; i < word.size(); ++i) {
        // Waits for the difference between two landing times counted from the start, so that
        // rounding to ticks doesn't add up over a long word.
        const int ticks = i == 0 ? LandingTick(0) : LandingTick(i) - LandingTick(i - 1);
        co_await Seconds(ticks * TilePuzzleController::tickSeconds);
        text += word[i].letter;
        if (word[i].tile) {
            level.letters.GiveScoreForRemovingLetter(*word[i].tile, LetterTiles::Credit::ScoreAndCrew);
        } else {
            level.progress.AddToScore(GetStatTypeForLetter(word[i].letter), 1, placeOfWord);
        }
    }
    co_await Seconds(secondsAfterLastLetter);
    isUnderWay = false;
    level.listener.WordMatched(text);
    level.tutorial.Hear(NotificationType::WordMatched);
    level.RemoveTiles();
    level.SetTransition(TilePuzzleTransition::RemovedTiles);
    level.progress.objectives.CountWord(text);
}

// Clears the given tiles at no cost in moves and without counting a word. Cages stay, and tiles
// that have already left the board are passed over.
bool PlayerMoves::RemoveWithoutWord(std::span<Tile* const> tiles) {
    if (!IsAwaited()) return false;
    for (Tile* tile : tiles) {
        if (!tile->IsOnBoard() || tile->IsCage()) continue;
        tile->removalEffect = RemovalEffect::None;
        level.TakeOffBoard(*tile);
    }
    level.RemoveTiles();
    level.SetTransition(TilePuzzleTransition::RemovedTiles);
    return true;
}

// --- Blockers

Routine PlayerMoves::RemoveAllBlockers() {
    // All blockers are gathered before the first is hit, because the hits are spread over time and
    // may change what a cell holds.
    std::vector<PlaceHolder*> blockers;
    for (PlaceHolder& cell : level.grid.Board()) {
        if (cell.holderType == PlaceHolderType::Blocker) blockers.push_back(&cell);
    }
    if (blockers.empty()) {
        level.listener.Reached(LevelMoment::NoBlockersFound);
        // Leaves before isUnderWay is set, so the board goes on waiting for the player.
        co_return;
    }
    isUnderWay = true;
    for (PlaceHolder* cell : blockers) {
        level.ReduceTiersLeft(*cell);
        level.listener.LightningStruck(nullptr, cell->gridCoord);
        // The strikes follow each other: 40 blockers take about a second, during which isUnderWay
        // keeps other moves out.
        co_await Seconds(secondsBetweenBlockers);
    }
    isUnderWay = false;
    level.SetTransition(TilePuzzleTransition::RemovedTiles);
}
