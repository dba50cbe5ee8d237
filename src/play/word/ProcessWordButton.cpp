/*
 * Slides a confirm and a cancel button in and out together by one value, `share`, which is 0 when
 * hidden and 1 in place. Notifications set two flags, for the length of the word and for a
 * power-up in use. OnUpdate joins them each frame with the state of the level and hands the
 * outcome to Slide, which acts only on a change.
 */
#include "play/word/ProcessWordButton.h"

#include <cmath>
#include <numbers>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeManager.h"
#include "play/lessons/TutorialManager.h"
#include "ui/text/Localization.h"

REGISTER(ProcessWordButton);

void ProcessWordButton::Describe(Class<ProcessWordButton>& c) {
    c.Field("confirm", &ProcessWordButton::confirm);
    c.Field("cancel", &ProcessWordButton::cancel);
    c.Field("glow", &ProcessWordButton::glow);
    c.Field("distance", &ProcessWordButton::distance);
    c.Field("hiddenDistance", &ProcessWordButton::hiddenDistance);
    c.Handler("OnProcessWordMsg", &ProcessWordButton::OnProcessWordMsg);
    c.Handler("OnCancelWordMsg", &ProcessWordButton::OnCancelWordMsg);
}

void ProcessWordButton::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &ProcessWordButton::OnWordUpdate}, WordBeingBuiltUpdate);
    NotificationCenter::AddListener({this, &ProcessWordButton::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &ProcessWordButton::OnPowerUpBegins}, ClickedOnInGamePowerUp);
    NotificationCenter::AddListener({this, &ProcessWordButton::OnPowerUpEnds}, FinishedInGamePowerUp);
}

void ProcessWordButton::OnEnable() {
    // Reset together with the place, so that the next Slide(true) counts as a change and brings
    // the buttons in.
    isShown = false;
    Place(0);
}

void ProcessWordButton::OnProcessWordMsg() {
    if (TilePuzzleController* level = LevelView::CurrentLevel()) level->word.Submit();
}

void ProcessWordButton::OnCancelWordMsg() {
    TilePuzzleController* level = LevelView::CurrentLevel();
    // In a tutorial a tap on cancel does nothing, which OnUpdate shows by dimming its sign.
    if (level && !TutorialManager::IsInTutorial()) level->word.Clear();
}

void ProcessWordButton::OnWordUpdate(const Notification& note) {
    isWordLongEnough = note.Get<std::string_view>().size() >= LetterSelection::MIN_WORD_LENGTH;
}

void ProcessWordButton::OnUpdate() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    const bool isAwaited = level && level->player.IsAwaited() && !EndlessModeManager::HasPlayerToWait();
    Slide(isWordLongEnough && isAwaited && !isPowerUpInUse);

    if (auto* sign = cancel->Get<Sprite>()) sign->color.a = TutorialManager::IsInTutorial() ? 0.35f : 1.0f;

    // The cosine below makes 300 full turns in 100 pi seconds, so the glow does not jump when the
    // time wraps, and the float stays small enough to be precise.
    const auto seconds = static_cast<float>(std::fmod(Clock::Now(), 100 * std::numbers::pi));
    // Swings between 0.1 and 0.9.
    if (glow) glow->color.a = 0.5f - 0.4f * std::cos(6 * seconds);
}

void ProcessWordButton::Slide(bool isIn) {
    // Called each frame, so an unchanged state must not start the tween again.
    if (std::exchange(isShown, isIn) == isIn) return;
    MyTween::StopAnimation(*this, animId);
    // Starts from the present share, so buttons that turn back midway do not jump.
    animId = MyTween::ValueTo(*this, share, isIn ? 1 : 0, 0.2f, [this](float value) { Place(value); },
                              {.ease = isIn ? Ease::easeOutBack : Ease::easeInCubic});
}

// The word ends where confirming follows.
void ProcessWordButton::Place(float newShare) {
    share = newShare;
    // Half way in, this is 900 + (384 - 900) * 0.5 = 642 with the default distances.
    const float x = hiddenDistance + (distance - hiddenDistance) * share;
    const float side = Localization::Onwards();
    // A wide window shows where they hide.
    for (const auto& button : {confirm, cancel}) button->SetActive(share > 0);
    confirm->SetPosition({side * x, 0});
    cancel->SetPosition({-side * x, 0});
}
