/*
 * Moves the host object to a point of the UiFrame above it, and does nothing without one.
 */
#include "engine/draw/Anchor.h"

#include "engine/draw/UiFrame.h"

void Anchor::Apply() {
    UiFrame* frame = Host().GetInParents<UiFrame>();
    if (!frame) return;
    frame->Fit();
    const Vec2 size = frame->Size();
    // The frame's own area lies around its centre, so a place of 0.5, 0.5 gives 0, 0 there.
    const Rect area = isSafe ? frame->SafeArea() : Rect{size * -0.5f, size * 0.5f};
    const Vec2 point = frame->Host().ToWorld(area.min + area.Size() * place + offset);
    if (Host().WorldPosition() != point) Host().SetWorldPosition(point);
}

void Anchor::Describe(Class<Anchor>& c) {
    c.Field("place", &Anchor::place);
    c.Field("offset", &Anchor::offset);
    c.Field("safe", &Anchor::isSafe);
}

REGISTER(Anchor);
