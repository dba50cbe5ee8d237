/*
 * Keeps the chosen letters twice, as entries with tiles and as plain text. Each change alters
 * both, so that an index means the same letter in either, and then reports through Tell. Submit
 * passes a copy of the entries to PlayerMoves.
 */
#include "board/LetterSelection.h"

#include <algorithm>
#include <utility>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationType.h"

int LetterSelection::PositionOf(const Tile& tile) const {
    const auto found = std::ranges::find(letters, &tile, &WordLetter::tile);
    return found == letters.end() ? -1 : static_cast<int>(found - letters.begin());
}

bool LetterSelection::Add(const Tile& tile) {
    Tile* own = tile.currentHolder ? level.grid.GetTile(tile.currentHolder->gridCoord) : nullptr;
    // The address check comes first, so a tile from elsewhere is never marked. The exchange then
    // marks the tile and learns in one step whether it was chosen before.
    if (own != &tile || std::exchange(own->isLetterSelected, true)) return false;
    letters.push_back({own, own->letter});
    word += own->letter;
    level.tutorial.Hear(NotificationType::WordBeingBuiltUpdate);
    Tell(WordChange::NewLetter);
    return true;
}

void LetterSelection::AddJoker(char letter) {
    letters.push_back({nullptr, letter});
    word += letter;
    Tell(WordChange::NewLetter);
}

bool LetterSelection::SetLast(char letter) {
    if (letters.empty() || letters.back().tile) return false;
    letters.back().letter = word.back() = letter;
    Tell(WordChange::NewLetter);
    return true;
}

bool LetterSelection::Remove(int index) {
    if (index < 0 || index >= static_cast<int>(letters.size()) || !level.tutorial.GivesLettersBack()) return false;
    const auto letter = letters.begin() + index;
    if (letter->tile) letter->tile->isLetterSelected = false;
    letters.erase(letter);
    word.erase(static_cast<std::size_t>(index), 1);
    Tell(WordChange::LetterTakenBack);
    return true;
}

void LetterSelection::Clear() {
    LetGo();
    Tell(WordChange::Cancelled);
}

void LetterSelection::LetGo() {
    for (const WordLetter& letter : letters) {
        if (letter.tile) letter.tile->isLetterSelected = false;
    }
    letters.clear();
    word.clear();
}

bool LetterSelection::Submit() {
    // Asked before LetGo, so that a word of two letters, or one given too early, stays selected.
    if (!level.player.TakesWord(letters.size())) return false;
    // LetGo empties the member, so the word travels on as a copy.
    const std::vector<WordLetter> submitted = letters;
    LetGo();
    const bool isTaken = level.player.SubmitWord(submitted);
    Tell(WordChange::Submitted);
    return isTaken;
}

void LetterSelection::Tell(WordChange change) const { level.listener.WordChanged(change, word); }
