// How the game server's pages describe players and scores. What a page leaves out stays as it is by default.
#pragma once

#include "engine/base/Json.h"
#include "social/questions/LoadScores.h"

User ReadUser(const Json& json);
Score ReadScore(const Json& json);
