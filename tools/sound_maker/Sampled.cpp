/*
 * Renders the notes of recorded instruments by way of a MIDI file and FluidSynth, and mixes the
 * result into a sound that may already hold other notes. PlaySampled sorts the notes into groups
 * of one instrument and one pan. TrackOf turns such a group into timed MIDI messages, Track writes
 * them to a temporary file, and FluidSynth renders that to a WAV file, which AddPlayed scales and
 * adds to the output. Both temporary files are overwritten by the next group, so a group has to be
 * mixed in before the next is written.
 */
#include "Sampled.h"

#include <sndfile.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>

namespace {

constexpr const char* soundFont = "/usr/share/sounds/sf2/FluidR3_GM.sf2";
// The track sets no tempo, so MIDI's default of half a second per quarter note holds. The header
// therefore gives half of this number, 2000, as ticks per quarter note.
constexpr int ticksPerSecond = 4000;
constexpr double rings = 3;  // seconds that a struck bar is left alone

struct Sampled {
    std::string_view name;
    int program;  // or the key of a drum
    double gain;  // evens out how loud they were recorded
    double ringing = 0;
    bool isDrum = false;
};
constexpr Sampled all[] = {
    {"marimba", 12, 3.6, rings},
    {"kalimba", 108, 5.5, rings},
    {"vibes", 11, 4.5, rings},
    {"celesta", 8, 3.4, rings},
    {"qanun", 15, 5.2, rings},
    {"harp", 46, 4.6, rings},
    {"oud", 24, 3.6, 0.25},
    {"pizzicato", 45, 2.8, rings},
    {"bass", 32, 3.6, 0.05},
    {"flute", 73, 2.6},
    {"pipe", 75, 2.9},
    {"strings", 49, 2.6},
    {"doum", 64, 4.6, rings, true},
    {"tak", 60, 5.5, rings, true},
    {"ka", 62, 6.5, rings, true},
    {"riqq", 54, 3.2, rings, true},
    {"shaker", 70, 4.2, rings, true},
    {"triangle", 81, 3.5, rings, true},
};

const Sampled* Find(std::string_view name) {
    const auto* found = std::ranges::find(all, name, &Sampled::name);
    return found == std::end(all) ? nullptr : found;
}

// One track of a MIDI file.
class Track {
  public:
    // Messages may be added in any order of time. Those on the same tick keep the order in which
    // they were added.
    void Add(double seconds, std::initializer_list<int> message) {
        events.emplace(std::lround(seconds * ticksPerSecond), message);
    }
    void Write(const std::string& path) const {
        std::string track;
        long now = 0;
        for (const auto& [tick, message] : events) {
            // MIDI stores the time since the previous message, not since the start.
            AppendTime(track, tick - now);
            for (const int byte : message) track += static_cast<char>(byte);
            now = tick;
        }
        std::ofstream file(path, std::ios::binary);
        file << "MThd" << Number(6, 4) << Number(0, 2) << Number(1, 2) << Number(ticksPerSecond / 2, 2);
        file << "MTrk" << Number(static_cast<long>(track.size()), 4) << track;
    }

  private:
    static std::string Number(long value, int bytes) {
        std::string text;
        // Highest byte first, as MIDI wants it: 2000 in two bytes becomes 07 D0.
        for (int i = bytes - 1; i >= 0; --i) text += static_cast<char>(value >> (8 * i));
        return text;
    }
    static void AppendTime(std::string& track, long ticks) {
        // Seven bits to a byte, highest first, with the top bit set on all but the last: 1000
        // ticks become 87 68. Leading empty groups are left out, but a zero group after a higher
        // one stays.
        for (int shift = 21; shift > 0; shift -= 7) {
            if (ticks >> shift) track += static_cast<char>((ticks >> shift & 127) | 128);
        }
        track += static_cast<char>(ticks & 127);
    }

