/*
 * Runs a story from its first page to the way out. Enabling it resets the page, starts the music
 * and holds the clock's scale; the clip's events then change text and voice, zoom the picture and
 * lift the cover. Clip and skip button end it through the same method, which lets one caller pass,
 * fades to black and leaves for the map or the level. The static flag storyBoardInProgress guards
 * that end, and disabling clears it as well.
 */
#include "play/story/StoryBoard.h"

#include <algorithm>
#include <utility>

#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/platform/Window.h"
#include "engine/time/Clock.h"
#include "levels/MapProgress.h"
#include "play/features/LevelMapManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/SceneFader.h"
#include "ui/sound/MusicManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

REGISTER(StoryBoard);

namespace {

constexpr std::string_view storyTime = "story board";

void FadeToScene() {
    if (SceneFader* fader = SceneFader::Instance()) fader->FadeToScene();
}

// Pressing Replay or Play on the map has chosen the level. Whoever comes another way sees the story, then the map.
bool LeadsToTheMap() {
    const LevelMapManager* levels = LevelMapManager::Find();
    // All three must hold. Where no LevelMapManager is found, the story leads on into the level.
    return MapProgress().LastUnlockedNodeIndex() > 0 && levels && !levels->calledFromMap;
}

}  // namespace

std::string_view StoryBoard::NameBefore(int levelIndex) {
    constexpr std::pair<int, std::string_view> stories[] = {{0, "story/StoryBoardTribe1"},
                                                            {210, "story/StoryBoardTribe2"},
                                                            {600, "story/StoryBoardTribe3"},
                                                            {1000, "story/StoryBoardTribe4"}};
    for (const auto& [level, name] : stories) {
        // Just the exact index counts: 210 gives the second template, 211 an empty name.
        if (level == levelIndex) return name;
    }
    return {};
}

std::vector<SoundEvent> StoryBoard::AllVoiceOvers() {
    using enum SoundEvent;
    // Kept in page order, since Speak takes the page number as the index.
    return {StoryBoardVoiceOver0, StoryBoardVoiceOver1, StoryBoardVoiceOver2,  StoryBoardVoiceOver3,
            StoryBoardVoiceOver4, StoryBoardVoiceOver5, StoryBoardVoiceOver6,  StoryBoardVoiceOver7,
            StoryBoardVoiceOver8, StoryBoardVoiceOver9, StoryBoardVoiceOver10, StoryBoardVoiceOver11,
            StoryBoardVoiceOver12};
}

void StoryBoard::OnEnable() {
    storyBoardInProgress = true;
    Window::KeepAwake(true);
    // The cover starts opaque and the text invisible; the clip's handlers fade the one out and the
    // other in.
    if (storyBoardFader) storyBoardFader->color.a = 1;
    if (label) label->color.a = 0;
    _currentPage = 0;
    FadeToScene();
    if (MusicManager* music = MusicManager::Find()) music->PlayStoryBoardMusic();
    // Held under a name, and OnDisable has to release it under the same one.
    Clock::HoldScale(storyTime, timeScale);
}

void StoryBoard::OnDisable() {
    storyBoardInProgress = false;
    // While the app quits, clock, window and sound are left alone; the flag is cleared in either
    // case.
    if (App::isQuitting) return;
    Clock::ReleaseScale(storyTime);
    Window::KeepAwake(false);
    // The voice is forgotten as it is stopped, so that disabling again has nothing to stop.
    if (voice != SoundEvent::Null) SoundManager::Stop(std::exchange(voice, SoundEvent::Null), 1);
}

void StoryBoard::NextStoryPartAnimationEvent() { Start(ShowNextPage()); }

Routine StoryBoard::ShowNextPage() {
    constexpr float fadeOutTime = 0.5f;
    constexpr float fadeInTime = 2;
    co_await NextFrame();
    for (float timer = 0; timer < fadeOutTime; co_await NextFrame()) {
        timer += Clock::Delta();
        // The timer grows before it is used, so the last step may overshoot: at 0.52 the sum gives
        // -0.04, which is held at 0.
        label->color.a = std::max(0.0f, 1 - timer / fadeOutTime);
    }
    // The text changes while it is invisible. With the default prefix, page 3 reads the key
    // "storyboard.text3".
    label->SetText(Localization::Get(Format("{0}.text{1}", {textKeyPrefix, std::to_string(_currentPage)}), true));
    Speak();
    for (float timer = 0; timer < fadeInTime; co_await NextFrame()) {
        timer += Clock::Delta();
        label->color.a = std::min(1.0f, timer / fadeInTime);
    }
    // Raised last, so that text and voice use the same number. The clip's page events need to lie
    // further apart than both fades, 0.5 + 2 seconds of clock time, or the next one still finds
    // the old number.
    ++_currentPage;
}

