// Explains a start boost in the level's dialog, once, where it can be used for the first time: the creature of the
// dialog speaks, a hand taps the boost. For beginners the hand also points at the button that goes on.
#pragma once

#include <span>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "play/powerups/ElementPowerupSelector.h"
#include "ui/widgets/SpeechBubble.h"

class LevelInfoTutorial : public Component {
  public:
    Handle<Sprite> hand;  // its object stands at the fingertip
    Handle<SpeechBubble> bubble;
    Handle<Label> invitation;  // the second sentence
    Handle<Object> tail;       // of the bubble
    Handle<Sprite> frame;      // around the boost

    // The boosts of the dialog: gem, bomb, and one that depends on the level. The speaker steps aside for its words,
    // and the button that begins the level leaves the gold to the boost.
    void ShowLevelInfoTutorial(int levelNumber, std::span<const Handle<ElementPowerupSelector>> boosts,
                               Object& newSpeaker, Object& newPlayButton);
    void ShowEndGameTutorial(const Object& button);
    void HideEndGameTutorial() { CloseTutorial(); }
    void CloseTutorial();

    static bool HasAlreadySeenLevelInfoTutorial(VorlandexInventoryItem item);

    void OnCreate() override;
    void OnDisable() override { CloseTutorial(); }
    static void Describe(Class<LevelInfoTutorial>& c);

  private:
    void OnToggledBoost();
    void Say();
    void MoveSpeaker(float x);
    void PaintPlayButton(bool isNext);
    Routine Begin();
    Routine Point(Handle<Object> target, Vec2 offset);

    std::span<const Handle<ElementPowerupSelector>> selectors;
    Handle<ElementPowerupSelector> explained;
    Handle<Object> speaker;
    Handle<Object> playButton;
    int level = 0;
    bool hasBegun = false;
    RoutineId pointing;
    RoutineId speech;
    int speakerSlide = 0;
};
