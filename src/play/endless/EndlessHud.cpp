/*
 * Shows or hides the parts of the screen at GameStart, depending on whether the endless mode is
 * played, and afterwards follows the flags of EndlessModeManager. OnUpdate compares them with what
 * is shown, slides the rival in or out, and fades the sign and the board step by step.
 */
#include "play/endless/EndlessHud.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeManager.h"

REGISTER(EndlessHud);

namespace {

float Approach(float value, float target) {
    const float step = 2 * Clock::Delta();
    return std::clamp(target, value - step, value + step);
}

}  // namespace

void EndlessHud::Describe(Class<EndlessHud>& c) {
    c.Field("shown", &EndlessHud::shown);
    c.Field("hidden", &EndlessHud::hidden);
    c.Field("sign", &EndlessHud::sign);
    c.Field("roundLabel", &EndlessHud::roundLabel);
    c.Field("phoenixGodThinking", &EndlessHud::phoenixGodThinking);
}

void EndlessHud::OnCreate() {
    NotificationCenter::AddListener({this, &EndlessHud::OnGameStart}, NotificationType::GameStart);
}

void EndlessHud::OnGameStart() {
    const bool isEndless = EndlessModeManager::IsPlayingEndlessMode();
    for (const auto& part : shown) part->SetActive(isEndless);
    for (const auto& part : hidden) part->SetActive(!isEndless);
    phoenixGodThinking->SetActive(false);
    isPhoenixShown = false;
    if (const LevelView* view = LevelView::Current()) board = view->Host().GetInChildren<Panel>(Search::All);
    // A game that ended during a comparison may have left it dim, and outside the mode OnUpdate
    // doesn't brighten it.
    if (board) board->alpha = 1;
}

void EndlessHud::OnUpdate() {
    if (!EndlessModeManager::IsPlayingEndlessMode()) return;
    const EndlessModeManager& mode = *EndlessModeManager::Instance();
    if (mode.IsPhoenixOnStage() != isPhoenixShown) MovePhoenix(mode.IsPhoenixOnStage());
    const bool isStageTaken = isPhoenixShown || mode.IsComparing();
    sign->alpha = Approach(sign->alpha, isStageTaken ? 0.0f : 1.0f);
    // When the rival finds no word it stays on stage while isComparing is set, and the board then
    // stays bright.
    if (board) board->alpha = Approach(board->alpha, mode.IsComparing() && !isPhoenixShown ? 0.5f : 1.0f);
    if (shownRound == mode.RoundNumber()) return;
    shownRound = mode.RoundNumber();
    roundLabel->SetText(mode.RoundText());
}

void EndlessHud::MovePhoenix(bool isOnStage) {
    isPhoenixShown = isOnStage;
    Object& phoenix = *phoenixGodThinking;
    const float height = phoenix.Position().y;
    // Only a hidden rival starts from off screen. One that is still sliding out turns round where
    // it is.
    if (isOnStage && !phoenix.IsActive()) phoenix.SetPosition({OFFSCREEN_PHOENIX_POS_X, height});
    if (isOnStage) phoenix.SetActive(true);
    MyTween::StopAnimation(*this, slide);
    // The end of the slide reads isPhoenixShown afresh, so it hides the rival only if it is still
    // meant to be gone.
    slide = MyTween::ValueTo(
        *this, phoenix.Position().x, isOnStage ? 0 : OFFSCREEN_PHOENIX_POS_X, 0.25f,
        [&phoenix, height](float x) {
            phoenix.SetPosition({x, height});
        },
        {.ease = Ease::easeOutCubic, .OnComplete = [this] { phoenixGodThinking->SetActive(isPhoenixShown); }});
}
