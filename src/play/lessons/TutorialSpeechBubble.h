// A friend who says what a step of a tutorial is about.
#pragma once

#include "creatures/Character.h"
#include "engine/draw/Panel.h"
#include "levels/LevelTutorial.h"
#include "ui/widgets/SpeechBubble.h"

class Notification;

class TutorialSpeechBubble : public Component {
  public:
    static constexpr float DELAY_FOR_INCORRECT_WORD = 3;

    Handle<SpeechBubble> bubble;
    Handle<Object> letterTimer;  // a sample letter that runs out of time
    Handle<Character> friendly;
    Handle<Object> powerUps;  // they make room
    Vec2 homePosition;
    Vec2 positionOverBoard;

    void OnContinueTutorialMsg();

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<TutorialSpeechBubble>& c);

  private:
    void OnShowStep(const Notification& note);
    void OnWaiting() { Hide(); }
    void OnFinished();
    void OnGameStart();
    void OnLevelEnds();
    void OnIncorrectWord();
    void Hide();
    void MovePowerUps(bool isIn);
    void StandOverBoard();
    bool HidesLetters() const;
    Routine Say(TutorialStep step);
    Routine Correct();

    std::string textKey;
    RoutineId speech;
    int powerUpsSlide = 0;
};
