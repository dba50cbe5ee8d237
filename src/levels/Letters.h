// Letters are stored, compared and scored in one small code for all languages: 'a' to 'z' and the symbols ! @ # $ % ^ &
// for what a language has beyond them. Only the display turns them into what the player sees.
#pragma once

#include <span>
#include <string>
#include <string_view>

// A to Z in lower case; the symbols have no case.
constexpr char LowerLetter(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}

struct LetterInfo {
    char letter;
    int points;
    int tiles;                      // copies in the bag
    std::string_view shownAs = {};  // UTF-8; empty for letters shown as their own capital
};

// The letters of one language. It never changes, so that any thread may read it and a level may keep it.
class Letters {
  public:
    // Of a language by its English name: "Arabic", "English", ... An unknown one has no letters, and is logged.
    static const Letters& Of(std::string_view language);

    // What the letter bag of a new level holds, one entry per tile. A seeded level depends on this order.
    std::string Bag() const;

    bool HasLetter(char letter) const { return Find(letter); }  // false for capitals
    int GetPointsForLetter(char letter) const;                  // of either case; 0 for a letter of another language

    std::string_view Alphabet() const { return alphabet; }
    char LetterAt(int alphabetIndex) const;  // '-' past the end
    int CompareCharactersAccordingToLanguage(char a, char b) const { return SortKey(a) - SortKey(b); }

    std::string GetCharacterToDisplay(char letter) const;
    std::string GetWordWithProperCharacters(std::string_view word) const;
    // The way back; empty where the language has no such letter.
    std::string GetWordFromProperCharacters(std::string_view shown) const;

    Letters(std::string_view languageName, std::span<const LetterInfo> letters);

  private:
    const LetterInfo* Find(char letter) const;
    int SortKey(char letter) const;

    std::string_view language;
    std::span<const LetterInfo> inBagOrder;
    std::string alphabet;
};
