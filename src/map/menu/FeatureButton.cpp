/*
 * Dresses one map button from a feature's sign. Show may be called again and again on the same
 * button, so it sets picture, glow, badge and bar afresh each time, while the last text is kept in
 * shown so that a repeat leaves the labels alone. ShowText chooses between the pill and the label
 * on the bar. Hop moves the picture on its own and doesn't depend on Show.
 */
#include "map/menu/FeatureButton.h"

#include <cmath>
#include <utility>

#include "core/tween/MyTween.h"
#include "map/menu/ExpandFeaturesButton.h"
#include "ui/widgets/Countdown.h"

REGISTER(FeatureButton);

namespace {

constexpr float pictureSize = 146;

std::string TimeLeft(Moment end) { return UIUtils::FormatTimer((end - NowUtc()).count()); }

}  // namespace

void FeatureButton::Describe(Class<FeatureButton>& c) {
    c.Field("picture", &FeatureButton::picture);
    c.Field("halo", &FeatureButton::halo);
    c.Field("pill", &FeatureButton::pill);
    c.Field("bar", &FeatureButton::bar);
    c.Field("fill", &FeatureButton::fill);
    c.Field("progress", &FeatureButton::progress);
    c.Field("badge", &FeatureButton::badge);
    c.Field("badgeText", &FeatureButton::badgeText);
}

// The feature may have ended since its sign was last looked at.
void FeatureButton::Show(const Feature& feature, const MapSign& sign) {
    // The two functions are copied into the handler, so it doesn't lean on the feature reference
    // after Show returns. The column folds even if the sign turns out to be off.
    Host().Get<Button>()->clicked = [this, isOn = feature.sign, open = feature.open] {
        if (auto* column = Host().GetInParents<ExpandFeaturesButton>()) column->Fold();
        if (isOn()) open();
    };
    picture->ShowWithin(sign.picture, pictureSize);
    halo->SetActive(sign.isToCollect);
    bar->SetActive(sign.share.has_value());
    if (sign.share) fill->SetValue(*sign.share);
    ShowBadge(sign);
    // An end time wins over the sign's own text and goes on the pill, even where the bar is on.
    sign.until ? ShowText(TimeLeft(*sign.until), {}, false) : ShowText(sign.text, sign.unit, sign.share.has_value());
}

// On the shoulder that is away from the screen's edge.
void FeatureButton::ShowBadge(const MapSign& sign) {
    badge->Host().SetActive(!sign.badge.IsPlain());
    badge->ShowWithin(sign.badge, sign.badgeText.empty() ? 68 : 100);
    badgeText->SetText(sign.badgeText);
    const Vec2 place = badge->Host().Position();
    // Only the sign of x changes, so repeated calls don't shift the badge: on a button at x = -400
    // it sits at +|x|, on one at 400 at -|x|.
    badge->Host().SetPosition({std::copysign(place.x, -Host().WorldPosition().x), place.y});
}

// A count that has changed is worth a look.
void FeatureButton::ShowText(const std::string& text, const Image& unit, bool isOnBar) {
    const std::string before = std::exchange(shown, text);
    if (before == text) return;
    pill->Host().SetActive(!isOnBar && !text.empty());
    if (!isOnBar) return pill->SetText(text, unit);
    progress->SetText(text);
    // The first text appears without a bounce; later ones on the bar shrink the button from 1.2
    // back to 1.
    if (before.empty()) return;
    MyTween::ValueTo(*this, 1.2f, 1, 0.4f, [this](float size) { Host().SetScale(size); },
                     {.ease = Ease::easeOutBack, .alwaysArrives = true});
}

// Now and then, so that the map doesn't stand still.
void FeatureButton::Hop() {
    constexpr float height = 14, turns = 3.14159f;
    const Vec2 rest = picture->Host().Position();
    MyTween::ValueTo(*this, 0, 1, 0.5f,
                     [this, rest](float share) {
                         // The sine runs from 0 to pi, so the picture is 14 above its rest at half
                         // time and back on it at the end.
                         picture->Host().SetPosition({rest.x, rest.y + height * std::sin(share * turns)});
                     },
                     {.alwaysArrives = true});
}
