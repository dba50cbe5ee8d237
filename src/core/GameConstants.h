#pragma once

#include <array>
#include <string_view>

#include "engine/platform/Window.h"

namespace GameConstants {

// An update can bring more levels, and maps; the map raises both other counts when it reveals their islands.
inline int NUM_OF_LEVELS = 510;
inline int NUM_OF_ISLANDS = 46;
inline int NUMBER_OF_MAPS = 3;

inline int NUM_OF_NODES() { return NUM_OF_LEVELS + 1; }

// These names identify the languages everywhere.
inline constexpr std::array<std::string_view, 7> SUPPORTED_LANGUAGES = {"English", "French",     "Italian", "German",
                                                                        "Spanish", "Portuguese", "Arabic"};

// Taller than 16.9 to 9, on which some screens have a layout of their own.
inline bool IsSuperWide(Vec2 screen) { return screen.y / screen.x > 1.8777778f; }
// As the run began: screens don't change their layout on the way.
inline bool IsSuperWide() {
    static const bool isSuperWide = IsSuperWide(Window::Size());
    return isSuperWide;
}

}  // namespace GameConstants
