// What the recipes say. The README beside the sounds tells how to write them.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct Note {
    std::string instrument;
    double start = 0;  // seconds
    double length = 0;
    float pitch = 0;  // Hz
    float pitchAtEnd = 0;
    float volume = 1;
    float pan = 0;   // -1 left, 1 right
    float fade = 0;  // seconds of rise and fall; 0: the instrument's own
};

struct Speech {
    std::string voice;  // espeak-ng's name of it
    std::string words;
    double start = 0;
    float pitch = 0;  // Hz; the melody of speech goes around it
};

struct ClipRecipe {
    std::string name = {};
    std::string text = {};  // its lines, for telling whether it has changed
    bool isLoop = false;
    bool isStereo = false;
    std::string format = "ogg";  // or mp3
    double length = 0;           // seconds; 0: until the last note has died away
    float loudness = -18;        // LUFS of its loudest moment
    float room = 0.12f;          // share of the echo of a small warm room
    std::vector<Note> notes = {};
    std::vector<Speech> speeches = {};
};

struct RecipeError {
    std::string message;  // file, line and reason
};

// Throws RecipeError.
std::vector<ClipRecipe> ReadRecipes(const std::string& path);

// "C5", "F#3", a plain number of Hz, or "x" for what has no pitch.
std::optional<float> PitchOf(const std::string& name);
