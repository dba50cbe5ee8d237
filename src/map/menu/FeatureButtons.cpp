#include "map/menu/FeatureButtons.h"

#include <algorithm>

#include "engine/draw/UiFrame.h"
#include "engine/object/Template.h"

static const Registered<FeatureButtons> registered("FeatureButtons");

namespace {

constexpr float distance = 220;
constexpr float outOfSight = 260;
constexpr float oneAfterTheOther = 0.06f;

}  // namespace

void FeatureButtons::Describe(Class<FeatureButtons>& c) {
    c.Field("fills", &FeatureButtons::fills);
    c.Field("ends", &FeatureButtons::ends);
}

void FeatureButtons::OnEnable() {
    StopAll();
    ShowAll();
    for (Object* column : {fills.Get(), ends.Get()}) {
        const float edge = column->WorldPosition().x < 0 ? -outOfSight : outOfSight;
        float delay = 0;
        for (Object* button : column->Children()) {
            if (button->IsActive()) button->Get<FeatureButton>()->SlideIn(edge, delay += oneAfterTheOther);
        }
    }
    Start(KeepShowing());
}

Routine FeatureButtons::KeepShowing() {
    while (true) {
        co_await RealSeconds(0.5);
        ShowAll();
    }
}

void FeatureButtons::ShowAll() {
    float heights[2] = {};
    for (const Feature& feature : Features()) {
        const std::optional<MapSign> sign = feature.sign ? feature.sign() : std::nullopt;
        const auto known = buttons.find(feature.name);
        if (!sign) {
            if (known != buttons.end() && known->second) known->second->Host().SetActive(false);
            continue;
        }
        const bool isEnding = sign->side == MapSide::Ends;
        FeatureButton* button = ButtonOf(feature, isEnding ? *ends : *fills);
        if (!button) continue;
        button->Host().SetActive(true);
        button->Host().SetPosition({button->Host().Position().x, heights[isEnding]});
        button->Show(feature, *sign);
        heights[isEnding] -= distance;
    }
    FitColumn(*fills, heights[0]);
    FitColumn(*ends, heights[1]);
}

// Many signs at once are smaller, so that they end above the round buttons in the lower corners.
void FeatureButtons::FitColumn(Object& column, float nextPlace) const {
    constexpr float above = 274, below = 550, halfSign = 110;
    const auto* frame = Host().GetInParents<UiFrame>();
    const float room = (frame ? frame->SafeArea().Size().y : 1920) - above - below;
    column.SetScale(std::min(1.0f, room / std::max(1.0f, -nextPlace - distance + halfSign)));
}

FeatureButton* FeatureButtons::ButtonOf(const Feature& feature, Object& column) {
    Handle<FeatureButton>& known = buttons[feature.name];
    if (known) return known.Get();
    Object* made = Template::Make("menu/FeatureButton", &column);
    if (!made) return nullptr;
    made->SetName(std::string(feature.name));
    known = made->Get<FeatureButton>();
    return known.Get();
}
