// The fair by night: signs for the words, whose bulbs light up when they are found, and the prizes on the stage.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "events/wordfest/WordFestManager.h"
#include "play/launch/GamePause.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/ElementProgressSlider.h"

class UIWordfestDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void ComeBack() override;
    void ContinueButton() { rewardcontinue = true; }

    void OnDisable() override;
    static void Describe(Class<UIWordfestDialog>& c);

  private:
    using MatchedWords = WordFestManager::MatchedWords;

    void ShowScenery();
    void DropSigns();
    void Juggle(const std::string& word);
    void CountDown();
    void ShowWhetherOn();
    void ShowNextWords();
    Routine Fireworks();
    void Burst(Object& firework);

    // What is new since the last visit changes before the player's eyes.
    void ShowWords(const std::vector<MatchedWords>& words);
    void showActiveWords(const std::vector<MatchedWords>& seen);
    Routine LightUp(std::size_t sign);
    Routine wordTransition(Handle<Label> text, std::string destination, std::function<void()> meanwhile = {});

    Routine CheckReward(std::vector<ChestPrizeData> won, WordFestManager::Seen seen);
    Routine Celebrate(ChestPrizeData prize);
    void ShowPrizes(const std::optional<ChestPrizeData>& won, const ChestPrizeData& next);
    static void ShowPrize(Object& place, const ChestPrizeData& prize);

    Handle<Label> title;
    Handle<Object> banner;
    Handle<Label> theme;
    Handle<Object> scenery;
    Handle<Sprite> ownBackground;
    std::vector<Handle<Object>> fireworks;
    std::vector<Handle<Object>> signs;  // for the words
    std::vector<Handle<Object>> onlyWhileOn;
    std::vector<Handle<Object>> afterwards;  // a sign that says that the fair is over
    Handle<Countdown> timer;
    Handle<Object> nextWords;
    Handle<Countdown> timerNextWords;
    Handle<Object> prizes;
    Handle<Object> prizeWon;
    Handle<Object> prizeNext;
    Handle<Object> prizeLater;
    Handle<Object> juggled;
    Handle<ElementProgressSlider> pbar;
    Handle<Object> celebration;
    Handle<Object> celebrationLight;
    Handle<Object> celebrated;
    bool rewardcontinue = false;
    std::optional<GamePause::Scope> pause;  // of the level behind
};
