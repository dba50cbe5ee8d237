// What a running level asks of the dictionary.
#pragma once

#include <string>
#include <string_view>

class WordJudge {
  public:
    virtual ~WordJudge() = default;

    virtual bool IsWordValid(std::string_view word) const = 0;

    // The first, in the order of the letters given; empty when they form none.
    virtual std::string Get3LetterWordThatCanBeFormedWith(std::string_view letters) const = 0;
};
