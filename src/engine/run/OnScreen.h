// What a person sees of an object.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"

class Object;

namespace OnScreen {

// The visible object of that name, the uppermost where there are several.
Object* Find(std::string_view name);
// In pixels from the lower left corner; false where nothing of it is on the screen.
bool FindBounds(const Object& object, Rect& area);
std::vector<std::string> Texts();
std::vector<std::string> TouchableNames();

}  // namespace OnScreen
