// Texts that go with a number. Beside a key may stand `.singular` and, where a language counts in more forms, what
// Unicode's plural rules call `.two`, `.few` and `.many`. The key itself serves all other numbers.
#pragma once

#include <string>
#include <string_view>

// The key of the form for this number in the current language.
std::string CountedKey(std::string_view key, int count);
// Its text, with the number still to be put in.
std::string CountedText(std::string_view key, int count, bool fix = false);
