/*
 * Runs the letter of the week. The week, its letter and the key for the stored count are worked
 * out from the clock at each call, so nothing has to be reset when a week ends. Join gives a
 * starting level the letter and the day's chance of gold. Matched words pass their golden tiles to
 * CountGoldenLetters, which stores the total and wins the chest at the goal before it reports and
 * updates the counter in the level.
 */
#include "events/challenges/WeeklyChallengeData.h"

#include <algorithm>
#include <stdexcept>

#include "core/messages/NotificationCenter.h"
#include "core/net/ServerTime.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "events/challenges/GoldenLetterCounter.h"
#include "levels/Letters.h"
#include "play/chests/RewardChestManager.h"
#include "play/word/WordInProgressManager.h"
#include "player/inventory/Items.h"
#include "player/stats/PlaySessions.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(WeeklyChallengeData);

namespace {

constexpr const char* weeklyGroup = "Weekly Challenge";
constexpr std::chrono::days week{7};
// Both are read and written with Id(), so each week has entries of its own and an old win doesn't
// block a new one.
constexpr PeriodKey lettersUsed("{P}");
constexpr PeriodKey isWon("hasAlreadyWonWeeklyChallenge{P}");

const Letters& Alphabet() { return Letters::Of(Localization::Language()); }

}  // namespace

Feature WeeklyChallengeData::AsFeature() {
    return {.name = "weeklyChallenge",
            .join = IfThere(&WeeklyChallengeData::Join),
            .running = IfThere(&WeeklyChallengeData::Running)};
}

std::optional<RunningEvent> WeeklyChallengeData::Running() const {
    if (!IsWeeklyChallengeStillRunning()) return {};
    return RunningEvent{"weekly challenge", std::string(1, Letter()), Week().start, Week().end};
}

void WeeklyChallengeData::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::WeeklyChallenge, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &WeeklyChallengeData::OnPreWordMatched}, NotificationType::PreWordMatched);
}

void WeeklyChallengeData::ParseFromDynamicData() {
    const auto text = [](const char* value) { return RemoteValues::Get<std::string>(weeklyGroup, value); };
    const std::vector<float> days = Items::ParseFloats(text("daysGoldenLetterProbabilities"));
    const std::vector<VorlandexInventoryItem> items = Items::ParseItems(text("prizes"));
    const std::vector<int> counts = Items::ParseIntegers(text("prizeCounts"));
    const std::vector<int> weights = Items::ParseIntegers(text("prizeWeights"));
    // The lists are checked before any member is written, so lists that fail leave the former
    // values standing. More than seven chances are accepted, and the surplus is ignored.
    if (days.size() < chances.size()) throw std::runtime_error("a week needs seven chances of gold");
    if (items.empty() || items.size() != counts.size() || items.size() != weights.size()) {
        throw std::runtime_error("the week's prizes, counts and weights don't go together");
    }
    start = ServerTime::NeedTime(text("starts"));
    std::copy_n(days.begin(), chances.size(), chances.begin());
    loot.clear();
    // The three lists run in parallel: the second item goes with the second count and the second
    // weight.
    for (std::size_t i = 0; i < items.size(); ++i) loot.push_back({{items[i], counts[i]}, weights[i]});
    goal = RemoteValues::Get<int>(weeklyGroup, "wordsToForm");
    // A goal of 0 would be met by the first golden letter, so it switches the challenge off.
    isEnabled = RemoteValues::Get<bool>(weeklyGroup, "isEnabled") && goal > 0;
}

// ---- the week and its letter

TimeWindow WeeklyChallengeData::Week() const { return RepeatingPeriod(NowUtc(), start, week); }

bool WeeklyChallengeData::IsWeeklyChallengeStillRunning() const {
    constexpr int levelsOfBeginners = 15;
    // The challenge begins with the sixteenth completed level, and not in a player's first
    // session.
    return isEnabled && StatsManager::NumOfLevelsCompleted() > levelsOfBeginners && !PlaySessions::IsFirstSession() &&
           Week().isOn && Letter() != '-';
}

long long WeeklyChallengeData::SecondsLeft() const { return Week().SecondsLeft(NowUtc()); }

