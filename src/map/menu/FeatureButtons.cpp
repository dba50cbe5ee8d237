/*
 * Polls the features twice a second and sorts those with a sign into two columns. ShowAll keeps
 * one button per feature name, made at first need and afterwards switched off rather than
 * destroyed. OnEnable fills the columns before they come in, then leaves the refreshing to
 * KeepShowing.
 */
#include "map/menu/FeatureButtons.h"

#include <utility>

#include "core/time/Windows.h"
#include "engine/object/Template.h"

REGISTER(FeatureButtons);

void FeatureButtons::Describe(Class<FeatureButtons>& c) {
    c.Field("fills", &FeatureButtons::fills);
    c.Field("ends", &FeatureButtons::ends);
}

void FeatureButtons::OnEnable() {
    // Ends a loop left from an earlier enable, so that two don't run side by side.
    StopAll();
    ShowAll();
    fills->ComeIn();
    ends->ComeIn();
    Start(KeepShowing());
}

Routine FeatureButtons::KeepShowing() {
    constexpr int secondsBetweenMoves = 4;
    co_await RealSeconds(1);  // they are coming in
    for (int round = 0;; ++round) {
        ShowAll();
        // Rounds are half a second long, so every eighth one, 4 seconds apart, moves a sign. The
        // columns alternate: turns 0, 1, 2, 3 give fills 0, ends 0, fills 1, ends 1.
        if (round % (2 * secondsBetweenMoves) == 0) {
            const int turn = round / (2 * secondsBetweenMoves);
            (turn % 2 == 0 ? fills : ends)->MoveOne(turn / 2);
        }
        co_await RealSeconds(0.5);
    }
}

void FeatureButtons::ShowAll() {
    std::vector<ExpandFeaturesButton::Element> filling, ending;
    bool isAnyGlowing = false;
    for (const Feature& feature : Features()) {
        std::optional<MapSign> sign = feature.sign ? feature.sign() : std::nullopt;
        const auto known = buttons.find(feature.name);
        if (!sign) {
            if (known != buttons.end() && known->second) known->second->Host().SetActive(false);
            continue;
        }
        const bool isEnding = sign->side == MapSide::Ends;
        FeatureButton* button = ButtonOf(feature, (isEnding ? ends : fills)->Place());
        if (!button) continue;
        (isEnding ? ending : filling)
            .push_back({.feature = feature.name,
                        .button = *button,
                        .picture = sign->picture,
                        .isToCollect = sign->isToCollect,
                        .isEnding = sign->until && *sign->until - NowUtc() < std::chrono::days(1)});
        // Of several signs to collect, the first in feature order keeps its glow. This comes after
        // the element was stored, so the column still learns of them all.
        if (sign->isToCollect) sign->isToCollect = !std::exchange(isAnyGlowing, true);
        button->Show(feature, *sign);
    }
    fills->Show(std::move(filling));
    ends->Show(std::move(ending));
}

FeatureButton* FeatureButtons::ButtonOf(const Feature& feature, Object& column) {
    // The map keeps a view of the name, so its characters must outlive the entry. An empty handle,
    // from a failed make or a button that is gone, leads to a new attempt on the next call.
    Handle<FeatureButton>& known = buttons[feature.name];
    if (known) return known.Get();
    Object* made = Template::Make("menu/FeatureButton", &column);
    if (!made) return nullptr;
    made->SetName(std::string(feature.name));
    known = made->Get<FeatureButton>();
    return known.Get();
}
