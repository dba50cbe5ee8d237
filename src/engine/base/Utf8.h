// UTF-8 inside, code points where single characters matter.
#pragma once

#include <string>
#include <string_view>

std::u32string DecodeUtf8(std::string_view text);  // broken bytes become U+FFFD
std::string EncodeUtf8(std::u32string_view text);
void AppendUtf8(std::string& out, char32_t character);

// The character at `at`, which moves on behind it. For loops that must not allocate.
char32_t NextUtf8(std::string_view text, std::size_t& at);

// Of Latin letters; all others stay.
char32_t ToCapital(char32_t character);
