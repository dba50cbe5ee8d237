// The fair's sign beside the board: how long the fair is on, the points after each of its words, and the way in.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class WordFestButton : public Component {
  public:
    void ShowPoints();  // for a moment
    void OnClick();

    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<WordFestButton>& c);

  private:
    void OnPlayerStartedPlaying() { SetLit(true); }
    void OnGameOver() { SetLit(false); }
    void SetLit(bool isLit);
    Routine TellPoints();
    Routine TellTime();

    Handle<Object> look;  // not while a lesson leads: its guide stands here
    Handle<Sprite> picture;
    Handle<Label> label;
    Handle<Object> glow;  // while a level is played, which is also when it can be tapped
    Handle<Object> prize;
    bool isUsable = false;
    RoutineId telling{};
};
