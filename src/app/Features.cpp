#include "app/Features.h"

#include "play/features/Feature.h"

// In the order in which they join a level, and stand on the map.
void ListFeatures() { Features() = {}; }
