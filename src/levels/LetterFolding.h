// Brings words as people write them into the letter coding of a language.
#pragma once

#include <string>
#include <string_view>

// Accents go, but for letters of their own such as the German umlauts; vowel marks go, and all alefs are one.
// Empty where the word holds something that the language can't spell: another letter, an apostrophe, a digit.
std::string FoldWord(std::u32string_view word, std::string_view language);
