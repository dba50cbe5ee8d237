/*
 * Works on finished stereo sound in memory: adds the echo of a room, mixes to one channel, brings
 * the loudness to a wished level, closes loops, trims ends, and at last writes the sound as MP3 or
 * Ogg Vorbis through libsndfile. The steps change the sound in place and expect both sides to be
 * equally long. Setting the loudness measures the sound first, scales it and then lowers the peaks
 * this creates, so anything that changes the level afterwards undoes its result. A comment stored
 * with the sound can be read back from the file.
 */
#include "Finish.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>

#include "Meter.h"

namespace {

// An echo that comes back softer and duller each time.
class Comb {
  public:
    explicit Comb(std::size_t delay) : memory(delay) {}
    float Next(float in) {
        // Read before it is overwritten, so each sample returns after exactly as many steps as the
        // memory is long; the delay must not be 0.
        const float out = memory[at];
        // A simple low-pass: fast changes are smoothed away a bit more with each round. The factor
        // 0.72 below stays under 1, so the echo dies away.
        dull += 0.65f * (out - dull);
        memory[at] = in + 0.72f * dull;
        at = (at + 1) % memory.size();
        return out;
    }

  private:
    std::vector<float> memory;
    std::size_t at = 0;
    float dull = 0;
};

// Spreads each echo in time without colouring it.
class Diffuser {
  public:
    explicit Diffuser(std::size_t delay) : memory(delay) {}
    float Next(float in) {
        const float delayed = memory[at];
        // An all-pass filter: a single 1 comes out as -0.5, then 0.75, 0.375 and so on, with the
        // same energy in total. That holds only while both factors are equal.
        const float out = delayed - 0.5f * in;
        memory[at] = in + 0.5f * out;
        at = (at + 1) % memory.size();
        return out;
    }

  private:
    std::vector<float> memory;
    std::size_t at = 0;
};

// The combs run side by side on the dry sample, the diffusers one after the other on their sum.
// The sound isn't made longer: echoes past its end are lost unless silence was left there.
void AddRoom(std::vector<float>& side, float share, std::size_t spread) {
    std::vector<Comb> combs;
    for (const std::size_t delay : {1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617}) combs.emplace_back(delay + spread);
    std::vector<Diffuser> diffusers;
    for (const std::size_t delay : {556, 441, 341, 225}) diffusers.emplace_back(delay + spread);
    for (float& sample : side) {
        float echo = 0;
        for (Comb& comb : combs) echo += 0.15f * comb.Next(sample);
        for (Diffuser& diffuser : diffusers) echo = diffuser.Next(echo);
        sample = (1 - share) * sample + 2 * share * echo;
    }
}

void AddPower(const std::vector<float>& side, std::vector<double>& power) {
    // Each side needs a new Ear, since it remembers earlier samples.
    Ear ear;
    for (std::size_t i = 0; i < side.size(); ++i) {
        const double heard = ear.Next(side[i]);
        power[i] += heard * heard;
    }
}

template <class Change>
void ForEachSide(Stereo& sound, Change change) {
    change(sound.left);
    change(sound.right);
}

// Turns the sound down for a moment around each higher peak.
void LowerPeaks(Stereo& sound, float highest) {
    constexpr std::size_t step = 256;
    std::vector<float> gains(sound.left.size() / step + 2, 1.0f);  // at the borders of the steps
    for (std::size_t i = 0; i < sound.left.size(); ++i) {
        const float peak = std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
        if (peak <= highest) continue;
        // Both borders are lowered, so that the gain blended between them is low enough at the
        // peak itself.
        for (const std::size_t border : {i / step, i / step + 1}) {
            gains[border] = std::min(gains[border], highest / peak);
        }
    }
    // Down within 60 ms, up again in half a second.
    for (std::size_t i = 1; i < gains.size(); ++i) gains[i] = std::min(gains[i], gains[i - 1] * 1.008f);
    // Runs backwards, so the gain sinks before the peak arrives. Both passes only ever lower
    // gains, so no peak gets louder again.
    for (std::size_t i = gains.size() - 1; i > 0; --i) gains[i - 1] = std::min(gains[i - 1], gains[i] * 1.07f);
    for (std::size_t i = 0; i < sound.left.size(); ++i) {
        const float part = static_cast<float>(i % step) / step;
        const float gain = gains[i / step] + part * (gains[i / step + 1] - gains[i / step]);
        sound.left[i] *= gain;
        sound.right[i] *= gain;
    }
}

}  // namespace

void AddRoom(Stereo& sound, float share) {
    AddRoom(sound.left, share, 0);
    // Slightly longer delays on the right make the two sides differ, even where the sound itself
    // is the same on both.
    AddRoom(sound.right, share, 23);
}

