// A text in each language of the game.
#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

#include "core/GameConstants.h"

// Holds one text for each supported language, found by the place of the language in
// SUPPORTED_LANGUAGES. An unknown language leads to the first text, the one that English returns,
// for reading and for writing alike. The order of the array therefore has to stay that of the
// list.
struct LanguageTexts {
    std::array<std::string, GameConstants::SUPPORTED_LANGUAGES.size()> inOrder;  // of SUPPORTED_LANGUAGES

    std::string& operator[](std::string_view language) { return inOrder[IndexOf(language)]; }
    const std::string& operator[](std::string_view language) const { return inOrder[IndexOf(language)]; }
    const std::string& English() const { return inOrder.front(); }
    friend bool operator==(const LanguageTexts&, const LanguageTexts&) = default;

  private:
    static size_t IndexOf(std::string_view language) {
        auto found = std::ranges::find(GameConstants::SUPPORTED_LANGUAGES, language);
        return found == GameConstants::SUPPORTED_LANGUAGES.end() ? 0
                                                                 : found - GameConstants::SUPPORTED_LANGUAGES.begin();
    }
};
