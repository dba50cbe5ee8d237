// The fair of words: days of play with its words, kills, and a clock that jumps; and what each fair tells.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "events/wordfest/WordFestManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/LetsPlay.h"
#include "play/features/WindowsManager.h"
#include "ports/MapPort.h"
#include "ports/Port.h"
#include "tests/ScreenFlow.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

using namespace SRResources::CanvasScreens;
using namespace std::chrono_literals;
using enum VorlandexInventoryItem;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Prizes = std::vector<ChestPrizeData>;
using Word = WordFestManager::MatchedWords;

// Sets up a fair that is two days old and a player who has just enough levels for it. Words arrive
// as notifications, and a restart through Begin replaces fest, so progress and waiting prizes must
// come from what was saved.
class WordFest : public PlayerTest {
  protected:
    WordFest() {
        Localization::SetLanguage("English");
        Clock::SetUtc(std::chrono::sys_days(std::chrono::year{2023} / 11 / 10) + 12h);
        // Exactly the min_level of the settings, so one level fewer shuts the player out.
        QXPrefs::SetInt("total_unique_levels_played", 10);
        Open("first");
    }
    ~WordFest() override { RemoteValues::ReturnToBuiltIn(); }

    // Two time tiers of four days each; half of the first one is over.
    void Open(const char* id, const Json& changes = Json::object()) {
        // In words and rewards a bar separates the steps and a comma the parts of one. The lists
        // of words belong to the time tiers. The bracketed prizes form a pool that takes over from
        // the last plain prize on, so the 99 coins are never paid.
        Json settings = {{"enabled", true},
                         {"event_id", id},
                         {"start_date", "2023-11-08T12:00:00"},
                         {"end_date", "2023-11-16T12:00:00"},
                         {"wordclouds_number", 2},
                         {"wordclouds_titles", R"({"English": "Sea, Garden"})"},
                         {"words", R"({"English": "boat,wave|boat,rose", "German": "boot,welle|boot,rose"})"},
                         {"dialog_title", R"({"English": "The fair"})"},
                         {"progress_gaps", "4,6"},
                         {"rewards", "joker,2|coins,5|coins,99|[findLongestWord,3]"},
                         {"min_level", 10}};
        // Overwrites just the keys that are named, so a test states only what differs from a
        // working fair.
        settings.update(changes);
        RemoteValues::ReturnToBuiltIn();
        RemoteValues::Replace("WordFest", settings);
        // The manager is built after the settings are in place, and a fair with another id is
        // thereby met as on a fresh start.
        Begin();
    }
    void Begin() {
        StartGame();
        fest = &Object::Create("fair").Add<WordFestManager>();
        RemoteValues::LetAllRead();
        Frames(1);
    }
    static void Find(const std::vector<std::string_view>& words) {
        for (const std::string_view word : words) NotificationCenter::Post(NotificationType::WordMatched, word);
    }
    static bool HasSign() { return WordFestManager::AsFeature().sign().has_value(); }

    WordFestManager* fest = nullptr;
};

}  // namespace

