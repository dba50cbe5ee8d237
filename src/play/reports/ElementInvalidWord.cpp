/*
 * Shows one refused word as a card with a box to tick. Init must run while the card lies at its
 * place in the list, because OnEnable drops it to the position remembered there. A click turns the
 * tick over and tells the dialog, which counts the ticks itself.
 */
#include "play/reports/ElementInvalidWord.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/MyTween.h"
#include "play/reports/UIReportInvalidWordsDialog.h"
#include "ui/text/StringExtension.h"

REGISTER(ElementInvalidWord);

void ElementInvalidWord::Describe(Class<ElementInvalidWord>& c) {
    c.Field("wordText", &ElementInvalidWord::wordText);
    c.Field("tickImage", &ElementInvalidWord::tickImage);
    c.Field("card", &ElementInvalidWord::card);
    c.Field("box", &ElementInvalidWord::box);
    c.Handler("OnClickSelect", &ElementInvalidWord::OnClickSelect);
}

void ElementInvalidWord::Init(const std::string& newWord, UIReportInvalidWordsDialog& ownDialog) {
    word = newWord;
    dialog = ownDialog;
    place = Host().Position();
    wordText->SetText(StringExtension::ArabicFix(word));
    ForceSelect(false);
}

// Doesn't tell the dialog, so that the dialog can set many rows and refresh itself once.
void ElementInvalidWord::ForceSelect(bool selected) {
    isSelected = selected;
    tickImage->SetActive(selected);
    card->image = selected ? "cardChosen" : "cardRaised";
}

void ElementInvalidWord::OnClickSelect() {
    ForceSelect(!isSelected);
    if (dialog) dialog->wordSelected(isSelected);
}

// Drops into its place when the paper is there, a little after the one above it.
void ElementInvalidWord::OnEnable() {
    constexpr float height = 90, seconds = 0.3f, untilPaper = 0.25f, downwards = 3300, lastSeen = 660;
    // At 0 the card is 90 too high and has no size; at 0.5 it is 45 too high and full size. The
    // easing shoots past 1, which dips the card below its place, while the minimum keeps it from
    // growing too large.
    const auto drop = [this](float way) {
        Host().SetPosition(place + Vec2{0, height * (1 - way)});
        Host().SetScale(std::min(1.0f, 2 * way));
    };
    // Needed at once, as the animation starts after a delay and the card would stand in its place
    // until then.
    drop(0);
    box->SetPosition({});  // hidden in the middle of a hop
    // The first row waits 0.25 s, the third at -264 waits 0.33 s, and from -660 on the wait stays
    // at 0.45 s, so a long list doesn't delay rows further down.
    const float delay = untilPaper + std::min(-place.y, lastSeen) / downwards;
    MyTween::ValueTo(*this, 0, 1, seconds, drop, {.delay = delay, .ease = Ease::easeOutBack, .useRealTime = true});
}

void ElementInvalidWord::HopIfEmpty() {
    constexpr float height = 26, seconds = 0.35f;
    if (isSelected) return;
    // Half a sine wave: 0 at both ends and 26 up in the middle, so the box lands where it began.
    const auto rise = [this](float way) { box->SetPosition({0, height * std::sin(way * std::numbers::pi_v<float>)}); };
    // A hop still under way would pull the same box about together with the new one.
    MyTween::StopAnimation(*this, hop);
    hop = MyTween::ValueTo(*this, 0, 1, seconds, rise, {.useRealTime = true});
}
