// The words that players of a language know: the most frequent ones (known/), as far as its dictionary takes them.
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
        double use = 0;  // how often the bag deals its letters, against other words
        int score = 0;
    };

    static const Vocabulary& Of(std::string_view language, Skill skill);

    // Known words that the letters form, each letter used once.
    void FindWords(std::string_view available, std::vector<const Word*>& found) const;
    const std::vector<Word>& Words() const { return words; }

  private:
    std::vector<Word> words;
    std::vector<std::uint64_t> letters;  // of each word, a bit for each
};
