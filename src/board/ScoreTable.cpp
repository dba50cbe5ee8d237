/*
 * Turns a kind of removal into points. Kinds before Letter_A have a fixed score in a table; letter
 * kinds are looked up by character in the language's Letters. GetScore and GetScoreForWord
 * multiply those letter points by 200, while the other two functions give them bare.
 */
#include "board/ScoreTable.h"

#include <array>
#include <numeric>

#include "levels/Letters.h"

namespace ScoreTable {

namespace {

constexpr int scorePerLetterPoint = 200;
// In the order of StatType from Letter_A on: index 25 is 'z', index 26 is '!'.
constexpr std::string_view lettersInOrder = "abcdefghijklmnopqrstuvwxyz!@#$%^&";

struct Entry {
    int score;
    bool isAnnouncedOnce = false;
};
// Indexed by StatType, so the rows must keep its order.
constexpr std::array<Entry, static_cast<size_t>(StatType::Letter_A)> entries = {{
    {100, true},  // Match3
    {200, true},  // Match4
    {500, true},  // Match5
    {60},         // Stream
    {540, true},  // Bomb
    {60},         // Gem
    {60},         // DoubleStreamCombo
    {60},         // StreamBombCombo
    {60, true},   // DoubleBombCombo
    {60},         // StreamGemCombo
    {60},         // BombGemCombo
    {60},         // DoubleGemCombo
    {250},        // MoveBonus
    {20},         // Jelly
    {0},          // Blocker
}};

bool IsLetter(StatType statType) { return statType >= StatType::Letter_A; }

char LetterOf(StatType statType) {
    return lettersInOrder[static_cast<size_t>(statType) - static_cast<size_t>(StatType::Letter_A)];
}

}  // namespace

int GetScore(StatType statType, const Letters& letters) {
    if (IsLetter(statType)) return letters.GetPointsForLetter(LetterOf(statType)) * scorePerLetterPoint;
    return entries[static_cast<size_t>(statType)].score;
}

int GetScoreForLetter(StatType statType, const Letters& letters) {
    const char letter = LetterOf(statType);
    return letters.HasLetter(letter) ? letters.GetPointsForLetter(letter) : -1;
}

// Seven tiles of a Stream give 7 * 60 = 420, while a Match3 gives 100 for its three tiles
// together.
int GetStatTypeScore(StatType statType, int tileCount, const Letters& letters) {
    if (IsLetter(statType)) return tileCount * letters.GetPointsForLetter(LetterOf(statType));
    const Entry& entry = entries[static_cast<size_t>(statType)];
    return entry.isAnnouncedOnce ? entry.score : tileCount * entry.score;
}

// Letters of 1, 3 and 1 points give 5 * 200 = 1000; an empty word gives 0.
int GetScoreForWord(std::string_view word, const Letters& letters) {
    return std::accumulate(word.begin(), word.end(), 0, [&letters](int sum, char letter) {
        return sum + letters.GetPointsForLetter(letter) * scorePerLetterPoint;
    });
}

}  // namespace ScoreTable
