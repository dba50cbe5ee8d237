// What the game knows of a language's words: which count, which are rude, and which people know best. It never changes
// once it is read, so any thread may ask it.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "board/words/SharpDawg.h"

// What a hint may show, the best known words first.
class KnownWords {
  public:
    KnownWords() = default;
    explicit KnownWords(std::string_view list);  // in the letter coding, one a line

    // Those of one length that the letters form, each letter used once.
    std::vector<std::string> Find(std::string_view letters, int length) const;

  private:
    std::array<std::vector<std::string>, SharpDawg::longestPossibleLength + 1> byLength;
};

struct LanguageWords {
    std::shared_ptr<const SharpDawg> dictionary = {};
    std::shared_ptr<const SharpDawg> rude = {};
    KnownWords known = {};

    // `home` holds assets/. What can't be read is none, and the log says why.
    static LanguageWords Read(const std::string& home, std::string_view language);
    // With a dictionary that was made elsewhere.
    static LanguageWords Read(const std::string& home, std::string_view language,
                              std::shared_ptr<const SharpDawg> dictionary);

    bool IsRude(std::string_view word) const { return rude && rude->ContainsWord(word); }
    bool IsValid(std::string_view word) const { return dictionary && dictionary->ContainsWord(word) && !IsRude(word); }

    // Three letters that make a word, better a known one. Empty when they form none.
    std::string FindThreeLetterWord(std::string_view letters) const;
    // The longest words that people know, the best known first; any word where they know none.
    std::vector<std::string> FindLongest(std::string_view letters, int minimum, int maximum,
                                         std::string_view alphabet) const;

  private:
    std::vector<std::string> FindKnown(std::string_view letters, int length) const;
};
