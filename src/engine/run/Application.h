// The command line that every program with a window understands, and its life from the window to the end.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

struct ApplicationOptions {
    bool offscreen = false;  // draws without a display
    bool fast = false;       // as fast as the machine can
    bool messages = false;   // each in the log, with its content
    int width = 0;           // 0: 1080x1920, or what a display has room for
    int height = 0;
    std::array<int, 4> safeMargins{};  // pixels that a notch hides: top, right, bottom, left
    std::string language;              // "ar", "en", ...; empty: as chosen before
    std::string dataFolder;            // preferences and files; empty: the device's own place
    std::string script;
    std::string pictureFolder = ".";
    std::string recording;              // WAV file for the sound of an offscreen run
    std::string scene;                  // begins there instead
    std::optional<std::uint32_t> seed;  // fixes every draw that has no seed of its own
    int day = 0;                        // from today, for a fast run

    // False where a word is not understood; says so and how to call the program.
    static bool Read(int count, char** words, ApplicationOptions& options);
};

namespace Application {

inline constexpr int framesPerSecond = 60;  // at best

// Beside the program, above it, or where the game is installed: the folder that holds assets/.
std::string FindHome();

// Opens window and sound, lets `begin` load the first scene, and runs frames until somebody quits.
// Returns the process's exit code.
int Run(const ApplicationOptions& options, const std::string& title, const std::function<void()>& begin);

// Ends after the running frame.
void Quit();

}  // namespace Application
