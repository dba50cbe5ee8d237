/*
 * Builds two flipped copies of the host's sprite as children. They take its values once, so a
 * changed picture needs Refresh, which may run only after OnCreate.
 */
#include "ui/effects/MirroredSides.h"

#include "engine/draw/Sprite.h"

REGISTER(MirroredSides);

void MirroredSides::Refresh() {
    // Removed at once, before new children get the same names.
    for (const char* side : {"left", "right"}) Host().FindChild(side)->DestroyNow();
    OnCreate();
}

void MirroredSides::OnCreate() {
    const Sprite& middle = *Host().Get<Sprite>();
    constexpr float overlap = 2;  // no seam shows
    for (const float side : {-1.0f, 1.0f}) {
        Object& place = Object::Create(side < 0 ? "left" : "right", &Host());
        // A width of 100 puts the copies at -98 and 98.
        place.SetPosition({side * (middle.Size().x - overlap), 0});
        place.SetScale({-1, 1});
        Sprite& copy = place.Add<Sprite>();
        copy.image = middle.image;
        copy.size = middle.size;
        copy.pivot = middle.pivot;
        copy.color = middle.color;
        copy.lowerColor = middle.lowerColor;
        copy.depth = middle.depth;
    }
}
