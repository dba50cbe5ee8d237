// Smooth chance in two dimensions, from 0 to 1: near places have near values, whole numbers lie in the middle.
#pragma once

float Noise(float x, float y);
