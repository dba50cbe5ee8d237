/*
 * Reads clip sets from JSON and works out the values of their tracks. Find looks in a store that
 * lasts as long as the program, and otherwise has From parse the file, clip by clip. All clips of
 * a set add to one list of parts, so a track can name its part by number. ReadTrack turns each
 * value into a difference from rest and finds the slopes, which At later uses to run smoothly
 * between keys.
 */
#include "engine/animation/ClipSet.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"

namespace {

// In the order of Pose::Value, since the place found here becomes the enumerator.
constexpr std::array<std::string_view, Pose::Count> valueNames = {"x", "y", "rotation", "scaleX", "scaleY", "alpha"};

// Relies on the factors standing last in the enumeration.
bool Multiplies(Pose::Value value) { return value >= Pose::ScaleX; }

std::string& Folder() {
    // Never destroyed, so it can still be used while the program ends.
    static auto& folder = *new std::string("assets/animations");
    return folder;
}

Track ReadTrack(std::string_view name, const Json& keys, std::size_t part) {
    const auto found = std::ranges::find(valueNames, name);
    if (found == valueNames.end()) throw std::runtime_error(Text("there is nothing called \"", name, "\" to move"));
    Track track{.part = part, .value = static_cast<Pose::Value>(found - valueNames.begin()), .keys = {}};
    for (const Json& key : keys) {
        const float rest = Multiplies(track.value) ? 1 : 0;
        // A scale key of 1.5 is stored as 0.5, and one of 1 as 0, which moves nothing.
        track.keys.push_back({key.at(0).get<float>(), key.at(1).get<float>() - rest});
    }
    if (track.keys.empty()) throw std::runtime_error(Text("\"", name, "\" has no keys"));
    // Equal times pass, and make the value jump there.
    if (!std::ranges::is_sorted(track.keys, {}, &Track::Key::time)) {
        throw std::runtime_error(Text("the keys of \"", name, "\" are not in order"));
    }
    track.Smooth();
    return track;
}

std::size_t PartNumber(std::vector<std::string>& parts, const std::string& path) {
    // Clips that move the same path share one number. The list just grows, so numbers given
    // earlier stay right.
    const auto found = std::ranges::find(parts, path);
    if (found != parts.end()) return static_cast<std::size_t>(found - parts.begin());
    parts.push_back(path);
    return parts.size() - 1;
}

Clip ReadClip(const Json& json, std::vector<std::string>& parts) {
    Clip clip;
    clip.length = json.at("length").get<float>();
    // Written this way round, it also refuses what is not a number.
    if (!(clip.length > 0)) throw std::runtime_error("a clip needs a length");
    clip.loops = json.value("loop", false);
    // Kept in a variable, because items() refers to it throughout the loop.
    const Json partValues = json.value("parts", Json::object());
    for (const auto& [path, values] : partValues.items()) {
        const std::size_t part = PartNumber(parts, path);
        for (const auto& [name, keys] : values.items()) clip.tracks.push_back(ReadTrack(name, keys, part));
    }
    for (const Json& event : json.value("events", Json::array())) {
        clip.events.push_back({event.at("at").get<float>(), event.at("call").get<std::string>(),
                               event.value("text", std::string()), event.value("number", 0.0f)});
    }
    // Events of the same time stay in the order of the file.
    std::ranges::stable_sort(clip.events, {}, &ClipEvent::time);
    return clip;
}

}  // namespace

// At a turning point the value rests; elsewhere it passes with the slope between its neighbours, held so low
// that it can't swing beyond the next key.
void Track::Smooth() {
    // The first and last keys keep the slope 0, so movement starts and ends gently.
    for (std::size_t i = 1; i + 1 < keys.size(); ++i) {
        const Key& before = keys[i - 1];
        const Key& after = keys[i + 1];
        // The lower bound prevents a division by zero where two keys share a time.
        const float in = (keys[i].value - before.value) / std::max(keys[i].time - before.time, 0.001f);
        const float out = (after.value - keys[i].value) / std::max(after.time - keys[i].time, 0.001f);
        if (in * out <= 0) continue;
        // With values 0, 1 and 11 a second apart, the slopes are 1 and 10. Their mean of 5.5 is
        // held to 3 times the smaller, so 3.
        const float steepest = 3 * std::min(std::abs(in), std::abs(out));
        keys[i].slope = std::clamp((in + out) / 2, -steepest, steepest);
    }
}

float Track::At(float time) const {
    // The first key later than the time, so the stretch below is longer than zero even where keys
    // share a time. Before the first key and after the last, their values hold. There must be at
    // least one key, which ReadTrack ensures.
    const auto after = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (after == keys.begin()) return keys.front().value;
    if (after == keys.end()) return keys.back().value;
    const Key& from = *(after - 1);
    const Key& to = *after;
    const float length = to.time - from.time;
    const float t = (time - from.time) / length;
    const float rest = 1 - t;
    // A cubic through both values with both slopes. From 0 to 80 with flat slopes, halfway gives
    // 40.
    return rest * rest * ((1 + 2 * t) * from.value + t * length * from.slope) +
           t * t * ((3 - 2 * t) * to.value - rest * length * to.slope);
}

void ClipSet::SetFolder(std::string folder) { Folder() = std::move(folder); }

ClipSet ClipSet::From(const Json& document) {
    ClipSet set;
    for (const auto& [name, clip] : document.at("clips").items()) {
        try {
            set.clips[name] = ReadClip(clip, set.parts);
        } catch (const std::exception& error) {
            throw std::runtime_error(Text("clip \"", name, "\": ", error.what()));
        }
    }
    return set;
}

const ClipSet& ClipSet::Find(std::string_view name) {
    static auto& sets = *new std::map<std::string, ClipSet, std::less<>>;
    const auto found = sets.find(name);
    if (found != sets.end()) return found->second;
    // The entry is made before the file is read, so a failure is remembered as an empty set and
    // not tried again. References stay good, since a map doesn't move its entries.
    ClipSet& set = sets[std::string(name)];
    const std::string path = Folder() + "/" + std::string(name) + ".json";
    try {
        // Assigned once the whole document has been read, so one bad clip leaves out all of the
        // file.
        set = From(ParseJson(Files::Read(path).value_or("")));
    } catch (const std::exception& error) {
        Log::Error("Animations \"", path, "\" are left out: ", error.what());
    }
    return set;
}
