// The words that a player of a language knows: a part of its dictionary, more of the short ones.
// Dictionaries differ a hundredfold in size, so the part is measured by use: from the letters that a level deals,
// players of all languages find words equally often.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class Skill { Casual, Good };

class Vocabulary {
  public:
    struct Word {
        std::string text;
        double use = 0;             // how often the bag deals its letters, against other words
        std::uint64_t letters = 0;  // a bit for each
    };

    static const Vocabulary& Of(std::string_view language, Skill skill);

    // Known words that the letters form, each letter used once.
    std::vector<std::string_view> FindWords(std::string_view letters) const;
    const std::vector<Word>& Words() const { return words; }

  private:
    friend class VocabularyShelf;

    std::vector<Word> words;
};
