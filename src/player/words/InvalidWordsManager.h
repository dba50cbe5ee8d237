// The words that the player tried and the dictionary refused, with how often, and those that were reported.
// Each language has lists of its own. Words are kept as the player saw them, not in the letter coding.
#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/prefs/SecureValue.h"

class SharpDawg;

class InvalidWordsManager {
  public:
    static InvalidWordsManager& Instance();

    void AddInvalidWords(std::span<const std::string> words);
    std::vector<std::string> GetInvalidWordsSortedByFrequency() const;
    int GetNumOfInvalidWords() const;
    void DeleteAllInvalidWords();

    void MarkAsReported(std::span<const std::string> words);
    std::vector<std::string> GetReportedWords() const;

    // Takes the reported words that the dictionary holds by now off the list and counts them as accepted.
    std::vector<std::string> CheckForRewardForReportedWords(const SharpDawg& dictionary);
    int NumAcceptedWords() const { return numAcceptedWords.Value(); }  // in all languages
    void SetNumAcceptedWords(int count) { numAcceptedWords.SetValue(count); }

  private:
    std::map<std::string, int> ReadTriedWords() const;
    void WriteTriedWords(const std::map<std::string, int>& words);
    void WriteReportedWords(const std::vector<std::string>& words);

    SecureIntValue numAcceptedWords{"68hDFGhjfgh$", 30517, 13};
};