TEST_F(WordFest, DaysOfPlayPayWhatTheyEarnOnce) {
    struct Step {
        const char* what;
        std::chrono::hours later;
        bool isAnotherStart;
        std::vector<std::string_view> words;
        int tier, score;
        Prizes takes;
    };
    // The steps build on each other, so their order is fixed. The gaps are 4 and 6 points, and the
    // last gap holds for later tiers too. In the fourth step 3 points are there, boat adds 1 and
    // rose 3: 7 - 6 leaves tier 2 with a score of 1. In the sixth rose is new again after the list
    // went back, so 3 + 3 + 1 + 1 = 8 leaves 2.
    const Step steps[] = {
        {"three points for a new word, none for one of later days", 0h, false, {"boat", "rose"}, 0, 3, {}},
        {"one for a known word; a prize waits", 0h, false, {"BOAT"}, 1, 0, {{joker, 2}}},
        {"it is given once", 0h, true, {"wave"}, 1, 3, {}},
        {"other words; the one that stays is known", 48h, false, {"wave", "boat", "rose"}, 2, 1, {{coins, 5}}},
        {"the clock goes back", -24h, true, {"boat", "boat"}, 2, 3, {}},
        {"and on, in the last hour", 119h, false, {"rose", "rose", "rose"}, 3, 2, {{findLongestWord, 3}}},
        {"after the end", 2h, true, {"boat"}, 3, 2, {}},
    };
    for (const Step& step : steps) {
        SCOPED_TRACE(step.what);
        MoveWallClock(step.later);
        if (step.isAnotherStart) Begin();
        Find(step.words);
        EXPECT_EQ(fest->Tier(), step.tier);
        EXPECT_EQ(fest->Score(), step.score);
        // The prize has to outlast this restart, and it must still be handed out only once, which
        // the second call to CheckForRewards shows.
        Begin();  // killed before the player takes it
        // Reads the inventory only where a prize is expected, since an empty list has no first
        // item to ask for.
        const auto count = [&] { return step.takes.empty() ? 0 : inventory->GetItemCount(step.takes[0].item); };
        const int before = count();
        EXPECT_EQ(fest->CheckForRewards(), step.takes);
        EXPECT_THAT(fest->CheckForRewards(), IsEmpty());
        EXPECT_EQ(count() - before, step.takes.empty() ? 0 : step.takes[0].count);
    }
    EXPECT_FALSE(HasSign());
}

TEST_F(WordFest, PrizesWaitBeyondTheEndAndTheNextFairBeginsAnew) {
    Find({"boat", "wave"});
    // Six days lead exactly to the end. The two new words brought 6 points, more than the first
    // gap of 4, so a prize is waiting and keeps the sign up.
    MoveWallClock(24h * 6);
    ASSERT_TRUE(HasSign());
    EXPECT_FALSE(WordFestManager::AsFeature().sign()->until) << "no time is left to show";
    // Starts at the very moment the first fair ends. Tier, score and word counts are reset, but
    // the joker of the old fair is still owed.
    Open("second", {{"start_date", "2023-11-16T12:00:00"}, {"end_date", "2023-11-20T12:00:00"}});
    EXPECT_EQ(fest->Tier(), 0);
    EXPECT_EQ(fest->Score(), 0);
    EXPECT_THAT(fest->ActiveWords(), ElementsAre(Word{"boat", 0}, Word{"wave", 0}));
    EXPECT_EQ(fest->CheckForRewards(), (Prizes{{joker, 2}}));
}

// The player takes his time, and messages come.
TEST_F(WordFest, ACelebrationThatAnotherScreenCoveredHoldsNobodyBack) {
    Find({"boat", "wave"});
    const Object& fair = GUIManager::ShowGUI(GUI_WordfestDialog)->Host();
    Frames(40);
    EXPECT_TRUE(fair.FindDeep("celebration")->IsActive());
    // Covers the fair while its celebration is showing. When the message closes, the fair has to
    // come back without it.
    UIScreenBase* message = GUIManager::ShowGUI(GUI_ModalDialog);
    Frames(20);
    message->CloseScreen();
    Frames(20);
    EXPECT_TRUE(fair.IsActive());
    EXPECT_FALSE(fair.FindDeep("celebration")->IsActive()) << "it would wait for an answer that nobody hears";
    GUIManager::DisableGUI(GUI_WordfestDialog);
}

TEST_F(WordFest, TheNextWordsComeBeforeThePlayersEyes) {
    const Object& fair = GUIManager::ShowGUI(GUI_WordfestDialog)->Host();
    Frames(40);
    // From noon on November 10 this leads to midnight on November 14, past the change of lists at
    // noon on November 12. The dialog stays open meanwhile, so it has to swap wave for rose by
    // itself.
    MoveWallClock(84h);
    Frames(40);
    std::vector<std::string> words;
    for (const Label* label : fair.GetAllInChildren<Label>()) words.push_back(label->text);
    // Other labels of the dialog are in the list too, so only the presence of the new words is
    // asked for.
    EXPECT_THAT(words, testing::IsSupersetOf({"BOAT", "ROSE"}));
    GUIManager::DisableGUI(GUI_WordfestDialog);
}

