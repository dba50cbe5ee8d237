/*
 * Mirrors the direct children of its object when the reading direction no longer fits how they
 * stand. OnStart arranges them once and registers Arrange for later changes; OnDestroy takes that
 * back, since the callback holds `this`.
 */
#include "ui/widgets/ReadingOrder.h"

#include "engine/draw/Anchor.h"
#include "engine/text/Label.h"
#include "ui/text/Localization.h"

REGISTER(ReadingOrder);

static TextAlign Opposite(TextAlign side) {
    if (side == TextAlign::Center) return side;
    return side == TextAlign::Left ? TextAlign::Right : TextAlign::Left;
}

void ReadingOrder::OnStart() {
    callback = Localization::OnLocalize([this] { Arrange(); });
    Arrange();
}

void ReadingOrder::OnDestroy() {
    if (callback != 0) Localization::RemoveOnLocalize(callback);
}

void ReadingOrder::Arrange() {
    const bool shouldMirror = !Localization::ReadsFromTheRight();
    // Mirroring undoes itself, so a second pass for the same direction would turn the children
    // back.
    if (shouldMirror == isMirrored) return;
    isMirrored = shouldMirror;
    for (Object* child : Host().Children()) {
        if (Label* text = child->Get<Label>()) text->align = Opposite(text->align);
        if (Anchor* anchor = child->Get<Anchor>()) {
            // An anchored child is mirrored through its anchor alone: a place of 0.2 becomes 0.8,
            // an offset of 10 becomes -10.
            anchor->place.x = 1 - anchor->place.x;
            anchor->offset.x = -anchor->offset.x;
            continue;
        }
        const Vec2 place = child->Position();
        child->SetPosition({-place.x, place.y});
    }
}