    std::multimap<long, std::vector<int>> events;
};

int KeyOf(const Sampled& instrument, const Note& note) {
    // A key has one fixed pitch, so both pitches of the note must be equal. Others are rounded to
    // the nearest semitone: 440 Hz gives key 69, 261.6 Hz gives 60.
    if (note.pitchAtEnd != note.pitch) throw RecipeError{note.instrument + " can't glide"};
    return instrument.isDrum ? instrument.program
                             : static_cast<int>(std::lround(69 + 12 * std::log2(note.pitch / 440)));
}

Track TrackOf(const Sampled& instrument, std::vector<Note> notes) {
    // Latest first, so that struckAgain holds the next strike of the same key when a note is
    // reached.
    std::ranges::sort(notes, std::ranges::greater(), &Note::start);
    Track track;
    // Channel 9, counted from 0, is the drum channel of General MIDI, where the key chooses the
    // drum.
    const int channel = instrument.isDrum ? 9 : 0;
    // Added before the notes, so it also precedes a note on tick 0.
    track.Add(0, {0xC0 | channel, instrument.isDrum ? 0 : instrument.program});
    double last = 0;
    std::map<int, double> struckAgain;
    for (const Note& note : notes) {
        const int key = KeyOf(instrument, note);
        // Loudness grows with the square of the strength.
        const int strength = std::clamp(static_cast<int>(127 * std::sqrt(note.volume)), 1, 127);
        const double end = note.start + std::max(note.length, 0.05) + instrument.ringing;
        // The strength is at least 1 because MIDI takes a strike of strength 0 for a release.
        track.Add(note.start, {0x90 | channel, key, strength});
        // Letting go of a key would end what it plays by then.
        if (!struckAgain.contains(key) || end < struckAgain[key]) track.Add(end, {0x80 | channel, key, 0});
        // With marimba strikes of one key at 0 s and 1 s, the first would be released at 3.05 s,
        // in the middle of the second, so that release is dropped.
        struckAgain[key] = note.start;
        last = std::max(last, end);
    }
    track.Add(last + 2, {0xFF, 0x2F, 0});
    return track;
}

void AddPlayed(const std::string& path, double gain, float pan, Stereo& out) {
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file || info.channels != 2) throw RecipeError{path + ": " + sf_strerror(file)};
    std::vector<float> played(static_cast<std::size_t>(info.frames) * 2);
    sf_readf_float(file, played.data(), info.frames);
    sf_close(file);
    // Pan only turns down the far side: 0.5 gives left half and right full gain, 0 leaves both
    // full.
    const auto left = static_cast<float>(gain * std::min(1.0f, 1 - pan));
    const auto right = static_cast<float>(gain * std::min(1.0f, 1 + pan));
    // What rings on beyond the end of the output is cut off.
    const std::size_t count = std::min(played.size() / 2, out.left.size());
    for (std::size_t i = 0; i < count; ++i) {
        out.left[i] += left * played[2 * i];
        out.right[i] += right * played[2 * i + 1];
    }
}

}  // namespace

bool IsSampled(std::string_view instrument) { return Find(instrument) != nullptr; }

void PlaySampled(const std::vector<Note>& notes, Stereo& out) {
    std::map<std::pair<std::string, float>, std::vector<Note>> players;  // by instrument and seat
    for (const Note& note : notes) {
        if (IsSampled(note.instrument)) players[{note.instrument, note.pan}].push_back(note);
    }
    const std::string name = std::filesystem::temp_directory_path() / ("played_notes_" + std::to_string(getpid()));
    const std::string track = name + ".mid";
    const std::string sound = name + ".wav";
    for (const auto& [player, own] : players) {
        const Sampled& instrument = *Find(player.first);
        TrackOf(instrument, own).Write(track);
        // FluidSynth's reverb and chorus are off, and it renders at the output's own rate, so
        // samples can be added one to one.
        const std::string command = "fluidsynth -ni -q -R 0 -C 0 -g 0.5 -r " + std::to_string(samplesPerSecond) +
                                    " -o synth.dynamic-sample-loading=1 -O float -T wav -F " + sound + " " + soundFont +
                                    " " + track + " > /dev/null";
        if (std::system(command.c_str()) != 0) throw RecipeError{"fluidsynth can't play the " + player.first};
        AddPlayed(sound, instrument.gain, player.second, out);
    }
    std::filesystem::remove(track);
    std::filesystem::remove(sound);
}
