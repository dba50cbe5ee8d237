// What makes a raw sound fit for the game: room, loudness, edges, and the file.
#pragma once

#include <string>

#include "Instruments.h"

void AddRoom(Stereo& sound, float share);
void MixToOne(Stereo& sound);  // both sides alike

// The loudest moment, in LUFS (ITU-R BS.1770, over 0.4 seconds).
float Loudness(const Stereo& sound);
float Peak(const Stereo& sound);

// Turns it to the wished loudness, or as near as it comes without clipping or being flattened.
void SetLoudness(Stereo& sound, float loudness);

// What rings on after the loop's end sounds under its beginning.
void CloseLoop(Stereo& sound, std::size_t length);
// Sinks to silence over the last tenth of a second.
void CutAt(Stereo& sound, double seconds);
void TrimEnd(Stereo& sound);

// As MP3 where the path says so, else as Ogg.
void WriteSound(const std::string& path, const Stereo& sound, bool isStereo, const std::string& comment);
std::string ReadComment(const std::string& path);  // empty where there is no such file
