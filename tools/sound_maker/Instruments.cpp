/*
 * Turns a single note into samples and mixes them into a stereo buffer. PlayNote looks the
 * instrument's name up among the struck sounds, then among the held ones, and plays a name found
 * in neither as air, so a misspelt name has to be caught with IsInstrument beforehand. Strike,
 * Hold and Blow each build the sound sample by sample from sines and filtered noise, with no state
 * kept from note to note. They hand the samples to Stereo::Add, which drops what lies past the
 * buffer's end, so the buffer needs its full size before the first note.
 */
#include "Instruments.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <span>

namespace {

constexpr double rate = samplesPerSecond;
constexpr double turn = 2 * std::numbers::pi;

// A struck bar, plate or skin: a few modes that die away, and the knock of the mallet.
struct Mode {
    float ratio;  // to the note's pitch
    float gain;
    float seconds;  // until it has fallen by 60 dB, for the C above middle C
};
struct Struck {
    std::string_view name;
    float knock;  // loudness of the mallet's noise
    float dive;   // how far above its pitch a skin begins, or below it a drop of water
    std::vector<Mode> modes;
};
const Struck struck[] = {
    {"bell", 0.02f, 0, {{1, 1, 2.6f}, {2.76f, 0.35f, 1.4f}, {5.40f, 0.18f, 0.7f}, {8.93f, 0.06f, 0.3f}}},
    {"wood", 0.35f, 0, {{1, 1, 0.13f}, {2.57f, 0.5f, 0.08f}, {4.95f, 0.25f, 0.05f}}},
    {"drum", 0.12f, 0.9f, {{1, 1, 0.5f}, {1.59f, 0.3f, 0.25f}, {2.3f, 0.12f, 0.15f}}},
    {"tek", 0.5f, 0, {{1, 0.7f, 0.09f}, {1.8f, 0.5f, 0.07f}, {3.1f, 0.3f, 0.05f}}},
    {"water", 0.01f, -0.45f, {{1, 1, 0.28f}, {2.02f, 0.08f, 0.1f}}},
};

// A tone that is held: partials under the shape of a throat, a pipe or soft strings.
struct Formant {
    float pitch;
    float width;
    float gain;
};
struct Held {
    std::string_view name;
    // Partial n gets the gain n to the power of -slope: with 2.0 the second partial has a quarter
    // of the first one's strength.
    float slope;  // how fast partials weaken
    // Rise and fall are in seconds and hold only for notes without a fade of their own.
    float rise;
    float fall;
    // As a share of the pitch: 0.005 sways it by half a percent to each side.
    float vibrato;
    float breath;
    std::vector<Formant> formants = {};
};
const Held held[] = {
    {"whistle", 2.4f, 0.06f, 0.12f, 0.005f, 0.05f},
    {"pad", 2.0f, 0.7f, 1.2f, 0.002f, 0},
    {"ah", 0.9f, 0.03f, 0.08f, 0.008f, 0.02f, {{850, 180, 1}, {1350, 220, 0.6f}, {2900, 400, 0.15f}}},
    {"oh", 0.9f, 0.03f, 0.08f, 0.008f, 0.02f, {{500, 130, 1}, {900, 170, 0.5f}, {2700, 400, 0.08f}}},
    {"ee", 0.9f, 0.03f, 0.08f, 0.008f, 0.02f, {{380, 120, 1}, {2500, 300, 0.5f}, {3300, 400, 0.25f}}},
    {"mm", 1.2f, 0.03f, 0.08f, 0.008f, 0.01f, {{280, 120, 1}, {1100, 250, 0.08f}}},
};

// The table's type has to be named in the call, since it can't be deduced from a plain array. The
// pointer leads into the constant table; null means that no entry has the name.
template <class Instrument>
const Instrument* Find(std::span<const Instrument> all, std::string_view name) {
    const auto found = std::ranges::find(all, name, &Instrument::name);
    return found == all.end() ? nullptr : &*found;
}

class Noise {
  public:
    // Seeded from the note itself, so a recipe gives the same samples on each run, while notes at
    // other times or pitches get other noise.
    explicit Noise(const Note& note) : random(static_cast<unsigned>(note.start * 1000 + note.pitch * 7 + 1)) {}
    float Next() { return static_cast<float>(random()) / static_cast<float>(random.max()) * 2 - 1; }

