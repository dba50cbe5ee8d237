/*
 * Runs one word task a day: settings supply the tasks and rewards, the preferences keep the index,
 * progress and day, and matched words raise the progress until the chest is won. Reading the
 * settings or changing the language parses the tasks, then moves the day on, then picks the task.
 * That order matters, because the index wraps at the length of the new list. The greet hook
 * repeats the day check through BeginDay, and tells an open dialog when the task has changed.
 */
#include "events/challenges/DailyChallengeManager.h"

#include <algorithm>

#include "board/objectives/LevelObjectives.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PlayerDay.h"
#include "engine/base/Text.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "levels/Letters.h"
#include "levels/ObjectiveTraits.h"
#include "play/chests/RewardChestManager.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(DailyChallengeManager);

namespace {

using SRResources::CanvasScreens::GUI_ChallengesDialog;

constexpr const char* dailyGroup = "Daily Challenge";
// The task itself is not stored, just its index, so a changed list in the settings can change the
// task in the middle of a day.
constexpr const char* indexKey = "DailyChallengeCurrentIndex";
constexpr const char* progressKey = "DailyChallengeCurrentProgress";
constexpr const char* completedKey = "DailyChallengeCurrentMissionCompleted";  // "True" or "False"
constexpr const char* takenKey = "DailyChallengeCurrentMissionPrizeTaken";     // likewise
constexpr const char* dayKey = "DailyMissionStartDate";                        // in seconds, by the wall clock

}  // namespace

// ---- the lists

std::vector<LevelObjective> DailyChallengeManager::ParseObjectives(std::string_view list) {
    std::vector<LevelObjective> objectives;
    for (const std::string& entry : RemoteValues::Split(list)) {
        const std::vector<std::string> parts = RemoteValues::Split(entry, '_');
        const auto count = RemoteValues::Parse<int>(parts[0]);
        // "3_NumOfWordsWithLetter_X" gives a target of 3, the type and the letter. An entry
        // without exactly three parts, with an unknown type or with one that doesn't count words
        // is dropped, and later tasks move up one index.
        const auto type = parts.size() == 3 ? FromName<LevelObjectiveType>(parts[1]) : std::nullopt;
        if (!count || *count <= 0 || !type || TraitsOf(*type).counted != Counted::Words) continue;
        LevelObjective objective;
        objective.type = *type;
        objective.targetValue = *count;
        if (*type == LevelObjectiveType::NumOfXLetterWords) {
            objective.wordLength = RemoteValues::Parse<int>(parts[2]).value_or(0);
            if (objective.wordLength <= 0) continue;
        } else {
            std::ranges::transform(parts[2], std::back_inserter(objective.text), LowerLetter);
            if (objective.text.empty()) continue;
        }
        objectives.push_back(std::move(objective));
    }
    return objectives;
}

std::vector<ChestPrizeData> DailyChallengeManager::ParseRewards(std::string_view list) {
    std::vector<ChestPrizeData> rewards;
    for (const std::string& entry : RemoteValues::Split(list, '|')) {
        const std::vector<ChestPrizeData> reward = Items::ParsePrizes(entry);
        // Unlike a bad task, an entry without a prize keeps its place, as one coin, so the rewards
        // after it stay at their index. Of several prizes in an entry the first is taken.
        rewards.push_back(reward.empty() ? ChestPrizeData{VorlandexInventoryItem::coins, 1} : reward[0]);
    }
    return rewards;
}

// ---- the day's task

Feature DailyChallengeManager::AsFeature() {
    return {.name = "challenges",
            .sign = IfThere(&DailyChallengeManager::Sign),
            .open = [] { GUIManager::ShowGUI(GUI_ChallengesDialog); },
            .greet =
                [](int) {
                    if (DailyChallengeManager* daily = Find()) daily->BeginDay();
                }};
}

void DailyChallengeManager::OnBegin() {
    using enum NotificationType;
    using Manager = DailyChallengeManager;
    RemoteValues::AddReader(SettingsTurn::DailyChallenge, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &Manager::OnPreWordMatched}, PreWordMatched);
    NotificationCenter::AddListener({this, &Manager::ParseObjectivesOfLanguage}, ChangedLanguage);
}

void DailyChallengeManager::ParseFromDynamicData() {
    isOffered = RemoteValues::Get<bool>(dailyGroup, "Interstital_Enabled");
    rewards = ParseRewards(RemoteValues::Get<std::string>(dailyGroup, "Rewards"));
    ParseObjectivesOfLanguage();
    Report();
    Invite();
}

void DailyChallengeManager::ParseObjectivesOfLanguage() {
    const std::string list = Text(Localization::Language(), "_Objectives");
    objectives = ParseObjectives(RemoteValues::Get<std::string>(dailyGroup, list));
    // The day has to move on first, since it changes the index that ChooseTask reads. The result
    // is not needed, as the task is chosen again either way.
    HasDayChanged();
    ChooseTask();
}

// Complete takes a reward by index and falls back to the first, so an empty list of rewards has to
// switch the challenge off before any word is counted.
bool DailyChallengeManager::IsEnabled() const { return isOffered && !objectives.empty() && !rewards.empty(); }

