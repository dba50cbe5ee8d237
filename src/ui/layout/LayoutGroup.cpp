/*
 * Arrange works in two passes: it first adds up the room of the active children, since the
 * starting corner depends on the total, then places them one after another. OnLateUpdate decides
 * when that happens, and a finished group hands on to the one around it, so a change deep inside
 * travels outward. Children without a sprite, group or label take no room and aren't moved.
 */
#include "ui/layout/LayoutGroup.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/draw/Sprite.h"
#include "engine/object/World.h"
#include "engine/text/Label.h"

REGISTER(LayoutGroup);

void LayoutGroup::Describe(Class<LayoutGroup>& c) {
    c.Field("arrangement", &LayoutGroup::arrangement);
    c.Field("updateDynamically", &LayoutGroup::updateDynamically);
    c.Field("updateOnChildChanged", &LayoutGroup::updateOnChildChanged);
    c.Field("spacing", &LayoutGroup::spacing);
    c.Field("pivot", &LayoutGroup::pivot);
}

namespace {

struct Room {
    Vec2 size;
    Vec2 pivot;
};

// A picture's, else a group's, else a text's with its box.
std::optional<Room> RoomOf(const Object& object) {
    if (const Sprite* sprite = object.Get<Sprite>()) return Room{sprite->Size(), sprite->pivot};
    if (const LayoutGroup* group = object.Get<LayoutGroup>()) return Room{group->Size(), group->pivot};
    Label* label = object.Get<Label>();
    if (!label) return {};
    const Vec2 printed = label->PrintedSize();
    // Each side is chosen by itself: a box of 200 by 0 gives a width of 200 and the printed
    // height.
    return Room{{label->box.x > 0 ? label->box.x : printed.x, label->box.y > 0 ? label->box.y : printed.y},
                label->pivot};
}

}  // namespace

void LayoutGroup::OnLateUpdate() {
    const unsigned version = World::Version();
    // The version belongs to the whole world, so a change elsewhere marks this group dirty too.
    if (std::exchange(seenVersion, version) != version) dirty = true;
    if (updateDynamically || (dirty && updateOnChildChanged)) Arrange();
}

void LayoutGroup::Arrange() {
    dirty = false;
    const bool isColumn = arrangement == ArrangementType::Vertical;
    size = {};
    int count = 0;
    for (const Object* child : Host().Children()) {
        const std::optional<Room> room = child->IsActiveSelf() ? RoomOf(*child) : std::nullopt;
        if (!room) continue;
        // No gap before the first child: three of 10 with a spacing of 5 take 40.
        const float gap = count++ > 0 ? spacing : 0;
        size = isColumn ? Vec2{std::max(size.x, room->size.x), size.y + gap + room->size.y}
                        : Vec2{size.x + gap + room->size.x, std::max(size.y, room->size.y)};
    }
    size = {std::trunc(size.x), std::trunc(size.y)};
    // A sprite on the same object is stretched to the total, and its pivot replaces the group's.
    if (Sprite* sprite = Host().Get<Sprite>()) {
        sprite->size = size;
        pivot = sprite->pivot;
    }

    // From the upper left corner.
    Vec2 corner{-pivot.x * size.x, (1 - pivot.y) * size.y};
    for (Object* child : Host().Children()) {
        const std::optional<Room> room = child->IsActiveSelf() ? RoomOf(*child) : std::nullopt;
        if (!room) continue;
        // Turns the child's upper left corner into its pivot point. A lone child of 100 by 40,
        // with all pivots central, starts at corner (-50, 20), adds (50, -20) and lands at (0, 0).
        child->SetPosition(corner + Vec2{room->pivot.x * room->size.x, (room->pivot.y - 1) * room->size.y});
        corner += isColumn ? Vec2{0, -room->size.y - spacing} : Vec2{room->size.x + spacing, 0};
    }
    // The outer group has to follow, because its total and the places of its children depend on
    // the size just set.
    if (LayoutGroup* outer = Enclosing()) outer->Arrange();
}

// The search starts at the parent, so that a group can't find itself and arrange without end. If
// the group found is inactive, the chain stops there.
LayoutGroup* LayoutGroup::Enclosing() const {
    Object* parent = Host().Parent();
    LayoutGroup* outer = parent ? parent->GetInParents<LayoutGroup>() : nullptr;
    return outer && outer->Host().IsActive() ? outer : nullptr;
}
