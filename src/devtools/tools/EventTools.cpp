// Events begin, end and fill. What the calendar decides is changed in the settings of this run.
#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "devtools/tools/EventSettings.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "events/streak/WinStreakManager.h"
#include "events/sunchest/SunChestManager.h"
#include "events/treasurehunt/TreasureHuntData.h"
#include "events/wordfest/WordFestManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/DailyMessagesManager.h"

namespace {

using std::chrono::days;
using std::chrono::seconds;
using namespace EventSettings;

// Puts now one day into a hunt of three days. These dates are in UTC, while the other events here
// use the wall clock.
void BeginTreasureHunt() {
    Change(SettingsTurn::TreasureHunt, "Treasure Hunt",
           {{"dateStart", InUtc(-days(1))}, {"dateEnd", InUtc(days(2))}, {"minLevel", 0}});
}

// The fair lasts as many days as it has stretches; it is noon in this one.
void BeginWordFest(int stretch) {
    const int count = WordFestManager::Instance()->Data().wordcloudsNumber;
    // Stretch 1 means 12 hours have passed, stretch 3 means 60. The end is reckoned from the same
    // start, so with 5 stretches it lies 108 hours ahead in the first one. A stretch one above the
    // count puts the end 12 hours into the past; this is how "Word fest ends" works.
    const seconds passed = days(stretch) - std::chrono::hours(12);
    Change(SettingsTurn::WordFest, "WordFest",
           {{"start_date", OnTheWall(-passed)}, {"end_date", OnTheWall(days(count) - passed)}, {"min_level", 0}});
}

void FindWords(int count) {
    WordFestManager& fest = *WordFestManager::Instance();
    const auto words = fest.ActiveWords();
    // Needed before front() below, which must not be called on an empty list.
    if (words.empty()) return CheatsManager::Instance()->Say("Word fest: no words today");
    // The same first word is posted each time, so a count of 3 means three finds of one word, not
    // three different words.
    for (int i = 0; i < count; ++i) {
        NotificationCenter::Post(NotificationType::WordMatched, std::string_view(words.front().word));
    }
    // Asked for after the posts, so that the message shows the score they led to, beside the gaps
    // of the current tier.
    CheatsManager::Instance()->Say("Word fest: ", fest.Score(), "/", fest.Data().getGaps(fest.Tier()));
}

void BeginWinStreak(seconds left) {
    // The length stays as the settings have it and only the start moves: with 7 active days and 2
    // days left, the streak began 5 days ago.
    const int length = RemoteValues::Get<int>("WinStreak", "active_days");
    Change(SettingsTurn::WinStreak, "WinStreak", {{"start_date", OnTheWall(left - days(length))}, {"min_level", 0}});
}

// Sets the number of wins and doesn't add to it. That is why "One more win" passes the current
// tier plus one, and "No wins" passes 0.
void WinInARow(int wins) {
    WinStreakManager& streak = *WinStreakManager::Instance();
    streak.setWinGames(wins);
    CheatsManager::Instance()->Say("Win streak: step ", streak.getTier());
}

void GildEachLetter() {
    // A probability of 1 in each of the seven places leaves nothing to chance.
    Change(SettingsTurn::WeeklyChallenge, "Weekly Challenge", {{"daysGoldenLetterProbabilities", "1,1,1,1,1,1,1"}});
}

// The empty duration is zero, so the gift is dated to this moment on the wall clock.
void GiveHolidayGift() { Change(SettingsTurn::HolidayGift, "Holiday Gift", {{"giveDate", OnTheWall({})}}); }

// As if the game had been left yesterday.
void LetADayPass() { DailyMessagesManager::ShowDailyDialogs(1); }

void OpenChestOfMany() {
    using Item = VorlandexInventoryItem;
    // The chest is won and shown under this one id.
    const std::string id = Owed::NewId("chest of the tools");
    const ChestMultiplePrizeData prizes{{{Item::coins, 5}, {Item::joker, 2}, {Item::findLongestWord, 1}}};
    // Must come before Show, which gets nothing but the id and so depends on the prizes handed
    // over here.
    RewardChestManager::Win(id, {.chest = prizes, .chestMaterial = ChestType::gold});
    RewardChestManager::Instance()->Show(id);
}

}  // namespace

// Numbers and counts are asked for inside the actions, so they are those of the tap and not of the
// moment when the list was built. "It invites again" clears the seen marks of whatever dialog
// shares the prefix, not only that of the win streak.
std::vector<DevTool> DevTools::EventTools() {
    return {
        {"Gifts"},
        {"A day passes", LetADayPass, "iconClock", {}, true},
        {"Holiday gift today", GiveHolidayGift, "giftParcel"},
        {"Chest of many", OpenChestOfMany, "goldChestIcon"},
        {"Five suns", [] { SunChestManager::IncrementSunChestBy(5); }, "powerUpIcon_sunchest"},
        {"Treasure hunt"},
        {"Treasure hunt begins", BeginTreasureHunt, "iconMap"},
        {"One step to treasure", [] { TreasureHuntData::Instance()->IncrementProgress(); }, "bronzeChestIcon"},
        {"Word fest"},
        {"Word fest begins", [] { BeginWordFest(1); }, "wordFestSign"},
        {"Stretch of the number", [] { BeginWordFest(CheatsManager::Instance()->Number().value_or(1)); },
         "wordFestSign"},
        {"Three words found", [] { FindWords(3); }, "wordFestSign"},
        {"Word fest ends", [] { BeginWordFest(WordFestManager::Instance()->Data().wordcloudsNumber + 1); },
         "iconClock"},
        {"Win streak"},
        {"Win streak begins", [] { BeginWinStreak(days(2)); }, "streakSign1"},
        {"One more win", [] { WinInARow(WinStreakManager::Instance()->getTier() + 1); }, "streakSign3"},
        {"No wins", [] { WinInARow(0); }, "streakSign0"},
        {"It invites again", [] { Forget("DialogHasBeenSeen_"); }, "streakSign1"},
        {"10 seconds left", [] { BeginWinStreak(seconds(10)); }, "iconClock"},
        {"Weekly challenge"},
        {"Always golden letters", GildEachLetter, "challengesSign"},
        {"Ten golden letters", [] { WeeklyChallengeData::Instance()->CountGoldenLetters(10); }, "challengesSign"},
    };
}
