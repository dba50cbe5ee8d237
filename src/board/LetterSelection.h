// The letters that the player has chosen for the next word, in their order. Only here are tiles marked as chosen, and
// each change is told to the level's listener.
#pragma once

#include <span>
#include <string>
#include <vector>

enum class WordChange;
struct Tile;
class TilePuzzleController;

// A joker has no tile.
struct WordLetter {
    Tile* tile = nullptr;
    char letter = 0;

    bool operator==(const WordLetter&) const = default;
};

class LetterSelection {
  public:
    static constexpr std::size_t MIN_WORD_LENGTH = 3;
    static constexpr std::size_t MAX_WORD_LENGTH = 15;

    explicit LetterSelection(TilePuzzleController& ownLevel) : level(ownLevel) {}

    std::span<const WordLetter> Letters() const { return letters; }
    const std::string& Word() const { return word; }
    bool IsFull() const { return letters.size() >= MAX_WORD_LENGTH; }
    int PositionOf(const Tile& tile) const;  // -1 where it has no part

    // False for a tile that isn't on this board, or is chosen already.
    bool Add(const Tile& tile);
    void AddJoker(char letter);
    bool SetLast(char letter);  // of the joker added last
    bool Remove(int index);     // not while a lesson wants the word as it stands
    void Clear();

    // The letters can be chosen again, if the word is refused. False while the board is busy, and for too few letters.
    bool Submit();

  private:
    void Tell(WordChange change) const;
    void LetGo();

    TilePuzzleController& level;
    std::vector<WordLetter> letters;
    std::string word;  // the same letters
};
