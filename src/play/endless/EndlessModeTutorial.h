// The rival explains its game to who plays it for the first time, and announces each new board.
#pragma once

#include "engine/draw/Sprite.h"
#include "ui/widgets/SpeechBubble.h"

class EndlessModeTutorial : public Component {
  public:
    static constexpr int NUM_OF_TUTORIAL_STEPS = 6;

    Handle<Object> content;
    Handle<Object> phoenixGodSprite;
    Handle<SpeechBubble> bubble;
    Handle<Object> hand;  // points at the lives

    static EndlessModeTutorial* Current();

    bool IsInTutorial() const { return stepNumber > 0; }
    void NextStep();
    void ShowRandomPhoenixForNextLevel();  // leaves by itself when the board is there

    void OnCreate() override;
    static void Describe(Class<EndlessModeTutorial>& c);

  private:
    void OnGameStart();
    Routine BeginSoon();
    Routine LeaveSoon();
    void OnContinue();
    void Hide();
    void PutHandOverLives() const;
    void Say(const std::string& textKey);

    int stepNumber = 0;  // 0: it is silent
    RoutineId speech;
};
