// How far the player is at the fair: which words are found, the points, and the prizes that they won. Prizes wait until
// the player comes to the fair and takes them, also after its end.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "core/downloads/CrmAssetDownloader.h"
#include "events/wordfest/WordFestData.h"
#include "play/launch/Feature.h"

class Notification;

class WordFestManager : public SingleInstance<WordFestManager> {
  public:
    struct MatchedWords {
        std::string word;  // in the letter code
        int matches = 0;
        friend bool operator==(const MatchedWords&, const MatchedWords&) = default;
    };

    static Feature AsFeature();

    const WordFestData& Data() const { return data; }
    bool is_visible() const;
    bool pendigReward() const;
    long long SecondsLeft() const;         // 0 where no fair is on
    long long SecondsToNextWords() const;  // 0 where none come

    // Those of this hour, in the player's language.
    std::vector<MatchedWords> ActiveWords();
    std::string getBannerTitle() const;  // may be empty
    std::string getTitle() const;

    int Tier() const;   // prizes won
    int Score() const;  // on the way to the next
    // What is drawn stays until a prize is taken.
    ChestPrizeData getReward(int rewardTier);

    // The player takes all that waits for him.
    std::vector<ChestPrizeData> CheckForRewards();

    // What the player saw last, and sees from now on.
    struct Seen {
        int score = 0;
        std::string banner = {};
        std::vector<MatchedWords> words = {};
    };
    Seen Look();

    Image OwnBackground() const { return CrmAssetDownloader::PictureOf(data.header_img); }  // plain: it has none
    Image MapIcon() const { return CrmAssetDownloader::PictureOf(data.map_icon, "wordFestSign"); }

    void OnBegin() override;

  private:
    std::optional<MapSign> Sign() const;
    std::vector<Reminder> Remind() const;
    void ParseFromDynamicData();
    void Invite(int daysUnplayed) const;
    void JoinIfNew();
    void OnWordMatched(const Notification& note);
    void OnChangedLanguage();
    void OnGameStart();

    void RefreshWordsIfNeeded();
    void RefreshActiveWords();
    void RefreshLanguageWords();
    std::vector<std::string> ListedWords() const;

    void Add_score(int amount, std::string_view word);
    void Report(std::string_view action, AnalyticsProperties more = {}, const EconomyChange& change = {}) const;

    WordFestData data;
    Handle<Object> inLevel;  // the sign beside the board
};
