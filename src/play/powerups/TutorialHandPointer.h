// A hand that shows what to do: it draws a tile to its neighbour, taps letters one after the other, or points at
// something. Its object stands where the fingertip is.
#pragma once

#include <vector>

#include "core/tween/Easing.h"
#include "engine/draw/Sprite.h"
#include "levels/LevelTutorial.h"
#include "play/powerups/InGamePowerUp.h"

class Notification;

class TutorialHandPointer : public Component {
  public:
    static constexpr float SWIPE_DELAY = 0.15f;
    static constexpr float PAUSE_FOR_LOOPING = 3;

    Handle<Sprite> hand;
    Handle<Sprite> arrow;  // runs ahead of a swipe
    Handle<Object> confirm;
    Handle<Object> askForHelp;
    std::vector<Handle<InGamePowerUp>> powerUps;

    void AdjustHandScaleAndOrientation(TutorialStep::HandPosition position);
    // Swings beside the target until it is stopped.
    void PointTo(const Object& target, Vec2 offset, float duration = 0.5f, Ease ease = Ease::easeOutCubic);
    void StopHand();
    void Raise(bool isAboveDialogs);
    InGamePowerUp* ButtonOf(VorlandexInventoryItem item) const;  // none where the level has none

    void OnCreate() override;
    static void Describe(Class<TutorialHandPointer>& c);

  private:
    void OnShowStep(const Notification& note);
    void OnIncorrectWord();
    void OnWordUpdate(const Notification& note);
    void ShowHand(bool isShown);
    Vec2 OffScreen() const;
    const Object* TargetOf(const TutorialStep& step) const;

    Routine Demonstrate(TutorialStep step);
    Routine SwipeAgainAndAgain(TutorialStep step);
    Routine TapAgainAndAgain(std::vector<GridVector> cells);
    Routine Point(Handle<Object> target, Vec2 place, Vec2 offset, float duration, Ease ease);
    Routine Glide(Vec2 to, float size, float seconds, Ease ease);
    Routine RunAhead(Vec2 from, Vec2 to);

    TutorialStep step;
    TutorialStep::HandPosition side = TutorialStep::HandPosition::FromBottomRight;
    RoutineId demonstration;
    RoutineId running;
};
