// Where an island hides all that lies below it: the sea isn't painted there.
#pragma once

#include "map/island/Coast.h"

std::vector<Rect> FindOpaqueAreas(const Coast& coast);
