// Each day has a task with words, taken in turn from a list for each language. Words of every level count. Who does it
// finds a chest on the map.
#pragma once

#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "core/time/Windows.h"
#include "levels/LevelTemplate.h"
#include "play/launch/Feature.h"
#include "ports/RewardChest.h"

class Notification;

class DailyChallengeManager : public SingleInstance<DailyChallengeManager> {
  public:
    static Feature AsFeature();

    bool IsEnabled() const;
    const LevelObjective& getDailyObjective() const { return objective; }
    int getDailyChallengeProgress() const;
    bool isRewardCollected() const;
    long long getRemainingSeconds() const;  // until midnight

    // "3_NumOfWordsWithLetter_X,1_FindSpecificWord_FUN": how often, what, and its letters or length.
    static std::vector<LevelObjective> ParseObjectives(std::string_view list);
    static std::vector<ChestPrizeData> ParseRewards(std::string_view list);  // "joker,1|coins,2"

    void OnBegin() override;

  private:
    std::optional<MapSign> Sign() const;
    void ParseFromDynamicData();
    void ParseObjectivesOfLanguage();
    void OnPreWordMatched(const Notification& note);
    void BeginDay();
    void Complete();
    void Invite() const;
    bool IsTaskNew() const;
    void Report() const;

    // A new day has the next task; those of days without a game are passed over.
    bool HasDayChanged();
    void ChooseTask();

    std::vector<LevelObjective> objectives;
    std::vector<ChestPrizeData> rewards;
    LevelObjective objective;
    bool isOffered = false;
};
