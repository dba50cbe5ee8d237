// Events count the newest level, the last one of the game, and those that the dice behind it throw.
#pragma once

struct PlayedLevel;

bool DoesChosenLevelCount();
bool DidLevelCount(const PlayedLevel& play);  // once it is recorded: a won level is no longer the newest
