/*
 * Answers what can be seen by walking the list of drawn items, so it knows only what that list
 * holds. IsSeen decides for a single item and gives its bounds in pixels; the other functions
 * filter by name, text or touch and rely on it.
 */
#include "engine/run/OnScreen.h"

#include <algorithm>

#include "engine/draw/Bounds.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Panel.h"
#include "engine/platform/Window.h"
#include "engine/text/Label.h"

namespace {

bool IsSeen(const DrawList::Item& item, Rect& area) {
    // Nearly clear items don't count as seen, unless they take touches: an invisible button can
    // still be pressed.
    const bool isClear = item.drawable->color.a <= 0.01f || (item.panel && item.panel->EffectiveAlpha() <= 0.01f);
    if (isClear && !item.takesTouches) return false;
    const Camera* camera = Camera::For(DrawList::LayerOf(item));
    // Items whose layer has no camera of its own go through the main one.
    const Affine toScreen = camera ? camera->ToScreen() : Camera::MainToScreen();
    area = MapBounds(toScreen * item.drawable->Place(), item.drawable->Bounds());
    return area.Overlaps({{0, 0}, Window::Size()});
}

}  // namespace

bool OnScreen::FindBounds(const Object& object, Rect& area) {
    bool isFound = false;
    for (const DrawList::Item& item : DrawList::Items()) {
        Rect part;
        if (!item.drawable->Host().IsWithin(object) || !IsSeen(item, part)) continue;
        // Begins with the first part, as whatever the caller left in `area` would otherwise be
        // included. Where nothing is found it stays untouched.
        if (!isFound) area = part;
        area.Include(part.min);
        area.Include(part.max);
        isFound = true;
    }
    return isFound;
}

Object* OnScreen::Find(std::string_view name) {
    const std::vector<DrawList::Item>& items = DrawList::Items();
    // From the back, since what is drawn last lies on top.
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        // Climbs to the parents, because the name may belong to an object that draws nothing
        // itself. FindBounds then measures it with all that is seen within it.
        for (Object* object = &item->drawable->Host(); object; object = object->Parent()) {
            Rect area;
            if (object->Name() == name && FindBounds(*object, area)) return object;
        }
    }
    return nullptr;
}

std::vector<std::string> OnScreen::Texts() {
    std::vector<std::string> texts;
    for (const DrawList::Item& item : DrawList::Items()) {
        Rect area;
        const auto* label = dynamic_cast<const Label*>(item.drawable);
        if (label && !label->text.empty() && IsSeen(item, area)) texts.push_back(label->text);
    }
    return texts;
}

std::vector<std::string> OnScreen::TouchableNames() {
    std::vector<std::string> names;
    for (const DrawList::Item& item : DrawList::Items()) {
        Rect area;
        if (item.takesTouches && IsSeen(item, area)) names.push_back(item.drawable->Host().Name());
    }
    return names;
}
