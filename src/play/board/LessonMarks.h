// What a lesson points out on the board: the cells that matter glow, and a golden frame lies around the tiles that
// change places.
#pragma once

#include "engine/draw/Sprite.h"
#include "ui/effects/Painter.h"

struct TutorialStep;

class LessonMarks {
  public:
    void Show(const TutorialStep* newStep);  // none: nothing
    void Advance(float seconds) { age += seconds; }
    void Draw(Painter& painter);

  private:
    void DrawFrame(Painter& painter, Color light);

    const TutorialStep* step = nullptr;
    float age = 0;
    Sprite glow;
    Sprite frame;
};
