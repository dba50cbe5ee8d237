// Speech of small friendly creatures: words of a speech synthesiser, turned to a tone of the game's scale.
#pragma once

#include "Instruments.h"

void Speak(const Speech& speech, Stereo& out);
