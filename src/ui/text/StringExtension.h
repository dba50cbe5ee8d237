// Right-to-left text. Renderers draw characters strictly from left to right, one glyph each, so a text is
// joined and put into display order before it is shown. Format first, shape last.
#pragma once

#include <string>
#include <string_view>

namespace StringExtension {

// Line by line: Arabic letters take their joined forms and the line its display order. Runs of Latin letters
// and digits keep their order; tags and placeholders like "{0}" stay whole. A line without Arabic letters
// comes back as it is.
std::string ArabicFix(std::string_view text);

// The characters in reverse order: gives a shaped text back its reading order, for surfaces that the
// operating system lays out itself.
std::string Reverse(std::string_view text);

// For headings. Arabic has no capitals; tags stay as they are.
std::string ToUpper(std::string_view text);

bool HasArabicLetters(std::string_view text);  // also in their joined forms

}  // namespace StringExtension
