#include "board/BuiltInWords.h"

BuiltInWords::BuiltInWords(const std::string& home, std::string_view language)
    : words(LanguageWords::Read(home, language)) {}

// Without its rude words a dictionary isn't to be trusted.
bool BuiltInWords::IsWordValid(std::string_view word) const { return words.rude && words.IsValid(word); }

std::string BuiltInWords::Get3LetterWordThatCanBeFormedWith(std::string_view letters) const {
    return words.FindThreeLetterWord(letters);
}
