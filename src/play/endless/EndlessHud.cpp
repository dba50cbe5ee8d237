#include "play/endless/EndlessHud.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/time/Clock.h"
#include "play/endless/EndlessModeManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<EndlessHud> registered("EndlessHud");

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
    c.Field("shade", &EndlessHud::shade);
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
    shade->color.a = 0;
}

void EndlessHud::OnUpdate() {
    if (!EndlessModeManager::IsPlayingEndlessMode()) return;
    const EndlessModeManager& mode = *EndlessModeManager::Instance();
    if (mode.IsPhoenixOnStage() != isPhoenixShown) MovePhoenix(mode.IsPhoenixOnStage());
    const bool isStageTaken = isPhoenixShown || mode.IsComparing();
    sign->alpha = Approach(sign->alpha, isStageTaken ? 0.0f : 1.0f);
    shade->color.a = Approach(shade->color.a, mode.IsComparing() ? 0.5f : 0.0f);
    if (shownRound == mode.RoundNumber()) return;
    shownRound = mode.RoundNumber();
    const std::string text = Format(Localization::Get("endlessMode.roundNumber"), {Text(shownRound)});
    roundLabel->SetText(StringExtension::ArabicFix(text));
}

void EndlessHud::MovePhoenix(bool isOnStage) {
    isPhoenixShown = isOnStage;
    Object& phoenix = *phoenixGodThinking;
    const float height = phoenix.Position().y;
    if (isOnStage && !phoenix.IsActive()) phoenix.SetPosition({OFFSCREEN_PHOENIX_POS_X, height});
    if (isOnStage) phoenix.SetActive(true);
    MyTween::StopAnimation(*this, slide);
    slide = MyTween::ValueTo(
        *this, phoenix.Position().x, isOnStage ? 0 : OFFSCREEN_PHOENIX_POS_X, 0.25f,
        [&phoenix, height](float x) {
            phoenix.SetPosition({x, height});
        },
        {.ease = Ease::easeOutCubic, .OnComplete = [this] { phoenixGodThinking->SetActive(isPhoenixShown); }});
}
