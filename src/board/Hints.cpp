/*
 * Picks a possible move and repeats it until told to stop. ShowHint keeps the tiles in currentHint
 * and starts a routine that hands them to the listener after 3 seconds, then every 5.
 */
#include "board/Hints.h"

#include <algorithm>

#include "board/TilePuzzleController.h"
#include "board/WordJudge.h"

namespace {

constexpr double secondsToFirstHint = 3;
constexpr double secondsBetweenHints = 5;

}  // namespace

void Hints::ShowHint() {
    // Ends the loop of the former hint, so that two never run side by side.
    StopHint();
    if (level.tutorial.IsLeading()) return;
    if (const auto swap = level.matcher.GetHint()) {
        currentHint.assign(1, level.grid.GetTile(swap->holder));
    } else if (currentHint = FindWord(); currentHint.empty()) {
        level.SetTransition(TilePuzzleTransition::NoMoreMatches);
        return;
    }
    loop = level.routines.Start(ShowAgainAndAgain());
}

void Hints::StopHint() { level.routines.Stop(loop); }

// Each tile serves once, also for a word with a double letter.
std::vector<const Tile*> Hints::FindWord() const {
    if (!level.start.words) return {};
    std::vector<Tile*> tiles = level.grid.FindSelectableLetters();
    std::string letters;
    for (const Tile* tile : tiles) letters += tile->letter;
    const std::string word = level.start.words->Get3LetterWordThatCanBeFormedWith(letters);
    std::vector<const Tile*> found;
    for (char letter : word) {
        const auto tile = std::ranges::find(tiles, letter, &Tile::letter);
        // A letter with no tile left is passed over, so the result can be shorter than the word.
        if (tile == tiles.end()) continue;
        found.push_back(*tile);
        tiles.erase(tile);
    }
    return found;
}

Routine Hints::ShowAgainAndAgain() {
    co_await Seconds(secondsToFirstHint);
    while (true) {
        // The hint holds bare pointers, so StopHint must come before its tiles are destroyed.
        level.listener.HintShown(currentHint);
        co_await Seconds(secondsBetweenHints);
    }
}
