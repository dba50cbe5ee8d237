// The words that a casual player of a language knows: a part of its dictionary, the short ones.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "board/WordJudge.h"
#include "board/words/SharpDawg.h"

class Vocabulary : public WordJudge {
  public:
    static const Vocabulary& Of(std::string_view language);

    bool IsWordValid(std::string_view word) const override { return dictionary->ContainsWord(word); }
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view letters) const override;

    // Known words that the letters form, each letter used once.
    std::vector<std::string_view> FindWords(std::string_view letters) const;

  private:
    explicit Vocabulary(std::string_view language);

    std::shared_ptr<const SharpDawg> dictionary;
    std::vector<std::string> known;
};
