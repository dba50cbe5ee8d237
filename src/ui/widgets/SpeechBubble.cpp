/*
 * Animates a bubble with routines on unscaled time, so a time scale of 0 does not hold them up.
 * Say lets it grow, raises the label's `written` from 0 to 1 and then settles the button; Leave
 * shrinks the bubble and switches it off. FinishWriting, called from outside, ends the writing in
 * Say early.
 */
#include "ui/widgets/SpeechBubble.h"

#include <algorithm>
#include <utility>

#include "core/tween/Easing.h"
#include "engine/time/Clock.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(SpeechBubble);

namespace {

constexpr float secondsToGrow = 0.2f;
constexpr float lettersPerSecond = 60;

// What matters in a text has a colour of its own.
std::string Coloured(std::string text) {
    const std::pair<std::string_view, std::string_view> tags[] = {{"<b>", "<color=#d9722a>"}, {"</b>", "</color>"}};
    for (const auto& [plain, coloured] : tags) {
        // The search goes on behind the tag just put in, so replacements are not searched
        // themselves.
        for (std::size_t at = 0; (at = text.find(plain, at)) != text.npos; at += coloured.size()) {
            text.replace(at, plain.size(), coloured);
        }
    }
    return text;
}

}  // namespace

void SpeechBubble::Describe(Class<SpeechBubble>& c) {
    c.Field("label", &SpeechBubble::label);
    c.Field("continueButton", &SpeechBubble::continueButton);
}

void SpeechBubble::Write(const std::string& textKey) {
    label->SetText(StringExtension::ArabicFix(Coloured(Localization::Get(textKey))));
    FinishWriting();
}

Routine SpeechBubble::Say(std::string textKey, bool canContinue) {
    Host().SetActive(true);
    if (continueButton) continueButton->SetActive(false);
    Write(textKey);
    // Write leaves the whole text visible, so this has to follow it.
    label->written = 0;
    for (float age = 0; age < secondsToGrow; age += Clock::UnscaledDelta()) {
        Host().SetScale(Eased(Ease::easeOutBack, 0.0f, 1.0f, age / secondsToGrow));
        co_await NextFrame();
    }
    // The loop stops without drawing a share of 1, so the full size is set here.
    Host().SetScale(1);
    // At least 1, or an empty text would divide by zero.
    const auto letters = static_cast<float>(std::max<std::size_t>(label->Layout().letters.size(), 1));
    while (IsWriting()) {
        // `written` is a share of the whole text, hence the division: 120 letters take 2 seconds,
        // 30 take half a second.
        label->written += Clock::UnscaledDelta() * lettersPerSecond / letters;
        co_await NextFrame();
    }
    if (continueButton) continueButton->SetActive(canContinue);
}

Routine SpeechBubble::Leave() {
    // Counts down, so the easing runs backwards, from full size to nothing.
    for (float left = secondsToGrow; left > 0; left -= Clock::UnscaledDelta()) {
        Host().SetScale(Eased(Ease::easeOutCubic, 0.0f, 1.0f, left / secondsToGrow));
        co_await NextFrame();
    }
    Host().SetActive(false);
}
