/*
 * Keeps a progress record for each objective of the level and advances it as tiles, words and
 * creatures are reported. Each event is offered to every record, so one event can advance several
 * objectives. The listener is told of a change by the record's index, which follows the order of
 * the given objectives. Records point to those objectives, which must therefore outlive this
 * object.
 */
#include "board/objectives/LevelObjectives.h"

#include <algorithm>
#include <limits>

#include "board/LevelListener.h"
#include "levels/ObjectiveTraits.h"

LevelObjectives::LevelObjectives(std::span<const LevelObjective> objectives, LevelListener& ownListener)
    : listener(ownListener) {
    for (const LevelObjective& objective : objectives) progress.push_back({&objective});
}

void LevelObjectives::Add(ObjectiveProgress& one) {
    // Stops at 255 instead of wrapping to 0, which would undo a met objective. The index comes
    // from the address, so the argument must be an element of progress.
    if (one.actual < std::numeric_limits<uint8_t>::max()) ++one.actual;
    listener.ObjectiveChanged(static_cast<int>(&one - progress.data()));
}

void LevelObjectives::CountTile(LevelObjectiveType type, TileColor color) {
    for (ObjectiveProgress& one : progress) {
        if (one.objective->type == type && CountsColor(*one.objective, color)) Add(one);
    }
}

void LevelObjectives::CountFreedCage() {
    for (ObjectiveProgress& one : progress) {
        if (TraitsOf(one.objective->type).counted == Counted::FreedCreatures) Add(one);
    }
}

void LevelObjectives::CountWord(std::string_view word) {
    for (ObjectiveProgress& one : progress) {
        if (DoesWordCount(*one.objective, word)) Add(one);
    }
}

// Tells whether the new tile should be a cage. With a frequency of 4, four tiles pass and the
// fifth is due. Releases are counted apart from freed creatures and stop at the target, so cages
// still on the board are not replaced by extra ones.
bool LevelObjectives::CountNewTile() {
    bool isCageDue = false;
    for (ObjectiveProgress& one : progress) {
        if (TraitsOf(one.objective->type).counted != Counted::FreedCreatures) continue;
        if (++one.newTileCount <= one.objective->frequencyForBringToBottom) continue;
        one.newTileCount = 0;
        if (one.releasedCount >= one.objective->targetValue) continue;
        ++one.releasedCount;
        isCageDue = true;
        listener.ObjectiveChanged(static_cast<int>(&one - progress.data()));
    }
    return isCageDue;
}

// True for a level without objectives.
bool LevelObjectives::AreAllMet() const { return std::ranges::all_of(progress, &ObjectiveProgress::IsMet); }

bool LevelObjectives::DoesWordCount(const LevelObjective& objective, std::string_view word) {
    const std::string_view text = objective.text;
    switch (objective.type) {
        case LevelObjectiveType::NumOfXLetterWords:
            // A minimum: with a length of 4, a word of five letters counts too.
            return std::ssize(word) >= objective.wordLength;
        case LevelObjectiveType::NumOfWordsWithLetter:
            return word.find(text) != word.npos;
        case LevelObjectiveType::NumOfWordsStartingWithLetter:
            return word.starts_with(text);
        case LevelObjectiveType::FindSpecificWord:
            return word == text;
        case LevelObjectiveType::NumOfWordsWithTwoLetters: {
            if (text.size() < 2) return word.find(text) != word.npos;
            const size_t first = word.find(text[0]);
            if (first == word.npos) return false;
            // Different letters may stand in either order, so the search begins at 0. A double
            // letter needs a second copy: for OO, ROOM has its first at 1 and another at 2, while
            // FOR fails.
            return word.find(text[1], text[0] == text[1] ? first + 1 : 0) != word.npos;
        }
        // Progress on these never comes from words.
        case LevelObjectiveType::RemoveBringToBottomTiles:
        case LevelObjectiveType::RemoveColouredTiles:
        case LevelObjectiveType::ActivateStreamTiles:
        case LevelObjectiveType::ActivateBombTiles:
        case LevelObjectiveType::ActivateGemTiles:
        case LevelObjectiveType::NOT_SUPPORTED_YET_RemoveBlockerTiles:
        case LevelObjectiveType::NOT_SUPPORTED_YET_DoNotLoseXLetters:
            return false;
    }
    return false;
}