void MixToOne(Stereo& sound) {
    for (std::size_t i = 0; i < sound.left.size(); ++i) sound.left[i] = (sound.left[i] + sound.right[i]) / 2;
    sound.right = sound.left;
}

// The loudest 0.4 seconds count, not the average. A shorter sound is still divided by the whole
// window: 0.1 seconds of even power count as a quarter of it.
float Loudness(const Stereo& sound) {
    constexpr std::size_t window = samplesPerSecond * 4 / 10;
    std::vector<double> power(sound.left.size());
    AddPower(sound.left, power);
    AddPower(sound.right, power);
    double sum = 0;
    double loudest = 0;
    for (std::size_t i = 0; i < power.size(); ++i) {
        sum += power[i] - (i >= window ? power[i - window] : 0);
        loudest = std::max(loudest, sum / window);
    }
    return ToLoudness(loudest);
}

float Peak(const Stereo& sound) {
    float peak = 0;
    for (const float sample : sound.left) peak = std::max(peak, std::abs(sample));
    for (const float sample : sound.right) peak = std::max(peak, std::abs(sample));
    return peak;
}

void SetLoudness(Stereo& sound, float loudness) {
    constexpr float highestPeak = 0.8f;  // leaves room for what the coding adds
    // 20 dB are a factor of 10, so 6 dB more nearly doubles the samples.
    const float wished = std::pow(10.0f, (loudness - Loudness(sound)) / 20);
    // Lowering peaks by half goes unnoticed; more would flatten the sound.
    const float factor = std::min(wished, 2 * highestPeak / std::max(Peak(sound), 1e-6f));
    ForEachSide(sound, [factor](std::vector<float>& side) {
        for (float& sample : side) sample *= factor;
    });
    LowerPeaks(sound, highestPeak);
}

// What rings on past the end is added to the beginning, so the loop repeats without a gap: with
// length 100, sample 250 lands on 50. A shorter sound is filled up with silence. The length must
// not be 0.
void CloseLoop(Stereo& sound, std::size_t length) {
    ForEachSide(sound, [length](std::vector<float>& side) {
        for (std::size_t i = length; i < side.size(); ++i) side[i % length] += side[i];
        side.resize(length);
    });
}

// Never lengthens the sound, but fades out its last tenth of a second even if nothing was cut off.
void CutAt(Stereo& sound, double seconds) {
    const auto end = std::min(static_cast<std::size_t>(seconds * samplesPerSecond), sound.left.size());
    const std::size_t fade = std::min<std::size_t>(end, samplesPerSecond / 10);
    ForEachSide(sound, [=](std::vector<float>& side) {
        side.resize(end);
        for (std::size_t i = 0; i < fade; ++i) side[end - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    });
}

void TrimEnd(Stereo& sound) {
    // 60 dB below the peak. In complete silence nothing lies below it, so the length stays.
    const float inaudible = Peak(sound) * 0.001f;
    std::size_t end = sound.left.size();
    while (end > 1 && std::abs(sound.left[end - 1]) < inaudible && std::abs(sound.right[end - 1]) < inaudible) --end;
    ForEachSide(sound, [end](std::vector<float>& side) {
        side.resize(end);
        const std::size_t fade = std::min<std::size_t>(end, 400);
        for (std::size_t i = 0; i < fade; ++i) side[end - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    });
}

// For one channel only the left side is written, so the sound has to go through MixToOne first if
// the right one matters.
void WriteSound(const std::string& path, const Stereo& sound, bool isStereo, const std::string& comment) {
    SF_INFO info{};
    info.samplerate = samplesPerSecond;
    info.channels = isStereo ? 2 : 1;
    info.format = path.ends_with(".mp3") ? SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III : SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) throw RecipeError{path + ": " + sf_strerror(nullptr)};
    double quality = isStereo ? 0.2 : 0.4;  // of long pieces, size counts for more
    // Quality and comment have to be set before the first samples are written.
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    sf_set_string(file, SF_STR_COMMENT, comment.c_str());
    // In short pieces: the encoder keeps each piece on the stack.
    std::vector<float> piece;
    for (std::size_t i = 0; i < sound.left.size(); ++i) {
        if (isStereo) {
            piece.insert(piece.end(), {sound.left[i], sound.right[i]});
        } else {
            piece.push_back(sound.left[i]);
        }
        // The last sample also sends off a piece that isn't full.
        if (piece.size() < 4096 && i + 1 < sound.left.size()) continue;
        sf_write_float(file, piece.data(), static_cast<sf_count_t>(piece.size()));
        piece.clear();
    }
    sf_close(file);
}

std::string ReadComment(const std::string& path) {
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) return {};
    const char* comment = sf_get_string(file, SF_STR_COMMENT);
    // Copied before closing, as the text belongs to the open file. No file and no comment both
    // give an empty string.
    std::string result = comment ? comment : "";
    sf_close(file);
    return result;
}