TEST_F(WordFest, ItsButtonOpensALevelOnTheMapAndGoesBackToTheOneBehindIt) {
    ScreenFlow flow;
    struct : MapPort {
        void ChooseLevelToPlay() override { ++levelsChosen; }
        int levelsChosen = 0;
    } map;
    Port<MapPort>::Register(&map);
    // On the map the button asks for a level, which makes the count 1. During play it only closes
    // the dialog, so the count is still 1 after the second round.
    for (const MenuState state : {MenuState::ViewingMap, MenuState::Playing}) {
        flow.state = state;
        GUIManager::ShowGUI(GUI_WordfestDialog)->Host().GetInChildren<LetsPlay>()->OnLetsPlayMsg();
        Frames(20);
        EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_WordfestDialog));
        EXPECT_EQ(map.levelsChosen, 1);
    }
    // The port holds a pointer to a local object, so it must be cleared before map goes out of
    // scope.
    Port<MapPort>::Register(nullptr);
}

TEST_F(WordFest, PrizesOfAnEarlierVersionWaitToo) {
    // An older way of storing waiting prizes. The unknown item in the middle is dropped, the other
    // two are taken over.
    QXPrefs::SetString("WordFestReward", "joker,1|nothing,3|coins,5");
    const int before = inventory->GetItemCount(coins);
    // Starts twice, so that prizes taken over at the first start are neither doubled nor lost at
    // the second.
    for (int start = 0; start < 2; ++start) {
        Begin();
        World::FindFirst<WordFestManager>()->Host().Add<RewardChestManager>();  // pays what doesn't wait
        Frames(1);
    }
    EXPECT_TRUE(WordFestManager::AsFeature().sign()->isToCollect);
    EXPECT_EQ(inventory->GetItemCount(coins), before);
    Find({"boat", "wave"});
    // The old prizes come first, followed by the one just won with 6 points. After another restart
    // nothing is left, so the old entry isn't read again.
    EXPECT_EQ(fest->CheckForRewards(), (Prizes{{joker, 1}, {coins, 5}, {joker, 2}}));
    Begin();
    EXPECT_THAT(fest->CheckForRewards(), IsEmpty());
    EXPECT_EQ(inventory->GetItemCount(coins), before + 5);
}

TEST_F(WordFest, APrizeOfThePoolIsTheOneThatWasAnnounced) {
    Open("pool", {{"rewards", "joker,2|coins,9|[coins,1|coins,2|coins,3|coins,4|coins,5|coins,6]"}});
    // Nothing is drawn yet, so the first prize of the pool is shown in place of the 9 coins.
    EXPECT_EQ(fest->getReward(1), (ChestPrizeData{coins, 1})) << "the first of all";
    Find({"boat", "wave"});
    fest->CheckForRewards();
    const ChestPrizeData announced = fest->getReward(2);
    // All later steps share the drawn prize until it is won. If each look drew anew from the six,
    // twenty equal answers would hardly ever happen.
    for (int look = 0; look < 20; ++look) EXPECT_EQ(fest->getReward(9), announced);
}

TEST_F(WordFest, InvitesAlsoWhereItBeginsWhileTheGameIsOpen) {
    Open("tomorrow", {{"start_date", "2023-11-11T00:00:00"}});
    Object::Create("windows").Add<WindowsManager>();
    // DeleteFromQueue tells whether the dialog was queued and also removes it, so the second check
    // can't be fooled by a leftover of the first.
    const auto invitesOnNewDay = [] {
        WordFestManager::AsFeature().greet(1);
        return GUIManager::DeleteFromQueue(GUI_WordfestDialog);
    };
    EXPECT_FALSE(invitesOnNewDay());
    // No restart lies between the two checks: the fair has to notice by the clock alone that it
    // has begun.
    MoveWallClock(24h);
    EXPECT_TRUE(invitesOnNewDay());
}

