// Every text that the game shows, by its key, in the language of the moment.
//
//     title.text = Localization::Get("settings.title", true);                       // fixed
//     title.text = ArabicFix(Format(Localization::Get("levelInfo.levelNumber"), {"12"}));  // with values: shape last
#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

class Localization {
  public:
    static constexpr std::string_view firstLanguage = "Arabic";

    // English names, as in GameConstants. A first run speaks Arabic.
    static const std::string& Language();
    // Loads the language's table and tells everyone who shows texts. An unknown one leaves the texts as they are.
    static void SetLanguage(std::string_view language);
    static bool IsLanguageChosen();  // on this device, in this run or an earlier one
    static bool ReadsFromTheRight() { return Language() == "Arabic"; }
    static float Onwards() { return ReadsFromTheRight() ? -1.0f : 1.0f; }  // where the next one lies in a row

    // The text, or the key where the table has none. `fix` prepares it for display.
    static std::string Get(std::string_view key, bool fix = false);
    static bool Exists(std::string_view key);

    // Runs after each change of language, until it is removed by its number.
    static int OnLocalize(std::function<void()> callback);
    static void RemoveOnLocalize(int number);

    static void SetFolder(std::string folder);  // one file NAME.txt for each language
    static void Unload();                       // the next question loads the stored language again
};

// Puts values in place of {0}, {1}, … A placeholder without a value, or a broken one, stays as it stands.
std::string Format(std::string_view format, std::initializer_list<std::string_view> values);
