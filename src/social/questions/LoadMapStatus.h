// How far the player and the friends have come. `levels/MapStatus.h` reads the answer.
#pragma once

#include "social/questions/Scripts.h"

Question<std::string> LoadMapStatus(const std::string& userId, const std::string& friendIds);
