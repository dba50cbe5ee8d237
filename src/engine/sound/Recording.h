// What the game sounds like, in a file: for listening to a run that nobody heard.
#pragma once

#include <string>

namespace Sound {

// Writes unheard output to a WAV file until the program ends. False where the file can't be written.
bool RecordTo(const std::string& path);

}  // namespace Sound
