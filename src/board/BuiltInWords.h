// The dictionary that comes with the game, for levels that run without it: tools, tests, bots.
#pragma once

#include <memory>

#include "board/WordJudge.h"

class SharpDawg;

class BuiltInWords : public WordJudge {
  public:
    // `home` is the folder that holds assets/. Without a readable dictionary every word is refused, and the log says
    // why.
    BuiltInWords(const std::string& home, std::string_view language);

    bool IsWordValid(std::string_view word) const override;
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view letters) const override;

  private:
    std::shared_ptr<const SharpDawg> words;
    std::shared_ptr<const SharpDawg> rudeWords;
};

// The first three letters that make a word, taken in the order given, each place used once.
std::string FindThreeLetterWord(const SharpDawg& words, std::string_view letters);