int WeeklyChallengeData::LetterIndex() const {
    const auto letters = static_cast<long long>(std::max<std::size_t>(Alphabet().Alphabet().size(), 1));
    // The letters take turns: with 26 of them, week 27 has index 1. A negative week number can
    // give a negative index, which Letter turns into '-'.
    return static_cast<int>(Week().number % letters);
}

char WeeklyChallengeData::Letter() const { return LetterIndex() < 0 ? '-' : Alphabet().LetterAt(LetterIndex()); }

std::string WeeklyChallengeData::ShownLetter() const {
    return StringExtension::ToUpper(Alphabet().GetCharacterToDisplay(Letter()));
}

std::string WeeklyChallengeData::Id() const {
    // The letter is part of the key, so a change of language that changes the letter also leads to
    // another count and another win mark.
    return Text(ServerTime::DateToString(Week().end), " - ", std::string(1, Letter()));
}

// ---- golden letters

int WeeklyChallengeData::NumOfGoldenTilesUsed() const { return lettersUsed.Read(Id()); }
bool WeeklyChallengeData::HasAlreadyWonWeeklyChallenge() const { return isWon.Read(Id()) == 1; }

void WeeklyChallengeData::Join(LevelStart& level) const {
    if (!IsWeeklyChallengeStillRunning() || HasAlreadyWonWeeklyChallenge()) return;
    // Whole days since the week began: after 50 hours it is day 2, which takes the third chance.
    // The clamp keeps the index within the seven entries.
    const auto day = std::clamp<long long>((NowUtc() - Week().start) / std::chrono::days(1), 0, 6);
    level.goldenLetter = Letter();
    level.chanceOfGold = chances[static_cast<std::size_t>(day)];
}

void WeeklyChallengeData::OnPreWordMatched(const Notification& note) {
    // Without this week's letter in the word, its golden tiles are not even asked for.
    if (note.Get<std::string_view>().find(Letter()) == std::string_view::npos) return;
    CountGoldenLetters(WordInProgressManager::NumOfGoldenTilesInCurrentWord());
}

void WeeklyChallengeData::CountGoldenLetters(int letters) {
    if (letters == 0 || !IsWeeklyChallengeStillRunning() || HasAlreadyWonWeeklyChallenge()) return;
    {
        // Total and win mark belong to one group of writes. The inner braces end it before the
        // report and the counter, which read the stored total.
        const Preferences::Transaction together;
        lettersUsed.Write(Id(), NumOfGoldenTilesUsed() + letters);
        // Letters can pass the goal in one step: 19 used and 2 more make 21 of 20. The win mark
        // then stops further counting, so the chest is won once for this Id.
        if (NumOfGoldenTilesUsed() >= goal) Win();
    }
    Report();
    GoldenLetterCounter::Count();
}

// The chest is owed from here on, and opens after the level.
void WeeklyChallengeData::Win() const {
    // The prize is drawn at the win, not when the chest opens. The loot has entries here, because
    // isEnabled is set only after an empty list has been refused.
    const ChestPrizeData prize = loot[RewardChestManager::GetRandomLootIndex(loot)].prize;
    isWon.Write(Id(), 1);
    // The id is built from the week and not made anew, so the same week and letter give the same
    // id.
    RewardChestManager::Win("weekly challenge " + Id(),
                            {.chest = {{prize}}, .chestMaterial = ChestType::weeklyChallenge});
    StatsManager::Instance()->SetLastParticipatedEvent(weeklyGroup);
    Analytics::Get().SendAttributionEvent("weeklyChallengeComplete", {{"golderLetters", Text(goal)}});
}

void WeeklyChallengeData::Report() const {
    const auto seconds = [](Moment moment) { return static_cast<double>(moment.time_since_epoch().count()); };
    Analytics::Get().SendEvent("mission_progression", {{"mission_progression_goal", goal},
                                                       {"mission_frequency", "weekly"},
                                                       {"mission_type", "write_letters"},
                                                       {"mission_id", std::string(1, Letter())},
                                                       {"mission_progression_level", NumOfGoldenTilesUsed()},
                                                       {"mission_start_time", seconds(start)},
                                                       {"mission_end_time", seconds(Week().end)}});
}
