// Who takes part in the game beside the levels.
#pragma once

// Fills the list of play/features/Feature.h.
void ListFeatures();
