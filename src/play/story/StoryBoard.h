// The story told before a tribe's first level: pages of text over a moving picture. The picture's clip drives it
// through the handlers named "...AnimationEvent"; it ends by itself or with the skip button.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/tween/Easing.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ui/sound/SoundEvent.h"

class StoryBoard : public Component {
  public:
    static inline bool storyBoardInProgress = false;
    // The template of the story that comes before this level; empty where none does.
    static std::string_view NameBefore(int levelIndex);

    // From the template.
    Handle<Object> topParent;  // destroyed at the end; its own object where none is set
    Handle<Object> scalePivot;
    Handle<Label> label;
    Handle<Sprite> storyBoardFader;
    std::string textKeyPrefix = "storyboard";
    float timeScale = 1;
    float initialFadeOutDelay = 2;
    std::vector<SoundEvent> voiceOvers = AllVoiceOvers();  // one for each page

    void NextStoryPartAnimationEvent();
    void ZoomIntroAnimationEvent();
    void ZoomOutroAnimationEvent();
    void FadeOutStoryBoardFaderEvent();
    void ReachedEndOfStoryAnimationEvent(float duration);
    void OnSkipButtonActionMsg();

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<StoryBoard>& c);

  private:
    static std::vector<SoundEvent> AllVoiceOvers();
    Routine ShowNextPage();
    void Zoom(float from, float to, float seconds, Ease ease);
    void Speak();
    void Leave();

    int _currentPage = 0;  // counts pages whose text stands
    SoundEvent voice = SoundEvent::Null;
};
