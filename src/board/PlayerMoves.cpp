// The player's side of a running level: swaps, words, and the answer to the continue offer.
#include <algorithm>
#include <array>
#include <cstdlib>

#include "board/ScoreTable.h"
#include "board/TilePuzzleController.h"
#include "board/WordJudge.h"

namespace {

// A letter rises and falls back onto its tile; each starts a little after the one before it.
constexpr double letterFlightSeconds = 0.65;
constexpr double secondsBetweenLetters = 0.05;
constexpr double secondsAfterLastLetter = 0.2;

}  // namespace

bool TilePuzzleController::IsAwaitingPlayer() const {
    return CurrentStateID() == TilePuzzleStateID::Idle && !isMoveUnderWay && !machine.IsHeld();
}

// --- Swaps
// --------------------------------------------------------------------------------------------------------------

SwapResult TilePuzzleController::Swap(GridVector from, GridVector direction) {
    if (!IsAwaitingPlayer() || std::abs(direction.x) + std::abs(direction.y) != 1) return SwapResult::Unknown;
    PlaceHolder* first = grid.GetTilePlaceHolder(from);
    PlaceHolder* second = grid.GetTilePlaceHolder(from + direction);
    if (!first || !second || first->isChained || second->isChained || !first->tile) return SwapResult::Unknown;
    if (first->tile->IsLetter()) return SwapResult::Unknown;  // a touch selects it for a word
    previousSwipeDirection = direction;
    if (!second->tile) return SwapResult::Unknown;

    Tile& a = *first->tile;
    Tile& b = *second->tile;
    SwapTiles(a, b);
    SwapResult outcome = SwapResult::Succeeded;
    if (effects.PrepareCombo(a, b)) {
        outcome = SwapResult::SwappedSpecialTile;
    } else if (!matcher.HasMatches()) {
        SwapTiles(a, b);
        outcome = SwapResult::Failed;
    }
    isMoveUnderWay = true;
    listener.SwapStarted(a, b, outcome);
    routines.Start(AnimateSwap(&a, &b, outcome));
    return outcome;
}

void TilePuzzleController::SwapTiles(Tile& a, Tile& b) {
    isSwipingEnabled = false;
    PlaceHolder& cellA = *a.currentHolder;
    PlaceHolder& cellB = *b.currentHolder;
    grid.UnSetTile(cellB);
    grid.SetTile(cellB, a);
    grid.UnSetTile(cellA);
    grid.SetTile(cellA, b);
}

Routine TilePuzzleController::AnimateSwap(Tile* a, Tile* b, SwapResult outcome) {
    co_await Seconds(start.settings.TileSwapTime);
    if (outcome == SwapResult::Failed) co_await Seconds(start.settings.TileSwapTime);
    CompleteSwap(*a, *b, outcome);
}

void TilePuzzleController::CompleteSwap(Tile& a, Tile& b, SwapResult outcome) {
    isMoveUnderWay = false;
    isSwipingEnabled = true;
    if (outcome == SwapResult::Failed) {
        listener.SwapEnded(a, b, outcome);
        return;
    }
    const bool isCombo = outcome == SwapResult::SwappedSpecialTile;
    if (isCombo) {
        QueueTileForDeletion(&a);
        QueueTileForDeletion(&b);
        RemoveTiles();
    }
    listener.SwapEnded(a, b, outcome);
    letters.BreakExpired();
    FreeSwappedCages(a, b);
    ReduceMoves();
    if (isCombo) isSwipingEnabled = false;
    SetTransition(isCombo ? TilePuzzleTransition::RemovedTiles : TilePuzzleTransition::ProcessTiles);
}

void TilePuzzleController::FreeSwappedCages(Tile& a, Tile& b) {
    for (Tile* tile : {&a, &b}) {
        if (tile->IsCage() && CanDropToBottom(tile->currentHolder->gridCoord)) FreeCage(*tile, TileExit::FreedBySwap);
    }
}

