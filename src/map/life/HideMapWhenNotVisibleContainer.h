// What lives on the map by itself: clouds, birds, sharks. The map's view lets only those live that are near the screen.
#pragma once

#include <vector>

#include "engine/object/Object.h"

class HideMapWhenNotVisibleContainer {
  public:
    static void Add(Object& object);
    static void Remove(const Object& object);
    static const std::vector<Handle<Object>>& GetInstances();

    // `area` is in the world's units; only its height counts.
    static void ShowOnlyWithin(const Rect& area);
};
