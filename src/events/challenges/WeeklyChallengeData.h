// Each week one letter of the alphabet may turn golden on the board. Who uses enough of them wins the week's chest.
// Every week has another letter.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "core/time/Windows.h"
#include "play/launch/Feature.h"
#include "ports/RewardChest.h"

class Notification;

class WeeklyChallengeData : public SingleInstance<WeeklyChallengeData> {
  public:
    static Feature AsFeature();

    bool IsWeeklyChallengeStillRunning() const;
    long long SecondsLeft() const;
    char Letter() const;                      // in the code of the letters; '-' where the language has none
    std::string ShownLetter() const;          // as the player knows it
    int WordsToForm() const { return goal; }  // golden letters to use
    int NumOfGoldenTilesUsed() const;
    bool HasAlreadyWonWeeklyChallenge() const;
    const std::vector<ChestLoot>& Loot() const { return loot; }

    void CountGoldenLetters(int letters);  // of an accepted word

    void OnBegin() override;

  private:
    void Join(LevelStart& level) const;
    std::optional<RunningEvent> Running() const;
    void ParseFromDynamicData();
    void OnPreWordMatched(const Notification& note);
    void Win() const;
    void Report() const;

    TimeWindow Week() const;
    int LetterIndex() const;
    std::string Id() const;

    bool isEnabled = false;
    int goal = 0;
    Moment start = {};
    std::array<float, 7> chances = {};  // of gold, for each day of the week
    std::vector<ChestLoot> loot;
};
