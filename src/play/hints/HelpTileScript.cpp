#include "play/hints/HelpTileScript.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "ui/utils/UIUtils.h"

static const Registered<HelpTileScript> registered("HelpTileScript");

void HelpTileScript::Describe(Class<HelpTileScript>& c) {
    c.Field("timerSprite", &HelpTileScript::timerSprite);
    c.Field("letterBg", &HelpTileScript::letterBg);
}

// The game is paused while it is explained.
void HelpTileScript::OnEnable() {
    constexpr float seconds = 5;
    letterBg->color.a = 1;
    MyTween::ValueTo(*this, 1, 0, seconds, [this](float timeLeft) { Show(timeLeft); },
                     {.OnComplete = [this] { Blink(); }, .useRealTime = true});
}

// A third of the colour circle: from red by yellow to green.
void HelpTileScript::Show(float timeLeft) {
    timerSprite->fill = timeLeft;
    timerSprite->color = {std::min(1.0f, 2 - 2 * timeLeft), std::min(1.0f, 2 * timeLeft), 0, 1};
}

void HelpTileScript::Blink() { UIUtils::FadeTo(*letterBg, 0.5f, 0.5f, {.loop = Loop::pingPong, .useRealTime = true}); }
