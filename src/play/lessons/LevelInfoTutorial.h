// Explains a start boost in the level's dialog, once, where it can be used for the first time. For beginners it also
// points at the button that goes on.
#pragma once

#include <span>
#include <string>

#include "engine/draw/Sprite.h"
#include "play/lessons/SpeechBubble.h"
#include "play/powerups/ElementPowerupSelector.h"

class LevelInfoTutorial : public Component {
  public:
    Handle<Sprite> hand;  // its object stands at the fingertip
    Handle<SpeechBubble> bubble;
    Handle<Sprite> frame;  // around the boost

    // The boosts of the dialog: gem, bomb, and one that depends on the level. The words stand above its goals.
    void ShowLevelInfoTutorial(int levelNumber, std::span<const Handle<ElementPowerupSelector>> boosts, Object& goals);
    void ShowEndGameTutorial(const Object& button);
    void HideEndGameTutorial() { CloseTutorial(); }
    void CloseTutorial();
    void NextStep();
    void OnClickedContinueButtonMsg();

    static bool HasAlreadySeenLevelInfoTutorial(VorlandexInventoryItem item);

    void OnCreate() override;
    void OnDisable() override { CloseTutorial(); }
    static void Describe(Class<LevelInfoTutorial>& c);

  private:
    void OnToggledBoost();
    void Say(int step);
    Routine Begin();
    Routine Point(Handle<Object> target, Vec2 offset);

    std::span<const Handle<ElementPowerupSelector>> selectors;
    Handle<ElementPowerupSelector> explained;
    Handle<Object> below;
    int level = 0;
    int currentStep = 0;
    RoutineId pointing;
    RoutineId speech;
};
