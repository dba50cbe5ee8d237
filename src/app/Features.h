// Who takes part in the game beside the levels.
#pragma once

// Fills the list of play/launch/Feature.h.
void ListFeatures();
