/*
 * Keeps tried and reported words as comma-separated strings in the preferences and reads them anew
 * at each call, so no list is cached here. A refused word starts among the tried ones with a
 * count; MarkAsReported moves it to the reported ones, and CheckForRewardForReportedWords removes
 * it from there when a dictionary contains it, raising the accepted count. The keys begin with the
 * current language, so a change of language switches to other lists at once, while the accepted
 * count is shared.
 */
#include "player/words/InvalidWordsManager.h"

#include <algorithm>
#include <utility>

#include "board/words/SharpDawg.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "levels/Letters.h"
#include "ui/text/Localization.h"

namespace {

std::string TriedWordsKey() { return Localization::Language() + "DFGgij5%4545F12"; }
std::string TriedCountsKey() { return Localization::Language() + "ugRjsBl34058#@"; }
std::string ReportedWordsKey() { return Localization::Language() + "HYidfbH576&*44"; }

}  // namespace

InvalidWordsManager& InvalidWordsManager::Instance() {
    static InvalidWordsManager instance;
    return instance;
}

std::map<std::string, int> InvalidWordsManager::ReadTriedWords() const {
    const std::vector<std::string> words = RemoteValues::Split(QXPrefs::GetString(TriedWordsKey()));
    const std::vector<std::string> counts = RemoteValues::Split(QXPrefs::GetString(TriedCountsKey()));
    std::map<std::string, int> tried;
    for (std::size_t i = 0; i < std::min(words.size(), counts.size()); ++i) {
        // The closing comma of a list may leave an empty last piece, which is skipped; a count
        // that can't be parsed becomes 1.
        if (!words[i].empty()) tried[words[i]] = RemoteValues::Parse<int>(counts[i]).value_or(1);
    }
    return tried;
}

void InvalidWordsManager::WriteTriedWords(const std::map<std::string, int>& words) {
    std::string names;
    std::string counts;
    for (const auto& [word, count] : words) {
        // Each entry ends with a comma, the last too: cat tried 3 times and dog once give
        // "cat,dog," and "3,1,". GetNumOfInvalidWords relies on it when it counts commas.
        names += word + ',';
        counts += Text(count, ',');
    }
    // Word and count belong together only by position, so both strings have to change together.
    const Preferences::Transaction both;
    QXPrefs::SetString(TriedWordsKey(), names);
    QXPrefs::SetString(TriedCountsKey(), counts);
}

void InvalidWordsManager::AddInvalidWords(std::span<const std::string> words) {
    std::map<std::string, int> tried = ReadTriedWords();
    for (const std::string& word : words) {
        if (!word.empty()) ++tried[word];
    }
    WriteTriedWords(tried);
}

std::vector<std::string> InvalidWordsManager::GetInvalidWordsSortedByFrequency() const {
    const std::map<std::string, int> tried = ReadTriedWords();
    std::vector<std::pair<std::string, int>> sorted(tried.begin(), tried.end());
    // The map hands the words over in alphabetical order, and the stable sort keeps it among equal
    // counts: a 1, b 3, c 1 become b, a, c.
    std::ranges::stable_sort(sorted, std::ranges::greater(), &std::pair<std::string, int>::second);
    std::vector<std::string> words;
    for (auto& [word, count] : sorted) words.push_back(std::move(word));
    return words;
}

int InvalidWordsManager::GetNumOfInvalidWords() const {
    return static_cast<int>(std::ranges::count(QXPrefs::GetString(TriedWordsKey()), ','));
}

void InvalidWordsManager::DeleteAllInvalidWords() {
    const Preferences::Transaction both;
    QXPrefs::DeleteKey(TriedWordsKey());
    QXPrefs::DeleteKey(TriedCountsKey());
}

std::vector<std::string> InvalidWordsManager::GetReportedWords() const {
    std::vector<std::string> words = RemoteValues::Split(QXPrefs::GetString(ReportedWordsKey()));
    std::erase(words, "");
    return words;
}

void InvalidWordsManager::WriteReportedWords(const std::vector<std::string>& words) {
    std::string all;
    for (const std::string& word : words) all += word + ',';
    QXPrefs::SetString(ReportedWordsKey(), all);
}

void InvalidWordsManager::MarkAsReported(std::span<const std::string> words) {
    std::map<std::string, int> tried = ReadTriedWords();
    std::vector<std::string> reported = GetReportedWords();
    for (const std::string& word : words) {
        tried.erase(word);
        reported.push_back(word);
    }
    const Preferences::Transaction all;
    WriteTriedWords(tried);
    WriteReportedWords(reported);
}

std::vector<std::string> InvalidWordsManager::CheckForRewardForReportedWords(const SharpDawg& dictionary) {
    const Letters& letters = Letters::Of(Localization::Language());
    // The dictionary is asked in the letter coding, so each stored word is converted before the
    // lookup.
    const auto isHeld = [&](const std::string& word) {
        return dictionary.ContainsWord(letters.GetWordFromProperCharacters(word));
    };
    std::vector<std::string> reported = GetReportedWords();
    std::vector<std::string> accepted;
    std::ranges::copy_if(reported, std::back_inserter(accepted), isHeld);
    if (accepted.empty()) return accepted;
    std::erase_if(reported, isHeld);
    const Preferences::Transaction both;
    WriteReportedWords(reported);
    // With a, b and c reported and a and c now held, b stays listed and the count rises by 2.
    SetNumAcceptedWords(NumAcceptedWords() + static_cast<int>(accepted.size()));
    return accepted;
}
