/*
 * Passes touches on to listening components and works out the rectangle in which they count.
 * Press, Drag and EndDrag climb from the host through its parents until an object has running
 * listeners, while Click sends a message from the host instead.
 */
#include "engine/input/TouchArea.h"

#include <vector>

#include "engine/draw/Bounds.h"
#include "engine/object/Guarded.h"

template <class Call>
void TouchArea::TellListeners(const Call& call) const {
    for (Object* object = &Host(); object; object = object->Parent()) {
        bool isHeard = false;
        // The size is read anew on each pass, so a listener may add components while it hears.
        for (std::size_t i = 0; i < object->Components().size(); ++i) {
            Component& component = *object->Components()[i];
            auto* listener = component.IsRunning() ? dynamic_cast<TouchListener*>(&component) : nullptr;
            if (!listener) continue;
            isHeard = true;
            Guarded(component, "touch", [&] { call(*listener); });
        }
        if (isHeard) return;
    }
}

void TouchArea::Press(bool isDown) {
    TellListeners([isDown](TouchListener& listener) { listener.OnPress(isDown); });
}
void TouchArea::Drag(Vec2 pixels) {
    TellListeners([pixels](TouchListener& listener) { listener.OnDrag(pixels); });
}
void TouchArea::EndDrag() {
    TellListeners([](TouchListener& listener) { listener.OnDragEnd(); });
}
void TouchArea::Click() { Host().Send("OnClick"); }

Rect TouchArea::Bounds() {
    Rect area = AreaAround(size, pivot);
    if (size == Vec2{}) {
        bool isFirst = true;
        for (const auto& component : Host().Components()) {
            auto* drawable = dynamic_cast<Drawable*>(component.get());
            // Touch areas are left out: this one is among the components too, and asking it would
            // recurse without end.
            if (!drawable || dynamic_cast<TouchArea*>(drawable)) continue;
            const Rect covered = drawable->Bounds();
            // The first drawable replaces the empty area around the pivot, which would otherwise
            // stretch the result.
            if (isFirst) area = covered;
            isFirst = false;
            area.Include(covered.min);
            area.Include(covered.max);
        }
    }
    const Vec2 edge{margin, margin};
    return {area.min - edge, area.max + edge};
}

void TouchArea::Describe(Class<TouchArea>& c) {
    c.Include<Drawable>();
    c.Field("size", &TouchArea::size);
    c.Field("pivot", &TouchArea::pivot);
    c.Field("margin", &TouchArea::margin);
}

REGISTER(TouchArea);
