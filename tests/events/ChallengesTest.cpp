// The task of the day and the letter of the week, over days, weeks and languages.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "board/BuiltInWords.h"
#include "board/objectives/LevelObjectives.h"
#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/storage/Files.h"
#include "events/challenges/DailyChallengeManager.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "events/challenges/WeeklyPrizes.h"
#include "levels/Letters.h"
#include "play/chests/RewardChestManager.h"
#include "player/stats/StatsManager.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

using namespace std::chrono_literals;
using testing::ElementsAre;

namespace {

Clock::UtcTime At(int day, int hour) {
    return std::chrono::sys_days(std::chrono::year{2023} / 11 / day) + std::chrono::hours(hour);
}

// The game under test with a short list of daily tasks. Begin may be called again in the middle of
// a case to act as a restart: the managers are made anew and have only what was stored to go by.
class Challenges : public PlayerTest {
  protected:
    Challenges() {
        Localization::SetLanguage("English");
        // Of the five tasks only three come into use: the one without a number and the one about
        // coloured tiles drop out. So the list repeats every three days. The values are set before
        // Begin, so that the managers find them when they read.
        RemoteValues::Replace("Daily Challenge", Json{{"Interstital_Enabled", true},
                                                      {"English_Objectives",
                                                       "2_NumOfWordsWithLetter_X,1_FindSpecificWord_FUN,"
                                                       "x_Nonsense,3_NumOfXLetterWords_4,1_RemoveColouredTiles_A"},
                                                      {"Rewards", "joker,1|coins,5"}});
        Clock::SetUtc(At(10, 9));
        Begin();
    }
    ~Challenges() override { RemoteValues::ReturnToBuiltIn(); }

    // Points daily and weekly at the new managers. A pointer or reference kept from before a
    // restart must not be used after it.
    void Begin() {
        StartGame();
        Object& managers = Object::Create("challenges");
        managers.Add<StatsManager>();
        managers.Add<RewardChestManager>();
        daily = &managers.Add<DailyChallengeManager>();
        weekly = &managers.Add<WeeklyChallengeData>();
        RemoteValues::LetAllRead();
        Frames(1);
    }
    // Starts the game with the weekly letter switched on. The weeks are counted from 1 November at
    // noon, and a chest takes 20 golden letters.
    void BeginWeeks() {
        RemoteValues::Replace("Weekly Challenge", Json{{"isEnabled", true},
                                                       {"daysGoldenLetterProbabilities", "0.1,0.2,0.3,0.4,0.5,0.6,0.7"},
                                                       {"wordsToForm", 20},
                                                       {"prizes", "coins"},
                                                       {"prizeCounts", "5"},
                                                       {"prizeWeights", "1"},
                                                       {"starts", "2023-11-01T12:00:00"}});
        Begin();
    }
    static void Write(std::string_view word) { NotificationCenter::Post(NotificationType::PreWordMatched, word); }
    static void Greet(int day, int hour = 9) {
        // When the day lies ahead, the time in between really passes. When it lies behind, only
        // the date is set back, as a player could do in the settings of the device.
        const std::chrono::duration<double> passed = At(day, hour) - Clock::Utc();
        if (passed.count() > 0) Clock::Advance(passed.count());
        Clock::SetUtc(At(day, hour));
        DailyChallengeManager::AsFeature().greet(1);
    }

    DailyChallengeManager* daily = nullptr;
    WeeklyChallengeData* weekly = nullptr;
};

}  // namespace

