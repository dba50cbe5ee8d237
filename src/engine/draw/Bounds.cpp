#include "engine/draw/Bounds.h"

#include "engine/draw/Drawable.h"

Rect MapBounds(const Affine& transform, const Rect& area) {
    const Vec2 first = transform * area.min;
    Rect mapped{first, first};
    mapped.Include(transform * area.max);
    mapped.Include(transform * Vec2{area.min.x, area.max.y});
    mapped.Include(transform * Vec2{area.max.x, area.min.y});
    return mapped;
}

bool FindWorldBounds(const Object& root, Rect& area) {
    bool isFound = false;
    for (Drawable* drawable : root.GetAllInChildren<Drawable>()) {
        if (!drawable->IsRunning()) continue;
        const Rect covered = MapBounds(drawable->Host().WorldTransform(), drawable->Bounds());
        if (!isFound) area = covered;
        isFound = true;
        area.Include(covered.min);
        area.Include(covered.max);
    }
    return isFound;
}
