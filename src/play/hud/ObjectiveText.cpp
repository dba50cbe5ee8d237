/*
 * Builds the sentences for objectives from localization keys that contain the name of the
 * objective's type. GetObjectiveText chooses the key with the target value and fills in numbers
 * and letters. GetObjectiveWords prefers a short text and falls back on that sentence for a count
 * of one. GetFirstObjectives compares objectives by these words and writes at most two lines.
 */
#include "play/hud/ObjectiveText.h"

#include <algorithm>
#include <vector>

#include "levels/Letters.h"
#include "levels/LevelTemplate.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

using Type = LevelObjectiveType;

// Two equal letters make another sentence.
std::string KeyForTwoLetters(const std::string& key, const std::string& countedKey, bool areEqual) {
    if (!areEqual) return countedKey;
    // The variant for this count is preferred. Where it does not exist, the key without a count
    // takes the suffix, and that one is not checked.
    const std::string counted = countedKey + ".sameLetters";
    return Localization::Exists(counted) ? counted : key + ".sameLetters";
}

}  // namespace

std::string ShownLetters(std::string_view letters) {
    return StringExtension::ToUpper(Letters::Of(Localization::Language()).GetWordWithProperCharacters(letters));
}

std::string GetObjectiveText(const LevelObjective& objective) {
    const std::string anyNumber = Text("levelInfo.objective.", NameOf(objective.type));
    const std::string key = CountedKey(anyNumber, objective.targetValue);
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
            // The word is the only value here, whereas the other sentences get the target first.
            return Format(Localization::Get(key, true), {StringExtension::ArabicFix(ShownLetters(text))});
        case Type::NumOfWordsWithTwoLetters: {
            const std::string first = ShownLetters(text.substr(0, 1));
            const std::string second = ShownLetters(text.size() > 1 ? text.substr(1, 1) : "");
            // The letters are compared as they are shown, so two codes that look the same on a
            // tile count as equal.
            return Format(Localization::Get(KeyForTwoLetters(anyNumber, key, first == second), true),
                          {target, first, second});
        }
        case Type::RemoveBringToBottomTiles:
        case Type::RemoveColouredTiles:
        case Type::ActivateStreamTiles:
        case Type::ActivateBombTiles:
        case Type::ActivateGemTiles:
            return Format(Localization::Get(key, true), {target, ""});
    }
    // Reached when the type matches none of the cases.
    return {};
}

std::string GetObjectiveWords(const LevelObjective& objective) {
    const std::string brief = Text("levelInfo.objective.", NameOf(objective.type), ".short");
    if (Localization::Exists(brief)) return Localization::Get(brief, true);
    // The change is made to a copy: the target value of 1 selects the text for a single one, and
    // the level's own objective keeps its number.
    LevelObjective once = objective;
    once.targetValue = 1;
    return GetObjectiveText(once);
}

std::string GetFirstObjectives(std::span<const LevelObjective> objectives) {
    constexpr std::size_t most = 2;
    std::vector<std::string> told;
    std::string lines;
    for (const LevelObjective& objective : objectives) {
        const std::string words = GetObjectiveWords(objective);
        // What is remembered are the words, not the finished lines, so a later objective with the
        // same words is left out even if its number differs.
        if (told.size() == most || std::ranges::find(told, words) != told.end()) continue;
        // This counts over the whole list, later objectives included. If two share their words,
        // the first is told without its number, which would be true of only one of them.
        const bool isAlone = std::ranges::count(objectives, words, GetObjectiveWords) == 1;
        lines += (told.empty() ? "" : "\n") + (isAlone ? GetObjectiveText(objective) : words);
        told.push_back(words);
    }
    return lines;
}