bool DailyChallengeManager::HasDayChanged() {
    const auto stored = RemoteValues::Parse<int>(QXPrefs::GetString(dayKey)).value_or(0);
    const auto day = std::chrono::floor<std::chrono::days>(Moment(std::chrono::seconds(stored)));
    const int passed = PlayerDay::DaysSince(day);
    if (passed == 0) return false;
    // These values belong together: with the day stored but not the rest, the next check would
    // find no day passed and leave yesterday's progress and flags in place.
    const Preferences::Transaction together;
    QXPrefs::SetString(dayKey, Text(Moment(PlayerDay::Today()).time_since_epoch().count()));
    // Nothing was stored before, so there are no days to count. Today is noted as the starting
    // point, while index and progress stay as they are.
    if (stored == 0) return false;
    const auto count = static_cast<long long>(std::max<std::size_t>(objectives.size(), 1));
    // Missed days count as well: with 7 tasks, index 5 and 3 days passed, (5 + 3) % 7 gives 1. An
    // empty list counts as length 1, which avoids a division by zero.
    QXPrefs::SetInt(indexKey, static_cast<int>((QXPrefs::GetInt(indexKey) + passed) % count));
    QXPrefs::SetInt(progressKey, 0);
    QXPrefs::SetString(completedKey, "False");
    QXPrefs::SetString(takenKey, "False");
    return true;
}

void DailyChallengeManager::ChooseTask() {
    if (objectives.empty()) return;
    // A negative index, or one beyond a list that has become shorter, falls back to the first
    // task. The stored index is left as it is.
    const auto index = static_cast<std::size_t>(std::max(0, QXPrefs::GetInt(indexKey)));
    objective = objectives[index < objectives.size() ? index : 0];
}

int DailyChallengeManager::getDailyChallengeProgress() const {
    // The stored progress can exceed the target after a change of language: 4 words done, then a
    // task that asks for 3, reads as 3.
    return std::min(QXPrefs::GetInt(progressKey), objective.targetValue);
}

bool DailyChallengeManager::isRewardCollected() const { return QXPrefs::GetString(takenKey) == "True"; }

long long DailyChallengeManager::getRemainingSeconds() const { return PlayerDay::SecondsLeft(); }

// ---- words

void DailyChallengeManager::OnPreWordMatched(const Notification& note) {
    if (!IsEnabled() || isRewardCollected() || EndlessModeManager::IsPhoenixWord()) return;
    if (!LevelObjectives::DoesWordCount(objective, note.Get<std::string_view>())) return;
    // Begun before the count, so that the flags set by Complete belong to the same group of writes
    // as the last word.
    const Preferences::Transaction together;
    QXPrefs::SetInt(progressKey, QXPrefs::GetInt(progressKey) + 1);
    if (getDailyChallengeProgress() >= objective.targetValue) Complete();
}

// The chest is owed from here on, and opens on the map.
void DailyChallengeManager::Complete() {
    const auto index = static_cast<std::size_t>(std::max(0, QXPrefs::GetInt(indexKey)));
    // Task and reward share the index. With 7 tasks and 5 rewards, task 6 gets reward 0.
    const ChestPrizeData prize = rewards[index < rewards.size() ? index : 0];
    QXPrefs::SetString(completedKey, "True");
    // Set at the win and not when the chest opens, because isRewardCollected is what keeps further
    // words from winning a second chest.
    QXPrefs::SetString(takenKey, "True");
    RewardChestManager::Win(Owed::NewId("daily challenge"),
                            {.chest = {{prize}}, .chestMaterial = ChestType::dailyChallengeReward});
    if (WindowsManager* windows = WindowsManager::Find()) {
        windows->AddStepAfterLevel([] { return GUIManager::ShowGUI(GUI_ChallengesDialog) != nullptr; });
    }
    StatsManager::Instance()->SetLastParticipatedEvent(dailyGroup);
    Analytics::Get().SendAttributionEvent("dailyChallengeComplete",
                                          {{std::string(NameOf(prize.item)), Text(prize.count)}});
}

// ---- on the map

void DailyChallengeManager::BeginDay() {
    if (!HasDayChanged()) return;
    // Has to come before the report and the message, since the dialog reads the new task as soon
    // as it hears of it.
    ChooseTask();
    Report();
    NotificationCenter::Post(NotificationType::DailyChallengeTimeUp);
    Invite();
}

void DailyChallengeManager::Invite() const {
    if (!IsTaskNew() || !WindowsManager::Find()) return;
    GUIManager::ShowGUIQueue(GUI_ChallengesDialog, FeatureScreens::ChallengesFeature, {},
                             {.isDue = IfThere(&DailyChallengeManager::IsTaskNew), .once = QXPrefs::GetString(dayKey)});
}

bool DailyChallengeManager::IsTaskNew() const { return IsEnabled() && getDailyChallengeProgress() == 0; }

void DailyChallengeManager::Report() const {
    if (!IsEnabled()) return;
    const auto day = static_cast<int>(Moment(PlayerDay::Today()).time_since_epoch().count());
    Analytics::Get().SendEvent("mission_progression", {{"mission_progression_goal", objective.targetValue},
                                                       {"mission_frequency", "daily"},
                                                       {"mission_type", "write_letters"},
                                                       {"mission_id", objective.text},
                                                       {"mission_progression_level", getDailyChallengeProgress()},
                                                       {"mission_start_time", day},
                                                       {"mission_end_time", day + 86'400}});
}

std::optional<MapSign> DailyChallengeManager::Sign() const {
    constexpr int levelsOfNewcomers = 3;
    // The sign appears from the fourth completed level on.
    if (!IsEnabled() || StatsManager::NumOfLevelsCompleted() <= levelsOfNewcomers) return {};
    const int progress = getDailyChallengeProgress(), target = objective.targetValue;
    MapSign sign{.picture = "challengesSign",
                 .text = Text(progress, '/', target),
                 .share = static_cast<float>(progress) / static_cast<float>(target)};
    const WeeklyChallengeData* weekly = WeeklyChallengeData::Find();
    if (weekly && weekly->IsWeeklyChallengeStillRunning() && !weekly->HasAlreadyWonWeeklyChallenge()) {
        sign.badge = "seal";
        sign.badgeText = Text(weekly->NumOfGoldenTilesUsed(), '/', weekly->WordsToForm());
    }
    return sign;
}
