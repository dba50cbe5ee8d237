/*
 * Keeps one list of map objects for the whole program and switches them on and off by their
 * height. Objects join through Add and leave through Remove.
 */
#include "map/life/HideMapWhenNotVisibleContainer.h"

namespace {

std::vector<Handle<Object>> instances;

}  // namespace

void HideMapWhenNotVisibleContainer::Add(Object& object) { instances.emplace_back(&object); }

void HideMapWhenNotVisibleContainer::Remove(const Object& object) {
    // Handles whose object is gone are swept out along the way.
    std::erase_if(instances, [&object](const Handle<Object>& known) { return !known || known.Get() == &object; });
}

const std::vector<Handle<Object>>& HideMapWhenNotVisibleContainer::GetInstances() { return instances; }

void HideMapWhenNotVisibleContainer::ShowOnlyWithin(const Rect& area) {
    for (const Handle<Object>& object : instances) {
        if (!object) continue;
        const float height = object->WorldPosition().y;
        // Both limits are outside: for 0 to 100, a height of 100 is off.
        object->SetActive(height > area.min.y && height < area.max.y);
    }
}