TEST_F(Challenges, WordsOfTheDayWinOneChestWhateverHappens) {
    Write("xylem");
    Write("cat");
    // The task of the 10th asks for two words with an X. "xylem" is the first, and "cat" has none.
    EXPECT_EQ(daily->getDailyChallengeProgress(), 1);
    Begin();  // killed
    // This is the second word and ends the task, provided that the first was kept over the
    // restart. "axes" comes after the end and must not earn another chest.
    Write("axe");
    Write("axes");
    ASSERT_EQ(Owed::Open().size(), 1u);
    // Of the two rewards in the settings, the first belongs to this chest.
    const std::vector<ChestPrizeData> joker = {{VorlandexInventoryItem::joker, 1}};
    EXPECT_EQ(Owed::Open()[0].reward.chest.prizes, joker);
    EXPECT_TRUE(daily->isRewardCollected());
    // Late on the same day, and after one more restart, the task is still done and the chest still
    // the only one.
    Greet(10, 23);
    Begin();
    Write("axe");
    EXPECT_EQ(Owed::Open().size(), 1u);
}

TEST_F(Challenges, EachDayHasItsTaskAndTheListBeginsAnew) {
    struct Case {
        int day;
        LevelObjectiveType type;
    };
    using enum LevelObjectiveType;
    // The days count on from the 10th through a list of three: the 13th is three days on and
    // begins it again, and the 18th is eight days on, 8 % 3 = 2, which is the third task. By that
    // count the 16th would have the first task, but a clock set back keeps the task that is
    // already there.
    for (const auto& [day, type] : {Case{10, NumOfWordsWithLetter},
                                    {11, FindSpecificWord},
                                    {12, NumOfXLetterWords},
                                    {13, NumOfWordsWithLetter},
                                    {18, NumOfXLetterWords},
                                    {16, NumOfXLetterWords}}) {  // the clock was set back
        Greet(day);
        EXPECT_EQ(daily->getDailyObjective().type, type) << day;
    }
    // Four letters long, as the third task asks.
    Write("four");
    EXPECT_EQ(daily->getDailyChallengeProgress(), 1);
    Greet(17);
    // The 17th follows the 16th and counts as a new day, although the clock had already shown the
    // 18th.
    EXPECT_EQ(daily->getDailyChallengeProgress(), 0);
    // From nine in the morning it is 15 hours to midnight.
    EXPECT_EQ(daily->getRemainingSeconds(), 15 * 3600);
}

// Without a server the built-in tasks hold. Known words are those that people think of.
TEST_F(Challenges, EachTaskCanBeDoneWithWordsThatPeopleKnow) {
    // Undoes the short list from the constructor, since the lists that come with the game are to
    // be checked here.
    RemoteValues::ReturnToBuiltIn();
    for (const std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        const BuiltInWords dictionary(".", language);
        const auto list = Text("assets/dictionaries/KnownWords/", language, ".txt");
        const std::vector<std::string> known = RemoteValues::Split(*Files::Read(list), '\n');
        const auto tasks = DailyChallengeManager::ParseObjectives(
            RemoteValues::Get<std::string>("Daily Challenge", Text(language, "_Objectives")));
        // At one task a day, 28 last four weeks before the list begins anew. Entries that cannot
        // be read drop out, so a slip in the list shows here as well.
        EXPECT_GE(tasks.size(), 28u) << language;
        for (const LevelObjective& task : tasks) {
            // A word has to satisfy the task and be accepted by the dictionary, for a player could
            // not score with one that only does the first.
            const auto counts = [&](const std::string& word) {
                return LevelObjectives::DoesWordCount(task, word) && dictionary.IsWordValid(word);
            };
            // This task names its one word, so there is nothing to count: it is enough that the
            // dictionary accepts it.
            if (task.type == LevelObjectiveType::FindSpecificWord) {
                EXPECT_TRUE(dictionary.IsWordValid(task.text)) << language << ": " << task.text;
                continue;
            }
            // The supply grows with the demand: a task that wants 3 words needs at least 60 known
            // ones that fit.
            EXPECT_GE(std::ranges::count_if(known, counts), 20 * task.targetValue)
                << language << ": " << task.targetValue << " " << NameOf(task.type) << " " << task.text
                << task.wordLength;
        }
    }
}