// --- Words
// --------------------------------------------------------------------------------------------------------------

bool TilePuzzleController::IsLetterSelectable(GridVector cell) const {
    const PlaceHolder* holder = grid.GetTilePlaceHolder(cell);
    return holder && !holder->isChained && holder->tile && holder->tile->IsLetter();
}

bool TilePuzzleController::SubmitWord(std::span<const WordLetter> word) {
    if (!IsAwaitingPlayer() || word.empty()) return false;
    ReduceMoves();
    std::string text;
    for (const WordLetter& letter : word) text += letter.letter;

    if (!start.words || !start.words->IsWordValid(text)) {
        statistics.wordsSpelledIncorrectly.push_back(text);
        listener.WordDoesNotExist(text);
        RemoveTiles();
        SetTransition(TilePuzzleTransition::RemovedTiles);
        letters.BreakExpired();
        return true;
    }
    isMoveUnderWay = true;
    isSwipingEnabled = false;
    for (const WordLetter& letter : word) {
        if (!letter.tile) continue;
        letter.tile->isLetterPartOfLastWord = true;
        QueueTileForDeletion(letter.tile);
    }
    statistics.wordsSpelled.push_back(text);
    statistics.wordsSpelledScores.push_back(ScoreOf(word));
    listener.WordAccepted(text);
    letters.BreakExpired();
    routines.Start(FlyWordHome({word.begin(), word.end()}));
    return true;
}

int TilePuzzleController::ScoreOf(std::span<const WordLetter> word) const {
    int sum = 0;
    for (const WordLetter& letter : word) {
        sum += ScoreTable::GetScore(GetStatTypeForLetter(letter.letter), alphabet) *
               (letter.tile ? letter.tile->multiplier : 1);
    }
    return sum;
}

// Each letter scores as it lands; the tiles leave together after the last.
Routine TilePuzzleController::FlyWordHome(std::vector<WordLetter> word) {
    std::string text;
    for (size_t i = 0; i < word.size(); ++i) {
        co_await Seconds(i == 0 ? letterFlightSeconds : secondsBetweenLetters);
        text += word[i].letter;
        if (word[i].tile) {
            letters.GiveScoreForRemovingLetter(*word[i].tile, LetterTiles::Credit::ScoreAndCrew);
        } else {
            AddToScore(GetStatTypeForLetter(word[i].letter), 1, {});
        }
    }
    co_await Seconds(secondsAfterLastLetter);
    isMoveUnderWay = false;
    listener.WordMatched(text);
    RemoveTiles();
    SetTransition(TilePuzzleTransition::RemovedTiles);
    objectives.CountWord(text);
}

bool TilePuzzleController::RemoveWithoutWord(std::span<Tile* const> tiles) {
    if (!IsAwaitingPlayer()) return false;
    for (Tile* tile : tiles) {
        if (!tile->IsOnBoard() || tile->IsCage()) continue;
        grid.UnSetTile(*tile->currentHolder);
        tile->isQueuedForRemoval = true;
        tilesForRemoval.push_back(tile);
        HitNeighbours(*tile);
    }
    RemoveTiles();
    SetTransition(TilePuzzleTransition::RemovedTiles);
    return true;
}

// --- The continue offer
// -------------------------------------------------------------------------------------------------

void TilePuzzleController::OfferToContinue() {
    isOfferOpen = true;
    listener.OfferToContinuePlaying();
}

void TilePuzzleController::ContinueWith(int extraMoves) {
    if (!std::exchange(isOfferOpen, false)) return;
    AddMoves(extraMoves);
    SetTransition(TilePuzzleTransition::StillPlaying);
}

void TilePuzzleController::GiveUp() {
    if (!std::exchange(isOfferOpen, false)) return;
    routines.Start(ShowEndOfGameAnimations(TilePuzzleTransition::LoseGame));
}
