// How far the player is at the fair: which words are found, the points, and the prizes that they won.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "events/wordfest/WordFestData.h"
#include "play/features/Feature.h"

class Notification;

class WordFestManager : public SingleInstance<WordFestManager> {
  public:
    struct MatchedWords {
        std::string word;  // in the letter code
        int matches = 0;
        friend bool operator==(const MatchedWords&, const MatchedWords&) = default;
    };

    static Feature AsFeature();

    bool is_visible() const;
    const WordFestData& Data() const { return *data; }
    std::string Theme() const;  // of the words that count now; may be empty
    std::string Title() const;

    std::vector<MatchedWords> ActiveWords() const;
    int Tier() const;                // prizes won
    int Score() const;               // on the way to the next
    std::string ShownScore() const;  // "5/8"
    int ScoreViewed() const;
    ChestPrizeData getReward(int tier);  // what is drawn stays until it is won

    // Won since the player last looked; they are his already.
    std::vector<ChestPrizeData> TakeRewardsToShow();

    void OnWordMatched(std::string_view word);
    void OnBegin() override;

  private:
    static std::optional<MapSign> Sign();
    static std::vector<Reminder> Remind();
    void ParseFromDynamicData();
    void Join();
    void Add_score(int amount, std::string_view word);
    void WinPrize();
    void OnPreWordMatched(const Notification& note);
    void Report(std::string_view action, AnalyticsProperties more = {}, const EconomyChange& change = {}) const;

    std::optional<WordFestData> data;
};
