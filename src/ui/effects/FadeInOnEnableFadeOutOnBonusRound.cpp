#include "ui/effects/FadeInOnEnableFadeOutOnBonusRound.h"

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"

using This = FadeInOnEnableFadeOutOnBonusRound;

static const Registered<This> registered("FadeInOnEnableFadeOutOnBonusRound");

void This::OnCreate() {
    panel = Host().Get<Panel>();
    if (panel) originalAlpha = panel->alpha;
    NotificationCenter::AddListener({this, &This::OnPreparingForFinalBonusWords},
                                    NotificationType::PreparingForFinalBonusWords);
}

void This::OnEnable() {
    if (!panel) return;
    panel->alpha = 0;
    FadeTo(originalAlpha, delay);
}

void This::OnPreparingForFinalBonusWords() {
    if (IsRunning()) FadeTo(0, 0);
}

void This::FadeTo(float alpha, float after) {
    if (!panel) return;
    MyTween::ValueTo(*this, panel->alpha, alpha, animationTime, [shown = panel](float value) { shown->alpha = value; },
                     {.delay = after});
}

void This::Describe(Class<This>& c) {
    c.Field("animationTime", &This::animationTime);
    c.Field("delay", &This::delay);
}
