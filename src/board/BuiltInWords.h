// The dictionary that comes with the game, for levels that run without it: tools, tests, bots.
#pragma once

#include "board/WordJudge.h"
#include "board/words/LanguageWords.h"

class BuiltInWords : public WordJudge {
  public:
    // `home` is the folder that holds assets/. Without a readable dictionary every word is refused, and the log says
    // why.
    BuiltInWords(const std::string& home, std::string_view language);

    bool IsWordValid(std::string_view word) const override;
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view letters) const override;

  private:
    LanguageWords words;
};
