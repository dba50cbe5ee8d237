/*
 * Works out what holds for a panel from its own values and those of the panels around it, by
 * asking `outer` until there is none. Nothing is stored, so a change further out counts at the
 * next call.
 */
#include "engine/draw/Panel.h"

#include "engine/draw/Bounds.h"

Layer Panel::EffectiveLayer() const { return layer.IsSet() || !outer ? layer : outer->EffectiveLayer(); }
// Goes by the layer, not by the order: an order set on a panel without a layer has no effect
// inside another panel.
int Panel::EffectiveOrder() const { return layer.IsSet() || !outer ? order : outer->EffectiveOrder(); }
float Panel::EffectiveAlpha() const { return outer ? alpha * outer->EffectiveAlpha() : alpha; }
bool Panel::IsTouchableThroughout() const { return isTouchable && (!outer || outer->IsTouchableThroughout()); }

// Leaves `area` untouched where it returns false.
bool Panel::FindClip(Rect& area) const {
    const bool isLimited = outer && outer->FindClip(area);
    if (clipSize.x <= 0 || clipSize.y <= 0) return isLimited;
    const Rect own = MapBounds(Host().WorldTransform(), AreaAround(clipSize, clipPivot));
    if (!isLimited) {
        area = own;
        return true;
    }
    area.min = {std::max(area.min.x, own.min.x), std::max(area.min.y, own.min.y)};
    // Areas that don't meet give an empty one, not a reversed one: 0 to 10 with 20 to 30 becomes
    // 20 to 20.
    area.max = {std::max(area.min.x, std::min(area.max.x, own.max.x)),
                std::max(area.min.y, std::min(area.max.y, own.max.y))};
    return true;
}

void Panel::Describe(Class<Panel>& c) {
    c.Field("layer", &Panel::layer);
    c.Field("order", &Panel::order);
    c.Field("depth", &Panel::depth);
    c.Field("alpha", &Panel::alpha);
    c.Field("touchable", &Panel::isTouchable);
    c.Field("clipSize", &Panel::clipSize);
    c.Field("clipPivot", &Panel::clipPivot);
}

REGISTER(Panel);
