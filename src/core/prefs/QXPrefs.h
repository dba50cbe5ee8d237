// The game's way to its preferences.
#pragma once

#include <string>
#include <string_view>

#include "engine/storage/Preferences.h"

// Forwards every call unchanged to Preferences and holds no state of its own. Where the caller
// names no default, an absent text is asked for as empty and an absent number as 0. The setters
// don't call Save themselves, so code that wants its change kept calls Save after them, as
// PeriodKey and the secure values do.
class QXPrefs {
  public:
    static void SetString(std::string_view key, std::string_view value) { Preferences::SetText(key, value); }
    static std::string GetString(std::string_view key, std::string_view defaultValue = {}) {
        return Preferences::GetText(key, defaultValue);
    }
    static void SetInt(std::string_view key, int value) { Preferences::SetInt(key, value); }
    static int GetInt(std::string_view key, int defaultValue = 0) { return Preferences::GetInt(key, defaultValue); }
    static void SetFloat(std::string_view key, float value) { Preferences::SetFloat(key, value); }
    static float GetFloat(std::string_view key, float defaultValue = 0) {
        return Preferences::GetFloat(key, defaultValue);
    }
    static void Save() { Preferences::Save(); }
    static bool HasKey(std::string_view key) { return Preferences::Has(key); }
    static void DeleteKey(std::string_view key) { Preferences::Delete(key); }
    static void DeleteAll() { Preferences::DeleteAll(); }
};
