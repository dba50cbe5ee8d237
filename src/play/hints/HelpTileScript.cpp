/*
 * Runs a five-second tween on enabling that drives the fill and colour of the ring, and lets its
 * end start a back-and-forth fade of the letter's background.
 */
#include "play/hints/HelpTileScript.h"

#include "core/tween/MyTween.h"
#include "play/board/ElementColors.h"
#include "ui/utils/UIUtils.h"

REGISTER(HelpTileScript);

void HelpTileScript::Describe(Class<HelpTileScript>& c) {
    c.Field("timerSprite", &HelpTileScript::timerSprite);
    c.Field("letterBg", &HelpTileScript::letterBg);
}

// The game is paused while it is explained.
void HelpTileScript::OnEnable() {
    constexpr float seconds = 5;
    // A blink from an earlier showing may have left the background half faded.
    letterBg->color.a = 1;
    MyTween::ValueTo(*this, 1, 0, seconds, [this](float timeLeft) { Show(timeLeft); },
                     {.OnComplete = [this] { Blink(); }, .useRealTime = true});
}

void HelpTileScript::Show(float timeLeft) {
    timerSprite->fill = timeLeft;
    timerSprite->color = ColorOfTimer(timeLeft);
}

// Also in real time, or the pause would stop it.
void HelpTileScript::Blink() { UIUtils::FadeTo(*letterBg, 0.5f, 0.5f, {.loop = Loop::pingPong, .useRealTime = true}); }