TEST_F(Challenges, TheWeeksLetterWandersThroughEachAlphabet) {
    BeginWeeks();
    // On the 10th at nine the second week since 1 November at noon is running, so the letter has
    // moved on by one from 'a'.
    EXPECT_EQ(weekly->Letter(), 'b');
    // After 26 more weeks the count stands at 27, and 27 % 26 = 1 gives 'b' again.
    Clock::SetUtc(Clock::Utc() + std::chrono::days(7 * 26));
    EXPECT_EQ(weekly->Letter(), 'b');
    Localization::SetLanguage("Arabic");
    const Letters& arabic = Letters::Of("Arabic");
    // The same week count goes through the other alphabet, wrapped round at its own length.
    EXPECT_EQ(weekly->Letter(), arabic.LetterAt(27 % static_cast<int>(arabic.Alphabet().size())));
    Localization::SetLanguage("English");
}

TEST_F(Challenges, GoldenLettersOfAWeekWinOneChest) {
    // Asks what a level would be started with. A 0 means that it gets no golden letter.
    const auto gold = [] {
        LevelStart start;
        WeeklyChallengeData::AsFeature().join(start);
        return start.goldenLetter;
    };
    BeginWeeks();
    EXPECT_EQ(gold(), 0) << "in the first session, and before level 16";
    // Both conditions are met together here: a second session and sixteen finished levels.
    QXPrefs::SetInt("session_id", 2);
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 16);
    EXPECT_EQ(gold(), 'b');
    // One short of the 20 that are needed. The count must outlast the restart, for only then do
    // the next 2 complete it.
    weekly->CountGoldenLetters(19);
    BeginWeeks();  // killed
    EXPECT_TRUE(Owed::Open().empty());
    weekly->CountGoldenLetters(2);
    // Far enough for a second chest, were one to be had in the same week.
    weekly->CountGoldenLetters(25);
    EXPECT_EQ(Owed::Open().size(), 1u);
    // Once the chest is won, levels get no golden letter for the rest of the week.
    EXPECT_EQ(gold(), 0);
    Clock::SetUtc(Clock::Utc() + std::chrono::days(7));
    // The next week brings the next letter and a count that begins at zero.
    EXPECT_EQ(gold(), 'c');
    EXPECT_EQ(weekly->NumOfGoldenTilesUsed(), 0);
}

TEST_F(Challenges, TheOpenBoardFollowsDayAndWeek) {
    BeginWeeks();
    QXPrefs::SetInt("session_id", 2);
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 16);
    // The same word counts each time it is written, so twice is enough for the task of the day. It
    // is done before the board opens.
    for (int word = 0; word < 2; ++word) Write("axe");
    const UIScreenBase* board = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_ChallengesDialog);
    // Reads the labels of the board that is already open. The frames give it time to notice a
    // change by itself.
    const auto shows = [board](const char* letter, const char* answer) {
        Frames(10);
        EXPECT_EQ(board->Host().FindChild("board/weekly/tile/letter")->Get<Label>()->text, letter);
        EXPECT_EQ(board->Host().FindChild("board/go/label")->Get<Label>()->text, Localization::Get(answer));
    };
    shows("B", "button.continue");
    // A week further on as well as another day: the 17th lies in the third week, hence C, and the
    // task of the day is a new one that can be accepted.
    Greet(17);
    shows("C", "challenges.accept");
}

TEST_F(Challenges, TheWeeklyChestTellsOfItsMostCoinsFirst) {
    using enum VorlandexInventoryItem;
    const std::vector<ChestLoot> loot = {{{joker, 3}, 1}, {{coins, 15}, 1}, {{coins, 50}, 1}, {{coins, 20}, 1}};
    // Each item is named once with its highest count, so 15 and 20 coins give way to 50. The coins
    // come before the joker, although the joker leads the list.
    EXPECT_EQ(WeeklyPrizes::Choices(loot), (std::vector<ChestPrizeData>{{coins, 50}, {joker, 3}}));
}
