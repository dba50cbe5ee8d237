/*
 * Remembers where the parts stand at creation, then at each showing moves them from their hidden
 * positions back there, each after its own delay.
 */
#include "ui/effects/MenuTitleAnimation.h"

#include <algorithm>

#include "core/tween/MyTween.h"

REGISTER(MenuTitleAnimation);

void MenuTitleAnimation::Describe(Class<MenuTitleAnimation>& c) {
    c.Field("parts", &MenuTitleAnimation::parts);
    c.Field("hiddenPositions", &MenuTitleAnimation::hiddenPositions);
    c.Field("delays", &MenuTitleAnimation::delays);
}

void MenuTitleAnimation::OnCreate() {
    for (const Handle<Object>& part : parts) _originalPositions.push_back(part->Position());
}

void MenuTitleAnimation::OnEnable() {
    // The shortest list decides; parts beyond it stay put.
    const std::size_t count = std::min({parts.size(), hiddenPositions.size(), delays.size()});
    for (std::size_t i = 0; i < count; ++i) {
        const Handle<Object> part = parts[i];
        const auto place = [part, from = hiddenPositions[i], to = _originalPositions[i]](float share) {
            if (part) part->SetPosition(Eased(Ease::easeOutCubic, from, to, share));
        };
        // Hides the part right away, as the tween may first wait out its delay.
        place(0);
        MyTween::ValueTo(*this, 0, 1, 0.5f, place, {.delay = delays[i]});
    }
}
