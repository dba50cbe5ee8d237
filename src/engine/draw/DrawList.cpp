/*
 * Walks the world's tree for running drawables, notes the innermost panel around each, and sorts
 * them by a packed key. The walk is repeated only when the world's version changes, while the keys
 * are worked out on every call. The list is shared, so a reference from an earlier call sees the
 * new contents.
 */
#include "engine/draw/DrawList.h"

#include <algorithm>
#include <tuple>

#include "engine/draw/Drawable.h"
#include "engine/draw/Panel.h"
#include "engine/object/World.h"

namespace {

std::vector<DrawList::Item> items;
unsigned worldVersion = 0;

// The lower `bits` of a number that may be negative, so that keys compare as the numbers do.
std::uint64_t Part(int value, int bits) {
    // Shifts the range to begin at zero and clamps what lies outside, so no part spills into its
    // neighbour: with 8 bits, -1 becomes 127, 0 becomes 128 and 200 becomes 255.
    const int half = 1 << (bits - 1);
    return static_cast<std::uint64_t>(std::clamp(value, -half, half - 1) + half);
}

std::uint64_t KeyOf(const Drawable& drawable, const Panel* panel) {
    const bool usesOwn = drawable.layer.IsSet() || !panel;
    const Layer layer = usesOwn ? drawable.layer : panel->EffectiveLayer();
    const int order = usesOwn ? drawable.order : panel->EffectiveOrder();
    // The parts fill 8, 16, 16 and 24 bits, 64 in all, with the weightiest on top, so one
    // comparison of numbers settles all four.
    return Part(layer.Rank(), 8) << 56 | Part(order, 16) << 40 | Part(panel ? panel->depth : 0, 16) << 24 |
           Part(drawable.depth, 24);
}

bool IsBelow(const DrawList::Item& a, const DrawList::Item& b) {
    // The place in the tree breaks ties, as the sort by itself doesn't keep equal items in their
    // order.
    return a.key != b.key ? a.key < b.key : a.place < b.place;
}

}  // namespace

void DrawList::CollectComponents(Object& object, Panel*& panel) {
    // Panels come first, in a pass of their own, so that a drawable belongs to a panel on the same
    // object even if it stands before it among the components.
    for (const auto& component : object.Components()) {
        if (auto* found = component->IsRunning() ? dynamic_cast<Panel*>(component.get()) : nullptr) {
            found->outer = panel;
            panel = found;
        }
    }
    for (const auto& component : object.Components()) {
        if (!component->IsRunning()) continue;
        if (auto* drawable = dynamic_cast<Drawable*>(component.get())) {
            items.push_back({0, static_cast<std::uint32_t>(items.size()), drawable, panel, drawable->TakesTouches(),
                             drawable->IsVeil()});
        }
    }
}

void DrawList::Collect(Object& object, Panel* panel) {
    if (!object.IsActive()) return;
    CollectComponents(object, panel);
    for (Object* child : object.Children()) Collect(*child, panel);
}

Layer DrawList::LayerOf(const Item& item) {
    const Layer own = item.drawable->layer;
    return own.IsSet() || !item.panel ? own : item.panel->EffectiveLayer();
}

const std::vector<DrawList::Item>& DrawList::Items() {
    if (worldVersion != World::Version()) {
        items.clear();
        for (Object* root : World::Roots()) Collect(*root, nullptr);
        worldVersion = World::Version();
    }
    // Layers, orders and depths are plain fields that can change without a new version of the
    // tree, hence new keys each time. Mostly the order still holds and the sort is skipped.
    for (Item& item : items) item.key = KeyOf(*item.drawable, item.panel);
    if (!std::ranges::is_sorted(items, IsBelow)) std::ranges::sort(items, IsBelow);
    return items;
}
