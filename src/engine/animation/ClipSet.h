// Named movements of a figure's parts, from a file that all figures of a kind share:
//
//     { "clips": {
//         "Happy": { "length": 1.2, "loop": false,
//           "parts": { "body/arm": { "rotation": [[0, 0], [0.3, 80], [1.2, 0]], "y": [[0, 0], [0.5, 12], [1.2, 0]] } },
//           "events": [ { "at": 0.4, "call": "PlayFootstepSoundMsg", "number": 0.35 } ] } } }
//
// Keys are [seconds, value]. "x", "y" and "rotation" are added to where the part rests, "scaleX", "scaleY" and
// "alpha" multiply what it has there. Between keys values run smoothly, without going beyond them.
#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

// Differences from the rest, so that clips can be mixed by weight.
struct Pose {
    enum Value { X, Y, Rotation, ScaleX, ScaleY, Alpha, Count };
    std::array<float, Count> values{};
};

struct Track {
    struct Key {
        float time;
        float value;
        float slope = 0;
    };
    std::size_t part = 0;  // of the set
    Pose::Value value = Pose::X;
    std::vector<Key> keys;

    float At(float time) const;
    void Smooth();  // finds the slopes
};

struct ClipEvent {
    float time = 0;
    std::string call;  // a named handler of the figure
    std::string text;
    float number = 0;
};

struct Clip {
    float length = 1;
    bool loops = false;
    std::vector<Track> tracks;
    std::vector<ClipEvent> events;  // by time
};

struct ClipSet {
    std::vector<std::string> parts;  // paths from the figure; "" is itself
    std::map<std::string, Clip, std::less<>> clips;

    // Reads `folder`/NAME.json once. A file that does not hold is logged and gives an empty set.
    static const ClipSet& Find(std::string_view name);
    static void SetFolder(std::string folder);
    static ClipSet From(const Json& document);  // throws std::runtime_error
};