  private:
    std::minstd_rand random;
};

// A band-pass filter whose pitch may move while it runs.
class Band {
  public:
    // The width is relative to the pitch, so a glide keeps the filter's character. The factor k at
    // the end brings the gain at the centre to 1, however narrow the band.
    float Next(float in, double pitch, double width) {
        // The tangent grows without bound towards half the sample rate, so the pitch is held below
        // that.
        const double g = std::tan(std::numbers::pi * std::min(pitch, rate * 0.45) / rate);
        const double k = width;
        const double a = 1 / (1 + g * (g + k));
        const double band = a * (memory1 + g * (in - memory2));
        const double low = memory2 + g * band;
        // Both memories may change only now: band and low are computed from their old values.
        memory1 = 2 * band - memory1;
        memory2 = 2 * low - memory2;
        return static_cast<float>(k * band);
    }

  private:
    double memory1 = 0;
    double memory2 = 0;
};

std::size_t SampleAt(double seconds) { return static_cast<std::size_t>(std::lround(seconds * rate)); }

// Rises and falls as a quarter of a sine, so that a loop's end under its beginning keeps the loudness.
float Envelope(double t, double length, double rise, double fall) {
    // The lower limit of a millisecond prevents a division by zero and softens a hard edge.
    const double up = std::min(1.0, t / std::max(rise, 0.001));
    const double down = std::clamp((length - t) / std::max(fall, 0.001), 0.0, 1.0);
    return static_cast<float>(std::sin(up * turn / 4) * std::sin(down * turn / 4));
}

// Glides by equal intervals in equal times: from 440 to 880 Hz it is at about 622 Hz halfway. Past
// the length it stays at the end pitch, which Strike needs because a bar may ring longer than it
// slides. Both pitches must be above zero.
double PitchAt(const Note& note, double t, double length) {
    return note.pitch * std::pow(note.pitchAtEnd / note.pitch, std::min(1.0, t / length));
}

// How long it rings is up to the modes and the pitch; the note's length only sets the time of the
// glide.
void Strike(const Struck& bar, const Note& note, Stereo& out) {
    Noise noise(note);
    Band mallet;
    // An octave above 523.25 Hz the factor is 0.71, so the bell's first mode takes 1.84 seconds
    // instead of 2.6 to die away.
    const double higherDiesFaster = std::pow(523.25 / note.pitch, 0.5);
    const double slide = note.length > 0 ? note.length : 0.15;
    double longest = 0;
    for (const Mode& mode : bar.modes) longest = std::max(longest, mode.seconds * higherDiesFaster);
    const std::size_t first = SampleAt(note.start);
    const std::size_t count = SampleAt(longest);
    std::vector<double> phases(bar.modes.size());
    for (std::size_t i = 0; i < count; ++i) {
        const double t = static_cast<double>(i) / rate;
        // With a dive of 0.9 the drum begins at 1.9 times its pitch, and after 25 ms only a third
        // of that excess is left.
        const double pitch = PitchAt(note, t, slide) * (1 + bar.dive * std::exp(-t / 0.025));
        double value = bar.knock * std::exp(-t / 0.006) * 3 * mallet.Next(noise.Next(), pitch * 3, 1.2);
        for (std::size_t m = 0; m < bar.modes.size(); ++m) {
            const Mode& mode = bar.modes[m];
            // Near half the sample rate and above, a mode would fold back as a false lower tone.
            if (pitch * mode.ratio > rate * 0.4) continue;
            // The phase is summed up step by step because the pitch moves; a sine of pitch times t
            // would bend wrongly during a glide.
            phases[m] += turn * pitch * mode.ratio / rate;
            // 6.9 is about the natural logarithm of 1000, which makes the fall 60 dB when t
            // reaches the mode's time.
            value += mode.gain * std::sin(phases[m]) * std::exp(-6.9 * t / (mode.seconds * higherDiesFaster));
        }
        // Starts from zero within about a millisecond, as the noise would otherwise begin with a
        // click.
        value *= 1 - std::exp(-t / 0.0008);
        // The last 200 samples run down to nothing, so the cut at the end isn't heard.
        value *= std::min(1.0, static_cast<double>(count - i) / 200);
        out.Add(first + i, static_cast<float>(value) * note.volume, note.pan);
    }
}

float PartialGain(const Held& pipe, double partial, double pitch) {
    const double gain = std::pow(partial, -pipe.slope);
    if (pipe.formants.empty()) return static_cast<float>(gain);
    // The small base keeps partials far from every formant faintly audible. A partial one width
    // away from a formant's centre gets half of that formant's gain.
    double throat = 0.01;
    for (const Formant& formant : pipe.formants) {
        const double distance = (partial * pitch - formant.pitch) / formant.width;
        throat += formant.gain / (1 + distance * distance);
    }
    return static_cast<float>(gain * throat);
}

void Hold(const Held& pipe, const Note& note, Stereo& out) {
    Noise noise(note);
    Band breath;
    const double rise = note.fade > 0 ? note.fade : pipe.rise;
    const double fall = note.fade > 0 ? note.fade : pipe.fall;
    const double length = std::max(note.length, 0.05) + fall;  // it is let go at the end of its time
    // Enough partials to reach about 8000 Hz, counted from the lower end of a glide: 18 for 440
    // Hz. Deep notes stop at 40 to bound the work, and very high ones keep at least one.
    const int partials = std::clamp(static_cast<int>(8000 / std::min(note.pitch, note.pitchAtEnd)), 1, 40);
    std::vector<float> gains(static_cast<std::size_t>(partials));
    double phase = 0;
    const std::size_t first = SampleAt(note.start);
    const std::size_t count = SampleAt(length);
    for (std::size_t i = 0; i < count; ++i) {
        const double t = static_cast<double>(i) / rate;
        // The vibrato deepens over the first 0.4 seconds.
        const double deep = pipe.vibrato * std::min(1.0, t / 0.4);
        const double pitch = PitchAt(note, t, length) * (1 + deep * std::sin(turn * 5.2 * t));
        // The gains change slowly and are costly to compute, so once in 64 samples will do. The
        // first round fills them before they are used.
        if (i % 64 == 0) {
            for (std::size_t p = 0; p < gains.size(); ++p)
                gains[p] = PartialGain(pipe, static_cast<double>(p + 1), pitch);
        }
        // Wrapping at a full turn causes no jump, because the partials use whole multiples of this
        // phase.
        phase = std::fmod(phase + turn * pitch / rate, turn);
        double value = pipe.breath * 4 * breath.Next(noise.Next(), pitch * 2, 0.4);
        for (std::size_t p = 0; p < gains.size(); ++p) value += gains[p] * std::sin(phase * static_cast<double>(p + 1));
        out.Add(first + i, static_cast<float>(value) * Envelope(t, length, rise, fall) * note.volume * 0.6f, note.pan);
    }
}

// Air: noise through a narrow opening. With `fade` it holds its strength, else it swells and sinks.
void Blow(const Note& note, Stereo& out) {
    Noise noise(note);
    Band opening;
    Band sameAgain;  // once would let too much hiss through
    const double length = std::max(note.length, 0.03);
    // Without a fade the two shares add up to the whole length, so the air is strongest at 35
    // percent of it and never holds. A fade lies within the length here, whereas Hold adds its
    // fall after it.
    const double rise = note.fade > 0 ? note.fade : length * 0.35;
    const double fall = note.fade > 0 ? note.fade : length * 0.65;
    const std::size_t first = SampleAt(note.start);
    for (std::size_t i = 0; i < SampleAt(length); ++i) {
        const double t = static_cast<double>(i) / rate;
        const double pitch = PitchAt(note, t, length);
        const auto even = static_cast<float>(3 * std::sqrt(1000 / pitch));  // a lower opening lets less through
        const float value = sameAgain.Next(opening.Next(noise.Next(), pitch, 0.7), pitch, 0.7) * even;
        out.Add(first + i, value * Envelope(t, length, rise, fall) * note.volume, note.pan);
    }
}

}  // namespace

// Air has no table entry, so its name has to be tested here.
bool IsInstrument(std::string_view name) {
    return name == "air" || Find<Struck>(struck, name) || Find<Held>(held, name);
}

void PlayNote(const Note& note, Stereo& out) {
    if (const Struck* bar = Find<Struck>(struck, note.instrument)) {
        Strike(*bar, note, out);
    } else if (const Held* pipe = Find<Held>(held, note.instrument)) {
        Hold(*pipe, note, out);
    } else {
        Blow(note, out);
    }
}