TEST_F(WordFest, WordsOfAnotherLanguageTakeTheCountsOver) {
    Find({"wave"});
    fest->Look();
    Localization::SetLanguage("German");
    NotificationCenter::Post(NotificationType::ChangedLanguage);
    // Counts move by position, not by spelling: wave is second in the English list, so its 1 goes
    // to welle, the second of the German one.
    EXPECT_THAT(fest->ActiveWords(), ElementsAre(Word{"boot", 0}, Word{"welle", 1}));
    EXPECT_THAT(fest->Look().words, IsEmpty())
        << "the old ones would be shown once more, in letters that aren't theirs";
}

TEST_F(WordFest, IsThereForThoseWhoHaveComeFarEnoughAndABrokenOneForNobody) {
    EXPECT_TRUE(HasSign());
    QXPrefs::SetInt("total_unique_levels_played", 9);
    // The level count is looked up again for each sign, as no restart follows the change.
    EXPECT_FALSE(HasSign());
    QXPrefs::SetInt("total_unique_levels_played", 10);
    // Each case spoils or switches off one setting of an otherwise working fair, so each must be
    // enough by itself to hide the sign and to keep words from scoring.
    for (const Json& broken : {Json{{"rewards", "joker,1"}}, Json{{"words", "no json"}}, Json{{"progress_gaps", "0"}},
                               Json{{"enabled", false}}, Json{{"start_date", "soon"}}}) {
        Open("broken", broken);
        EXPECT_FALSE(HasSign()) << broken;
        Find({"boat"});
        EXPECT_EQ(fest->Score(), 0);
    }
}

TEST_F(WordFest, KnowsItsTimeTiers) {
    const WordFestData data = fest->Data();
    // The fair lasts 192 hours, so with two word lists the border lies at 96. The first second of
    // the new tier already belongs to it.
    const auto at = [&](std::chrono::seconds time) { return data.start + time; };
    EXPECT_EQ(data.getTimeTier(at(96h - 1s)), 0);
    EXPECT_EQ(data.getTierSecondsLeft(at(96h - 1s)), 1);
    EXPECT_EQ(data.getTimeTier(at(96h)), 1);
    EXPECT_EQ(data.getTierSecondsLeft(at(96h)), 0) << "the last one ends with the fair";
    // Past the end the tier is one beyond the last index, 2 with two lists.
    EXPECT_EQ(data.getTimeTier(at(192h + 1s)), 2);
    EXPECT_EQ(data.SecondsLeft(at(-1s)), 0);
    // Holds only the changes between lists, so neither the start nor the end appears.
    EXPECT_THAT(data.getTiersTimes(), ElementsAre(at(96h)));
    EXPECT_EQ(fest->getBannerTitle(), "Sea");
    // With no lists at all everything is tier 0, even at 100 hours, where two lists would give 1.
    Open("without tiers", {{"wordclouds_number", 0}});
    EXPECT_EQ(fest->Data().getTimeTier(at(100h)), 0);
    EXPECT_THAT(fest->Data().getTiersTimes(), IsEmpty());
}

TEST_F(WordFest, RemindsOfEachNewListWithItsOwnName) {
    const std::vector<Reminder> reminders = WordFestManager::AsFeature().remind();
    ASSERT_EQ(reminders.size(), 3U);
    // The settings give local time while reminders are kept in UTC, so the offset is taken off.
    const Moment start = fest->Data().start - Clock::LocalOffset();
    // First comes the warning six hours before the end, then the new list at 96 hours, then a
    // second call three hours later that names it. The list isn't sorted by time.
    EXPECT_EQ(reminders[0].when, start + 192h - 6h);
    EXPECT_EQ(reminders[1].when, start + 96h);
    EXPECT_EQ(reminders[2].when, start + 96h + 3h);
    EXPECT_THAT(reminders[2].text, testing::HasSubstr("Garden"));
    Open("later", {{"start_date", "2023-11-12T12:00:00"}});
    EXPECT_EQ(WordFestManager::AsFeature().remind().size(), 1U) << "of the opening";
}
