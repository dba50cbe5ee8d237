// The fair of words: points for its words, prizes for the points, and what another stretch or fair keeps.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "core/settings/RemoteValues.h"
#include "events/wordfest/WordFestManager.h"
#include "player/stats/StatsManager.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

using namespace std::chrono_literals;
using enum VorlandexInventoryItem;

namespace {

class WordFest : public PlayerTest {
  protected:
    WordFest() {
        Localization::SetLanguage("English");
        Clock::SetUtc(std::chrono::sys_days(std::chrono::year{2023} / 11 / 10) + 12h);
        QXPrefs::SetInt("total_unique_levels_played", 10);
        Open("first");
    }
    ~WordFest() override { RemoteValues::ReturnToBuiltIn(); }

    // Two stretches of four days, of which one is half over.
    void Open(const char* id, const Json& changes = Json::object()) {
        Json settings = {{"enabled", true},
                         {"event_id", id},
                         {"start_date", "2023-11-08T12:00:00"},
                         {"end_date", "2023-11-16T12:00:00"},
                         {"wordclouds_number", 2},
                         {"wordclouds_titles", R"({"English": "Sea, Garden"})"},
                         {"words", R"({"English": "boat,wave|boat,rose"})"},
                         {"dialog_title", R"({"English": "The fair"})"},
                         {"progress_gaps", "4,6"},
                         {"rewards", "joker,2|coins,5|coins,99|[findLongestWord,3]"},
                         {"min_level", 10}};
        settings.update(changes);
        RemoteValues::ReturnToBuiltIn();
        RemoteValues::Replace("WordFest", settings);
        Begin();
    }
    void Begin() {
        StartGame();
        Object& managers = Object::Create("fair");
        managers.Add<StatsManager>();
        fest = &managers.Add<WordFestManager>();
        RemoteValues::LetAllRead();
        Frames(1);
    }
    void Find(std::initializer_list<const char*> words) {
        for (const char* word : words) fest->OnWordMatched(word);
    }
    static bool HasSign() { return WordFestManager::AsFeature().sign().has_value(); }

    WordFestManager* fest = nullptr;
};

}  // namespace

TEST_F(WordFest, PaysThreePointsForANewWordAndPrizesForPoints) {
    const int jokers = inventory->GetItemCount(joker);
    Find({"boat", "rose", "boat"});
    EXPECT_EQ(fest->Tier(), 1) << "three points and one";
    EXPECT_EQ(inventory->GetItemCount(joker), jokers + 2) << "at once, whoever looks";
    Begin();
    Find({"wave", "wave", "boat", "boat"});
    EXPECT_EQ(fest->Tier(), 2);
    EXPECT_THAT(fest->ActiveWords(), testing::ElementsAre(WordFestManager::MatchedWords{"boat", 4},
                                                          WordFestManager::MatchedWords{"wave", 2}));
    const std::vector<ChestPrizeData> won = {{joker, 2}, {coins, 5}};
    EXPECT_EQ(fest->TakeRewardsToShow(), won);
    EXPECT_TRUE(fest->TakeRewardsToShow().empty());
    EXPECT_EQ(fest->getReward(2), (ChestPrizeData{findLongestWord, 3})) << "later ones are drawn";
}

TEST_F(WordFest, HasOtherWordsInItsSecondHalfAndKeepsTheCountOfThoseThatStay) {
    EXPECT_EQ(fest->Theme(), "Sea");
    EXPECT_EQ(fest->Data().getTierSecondsLeft(NowOnTheWall()), 2 * 24 * 3600);
    Find({"boat"});
    MoveWallClock(48h);
    EXPECT_EQ(fest->Theme(), "Garden");
    EXPECT_THAT(fest->ActiveWords(), testing::ElementsAre(WordFestManager::MatchedWords{"boat", 1},
                                                          WordFestManager::MatchedWords{"rose", 0}));
    EXPECT_EQ(fest->Data().getTierSecondsLeft(NowOnTheWall()), 0);
}

TEST_F(WordFest, IsThereForThoseWhoCanPlayIt) {
    EXPECT_TRUE(HasSign());
    Localization::SetLanguage("German");
    EXPECT_FALSE(HasSign()) << "without words";
    Localization::SetLanguage("English");
    QXPrefs::SetInt("total_unique_levels_played", 9);
    EXPECT_FALSE(HasSign());
    QXPrefs::SetInt("total_unique_levels_played", 10);
    Find({"boat", "wave"});
    MoveWallClock(24h * 6);
    EXPECT_TRUE(HasSign()) << "a prize waits to be shown";
    Find({"boat"});
    EXPECT_EQ(fest->Score(), 2) << "the gates are closed";
    fest->TakeRewardsToShow();
    EXPECT_FALSE(HasSign());
}

TEST_F(WordFest, AnotherOneBeginsAnewAndABrokenOneStaysShut) {
    Find({"boat", "wave"});
    Open("second");
    EXPECT_EQ(fest->Tier(), 0);
    EXPECT_EQ(fest->Score(), 0);
    EXPECT_EQ(fest->ActiveWords().front().matches, 0);
    EXPECT_EQ(fest->TakeRewardsToShow().size(), 1U) << "what the first one had to show";
    for (const Json& broken :
         {Json{{"rewards", "joker,1"}}, Json{{"words", "no json"}}, Json{{"progress_gaps", "0"}}}) {
        Open("broken", broken);
        EXPECT_FALSE(HasSign()) << broken;
    }
}
