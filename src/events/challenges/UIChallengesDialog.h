// Two pads on a notice board: the task of the day, and the letter of the week.
#pragma once

#include <functional>

#include "engine/text/Label.h"
#include "events/challenges/WeeklyPrizes.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/text/UITextLocalizer.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/ElementProgressSlider.h"

class Character;
struct LevelObjective;

class UIChallengeItem : public Component {
  public:
    void InitAsDaily();
    void InitAsWeekly(std::function<void()> whenOver);

    void OnClickChest();

    static void Describe(Class<UIChallengeItem>& c);

  private:
    void Fill(const std::string& letters, const std::string& sentence, int progress, int target, bool isWon);

    Handle<ElementProgressSlider> progressSlider;
    Handle<Object> tile;  // with the letters that matter
    Handle<Label> letter;
    Handle<Label> objectiveText;
    Handle<Countdown> timerText;
    Handle<Object> chestClosed;
    Handle<Object> chestOpened;
    Handle<WeeklyPrizes> prizes;  // none for the day's chest
};

class UIChallengesDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void QueueInit(const std::vector<std::any>& values) override;
    void CloseScreen() override;
    static void Describe(Class<UIChallengesDialog>& c);

  private:
    void ShowChallenges();

    Handle<UIChallengeItem> dailyChallenge;
    Handle<UIChallengeItem> weeklyChallenge;
    Handle<Character> creatureOfTheWeek;
    Handle<Object> withoutWeekly;  // fills the place
    Handle<UITextLocalizer> answer;
    double timeOpened = 0;
};
