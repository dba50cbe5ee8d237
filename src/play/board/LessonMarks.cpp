/*
 * Lights up the cells of the current tutorial step and, for a swipe, frames the start together
 * with its possible ends. Show picks the step and restarts the age, from which fade-in and pulse
 * follow.
 */
#include "play/board/LessonMarks.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "levels/LevelTutorial.h"
#include "play/board/BoardLayout.h"

void LessonMarks::Show(const TutorialStep* newStep) {
    // Only the pointer is kept, so the step has to live until another Show replaces it.
    step = newStep;
    age = 0;
}

void LessonMarks::Draw(Painter& painter) {
    if (!step || step->highlightTiles.empty()) return;
    static const Image cellInLight("lessonCell");
    // Fully faded in after a third of a second, while the pulse swings between 0.7 and 1.
    const Color light{1, 1, 1, std::min(1.0f, age * 3) * (0.85f + 0.15f * std::sin(age * 4))};
    glow.image = cellInLight;
    for (const GridVector cell : step->highlightTiles) {
        painter.Draw(glow, Affine::Make(BoardLayout::PlaceOf(cell), 0, {1, 1}), light);
    }
    if (step->actionType == TutorialStep::ActionType::Swipe) DrawFrame(painter, light);
}

void LessonMarks::DrawFrame(Painter& painter, Color light) {
    static const Image golden("lessonFrame");
    const Vec2 from = BoardLayout::PlaceOf(step->swipeFrom);
    std::vector<GridVector> ways = step->otherSwipes;
    // Other swipes take the place of swipeTo, which counts only when there are none.
    if (ways.empty()) ways.push_back(step->swipeTo);
    Vec2 least = from, most = from;
    for (const GridVector way : ways) {
        const Vec2 to = BoardLayout::PlaceOf(way);
        least = {std::min(least.x, to.x), std::min(least.y, to.y)};
        most = {std::max(most.x, to.x), std::max(most.y, to.y)};
    }
    frame.image = golden;
    frame.mode = SpriteMode::Sliced;
    frame.size = most - least + Vec2{134, 134};
    const float size = 1 + 0.015f * std::sin(age * 4);
    painter.Draw(frame, Affine::Make((most + least) * 0.5f, 0, {size, size}), light);
}
