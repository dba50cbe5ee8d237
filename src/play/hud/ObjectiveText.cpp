#include "play/hud/ObjectiveText.h"

#include <algorithm>

#include "levels/Letters.h"
#include "levels/LevelTemplate.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

using Type = LevelObjectiveType;

std::string KeyFor(const LevelObjective& objective) {
    const std::string key = Text("levelInfo.objective.", NameOf(objective.type));
    const std::string singular = key + ".singular";
    return objective.targetValue == 1 && Localization::Exists(singular) ? singular : key;
}

std::string ShownLetters(std::string_view text) {
    std::string shown = Letters::Of(Localization::Language()).GetWordWithProperCharacters(text);
    std::ranges::transform(shown, shown.begin(),
                           [](char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; });
    return shown;
}

}  // namespace

std::string GetObjectiveText(const LevelObjective& objective) {
    const std::string key = KeyFor(objective);
    const std::string target = Text(objective.targetValue);
    const std::string& text = objective.text;
    switch (objective.type) {
        case Type::NOT_SUPPORTED_YET_RemoveBlockerTiles:
        case Type::NOT_SUPPORTED_YET_DoNotLoseXLetters:
            return {};
        case Type::NumOfXLetterWords:
            return Format(Localization::Get(key, true), {target, Text(objective.wordLength)});
        case Type::NumOfWordsWithLetter:
        case Type::NumOfWordsStartingWithLetter:
            return Format(Localization::Get(key, true), {target, ShownLetters(text)});
        case Type::FindSpecificWord:
            return Format(Localization::Get(key, true), {StringExtension::ArabicFix(ShownLetters(text))});
        case Type::NumOfWordsWithTwoLetters: {
            const std::string first = ShownLetters(text.substr(0, 1));
            const std::string second = ShownLetters(text.size() > 1 ? text.substr(1, 1) : "");
            return Format(Localization::Get(first == second ? key + ".sameLetters" : key, true),
                          {target, first, second});
        }
        default:
            return Format(Localization::Get(key, true), {target, ""});
    }
}
