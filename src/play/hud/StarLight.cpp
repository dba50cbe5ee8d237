/*
 * Lets a star shrink from startScale to its normal size while it fades in, and sets off a flare
 * where it lands.
 */
#include "play/hud/StarLight.h"

#include "core/tween/MyTween.h"
#include "engine/draw/Sprite.h"
#include "ui/effects/FXUtils.h"

REGISTER(StarLight);

void StarLight::Strike(float delay) {
    auto* sprite = Host().Get<Sprite>();
    // Keeps the oversized star invisible while the delay runs.
    if (sprite) sprite->color.a = 0;
    Host().SetScale(startScale);
    const auto flare = [this] {
        if (FXUtils* effects = FXUtils::Find()) effects->CreateFlareAt(Host().WorldPosition());
    };
    MyTween::ScaleTo(*this, {1, 1}, fallTime,
                     {.delay = delay, .ease = Ease::easeInCubic, .OnComplete = flare, .useRealTime = true});
    // Takes 0.35 seconds of the fall's 0.5, so the star is opaque before it lands.
    MyTween::ValueTo(*this, 0, 1, 0.35f,
                     [sprite](float alpha) {
                         if (sprite) sprite->color.a = alpha;
                     },
                     {.delay = delay, .useRealTime = true});
}
