// Tells the player of a newer dictionary, and thanks for reported words that it holds by now.
#pragma once

class SharpDawg;

// Each version is told once.
void TellOfDictionaryUpdate(const SharpDawg& words);