void StoryBoard::Speak() {
    const auto page = static_cast<std::size_t>(_currentPage);
    // A page beyond the list of voices shows its text in silence.
    if (page >= voiceOvers.size()) return;
    voice = voiceOvers[page];
    SoundManager::Play(voice);
}

void StoryBoard::Zoom(float from, float to, float seconds, Ease ease) {
    // The pivot is tested at each step of the tween, so one that is missing or gone just stays
    // unscaled.
    const auto zoom = [this](float scale) { scalePivot ? scalePivot->SetScale(scale) : void(); };
    MyTween::ValueTo(*this, from, to, seconds, zoom, {.ease = ease});
}

void StoryBoard::ZoomIntroAnimationEvent() { Zoom(2, 1, 4, Ease::easeInOutSine); }
void StoryBoard::ZoomOutroAnimationEvent() { Zoom(1, 2, 6, Ease::easeInCubic); }

void StoryBoard::FadeOutStoryBoardFaderEvent() {
    if (!storyBoardFader) return;
    const auto fade = [fader = storyBoardFader](float alpha) { fader->color.a = alpha; };
    // In spite of its name, initialFadeOutDelay is the length of the fade and no wait before it.
    MyTween::ValueTo(*this, 1, 0, initialFadeOutDelay, fade);
}

void StoryBoard::OnSkipButtonActionMsg() {
    // The flag is already down while the screen fades to black, so further taps then do nothing.
    if (!storyBoardInProgress) return;
    ReachedEndOfStoryAnimationEvent(0.5f);
    Analytics::Get().SendEvent("Skipped Intro");
}

// Once: a skipped story's clip comes to its end as well.
void StoryBoard::ReachedEndOfStoryAnimationEvent(float duration) {
    if (!std::exchange(storyBoardInProgress, false)) return;
    Analytics::Get().SendEvent("Viewed All Intro");
    SceneFader* fader = SceneFader::Instance();
    if (!fader) return Leave();
    // The fade can outlast this object, hence the handle: Leave runs only if the story is still
    // there. Without a fader it runs at once, above.
    fader->FadeToBlack([self = Handle<StoryBoard>(this)] { self ? self->Leave() : void(); }, duration);
}

void StoryBoard::Leave() {
    // Asked once and kept, so that both branches below agree whatever the notices and the teardown
    // change.
    const bool leadsToTheMap = LeadsToTheMap();
    if (!leadsToTheMap) NotificationCenter::Post(NotificationType::ForceShowObjectives);
    Object& story = topParent ? *topParent : Host();
    story.SetActive(false);  // it lets the screen sleep again before the level keeps it awake
    // From here on no member is touched, just the local flag and free functions, because the
    // object is on its way out.
    story.Destroy();
    if (leadsToTheMap) {
        FadeToScene();
        Port<ScreenFlowPort>::Get().OnExitToMapClickedMsg();
    } else {
        NotificationCenter::Post(NotificationType::StoryBoardFinished);
        FadeToScene();
    }
}

void StoryBoard::Describe(Class<StoryBoard>& c) {
    c.Field("topParent", &StoryBoard::topParent);
    c.Field("scalePivot", &StoryBoard::scalePivot);
    c.Field("label", &StoryBoard::label);
    c.Field("storyBoardFader", &StoryBoard::storyBoardFader);
    c.Field("textKeyPrefix", &StoryBoard::textKeyPrefix);
    c.Field("timeScale", &StoryBoard::timeScale);
    c.Field("initialFadeOutDelay", &StoryBoard::initialFadeOutDelay);
    c.Field("voiceOvers", &StoryBoard::voiceOvers);

    // The clip finds its handlers by these strings, so they have to stay in step with it.
    c.Handler("NextStoryPartAnimationEvent", &StoryBoard::NextStoryPartAnimationEvent);
    c.Handler("ZoomIntroAnimationEvent", &StoryBoard::ZoomIntroAnimationEvent);
    c.Handler("ZoomOutroAnimationEvent", &StoryBoard::ZoomOutroAnimationEvent);
    c.Handler("FadeOutStoryBoardFaderEvent", &StoryBoard::FadeOutStoryBoardFaderEvent);
    c.Handler("ReachedEndOfStoryAnimationEvent", &StoryBoard::ReachedEndOfStoryAnimationEvent);
    c.Handler("OnSkipButtonActionMsg", &StoryBoard::OnSkipButtonActionMsg);
}
