/*
 * Measures loudness and true peak while samples stream through, without keeping the waveform. Each
 * pair given to Add passes through the ear filters into a running power, which is stored as one
 * step per tenth of a second, while the unfiltered samples feed the peak. Loudness then averages
 * the steps over overlapping blocks and leaves out the quiet ones. MeasureFile does all this for a
 * file, piece by piece, so that its length hardly matters for memory.
 */
#include "Meter.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

#include "Instruments.h"

namespace {

// Blocks begin at each step, so neighbours share three of their four tenths of a second.
constexpr int stepsInBlock = 4;

// The waveform at a quarter, half and three quarters of the way between the two samples in the middle.
using Curve = std::array<float, 12>;
std::array<Curve, 3> MakeCurves() {
    std::array<Curve, 3> curves{};
    for (std::size_t i = 0; i < curves.size(); ++i) {
        for (std::size_t k = 0; k < curves[i].size(); ++k) {
            // The quarter offsets keep this from ever being zero, so the division below is sound.
            // The cosine window fades the weights out towards both ends of the twelve samples.
            const double away = std::numbers::pi * (static_cast<double>(k) - 5 - static_cast<double>(i + 1) / 4);
            curves[i][k] = static_cast<float>(std::sin(away) / away * (0.5 + 0.5 * std::cos(away / 6.5)));
        }
    }
    return curves;
}

double MeanAbove(const std::vector<double>& blocks, double least) {
    double sum = 0;
    int count = 0;
    for (const double power : blocks) {
        if (power <= least) continue;
        sum += power;
        ++count;
    }
    // Zero where no block passes, which ToLoudness turns into its lowest value.
    return count > 0 ? sum / count : 0;
}

}  // namespace

// The standard's two filters, computed for this sample rate.
Ear::Biquad Ear::HeadShelf() {
    const double k = std::tan(std::numbers::pi * 1681.974450955533 / samplesPerSecond);
    const double q = 0.7071752369554196;
    const double high = std::pow(10, 3.999843853973347 / 20);
    const double band = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / q + k * k;
    // In the order b0, b1, b2, a1, a2, each divided by a0, because Biquad::Next applies no factor
    // to its output.
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}
Ear::Biquad Ear::LowCut() {
    const double k = std::tan(std::numbers::pi * 38.13547087602444 / samplesPerSecond);
    const double q = 0.5003270373238773;
    const double a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// The floor keeps the logarithm finite: silence gives about -120.7.
float ToLoudness(double power) { return static_cast<float>(-0.691 + 10 * std::log10(std::max(power, 1e-12))); }

void Meter::Add(float left, float right) {
    Add(sides[0], left);
    Add(sides[1], right);
    // A step is full after 4410 pairs. A shorter rest at the end counts for the peak but not for
    // the loudness.
    if (++samplesInStep < samplesPerSecond / 10) return;
    steps.push_back((sides[0].power + sides[1].power) / samplesInStep);
    // Only the power starts anew; the filters and the last samples must run on across steps.
    for (Side& side : sides) side.power = 0;
    samplesInStep = 0;
}

void Meter::Add(Side& side, float sample) {
    static const std::array<Curve, 3> curves = MakeCurves();
    const double heard = side.ear.Next(sample);
    side.power += heard * heard;
    // The newest sample is at the back, so the gap looked at is the one between samples 5 and 6,
    // with neighbours on both sides.
    std::shift_left(side.last.begin(), side.last.end(), 1);
    side.last.back() = sample;
    peak = std::max(peak, std::abs(sample));
    // Between two soft samples there is no peak.
    if (std::max(std::abs(side.last[5]), std::abs(side.last[6])) < peak / 2) return;
    for (const Curve& curve : curves) {
        peak = std::max(peak, std::abs(std::inner_product(curve.begin(), curve.end(), side.last.begin(), 0.0f)));
    }
}

// Blocks of 0.4 seconds count where something is heard, and then where they aren't far below the others.
float Meter::Loudness() const {
    std::vector<double> blocks;
    // Six steps make three blocks. A recording under 0.4 seconds makes none and comes out as
    // silent.
    for (std::size_t i = 0; i + stepsInBlock <= steps.size(); ++i) {
        const auto first = steps.begin() + static_cast<std::ptrdiff_t>(i);
        blocks.push_back(std::accumulate(first, first + stepsInBlock, 0.0) / stepsInBlock);
    }
    // ToLoudness turned round: the power that corresponds to -70 LUFS.
    const double silence = std::pow(10, (-70 + 0.691) / 10);
    // First the mean of all that isn't silence, then a tenth of it, which is 10 dB less, as the
    // limit for the final mean. The limit never sinks below silence.
    return ToLoudness(MeanAbove(blocks, std::max(silence, MeanAbove(blocks, silence) / 10)));
}

float Meter::TruePeak() const { return 20 * std::log10(std::max(peak, 1e-6f)); }

Meter MeasureFile(const std::string& path) {
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    // Without a handle, libsndfile reports why the last opening failed.
    if (!file) throw RecipeError{path + ": " + sf_strerror(nullptr)};
    const auto channels = static_cast<std::size_t>(info.channels);
    // The filters are computed for this one rate, so any other would be measured wrongly.
    if (info.samplerate != samplesPerSecond || channels > 2) {
        sf_close(file);
        throw RecipeError{path + ": one or two channels at 44100 Hz are needed"};
    }
    Meter meter;
    std::vector<float> piece(4096 * channels);
    while (const sf_count_t frames = sf_readf_float(file, piece.data(), 4096)) {
        for (std::size_t i = 0; i < static_cast<std::size_t>(frames); ++i) {
            // With a single channel both indices are the same, so the sample counts for both
            // sides.
            meter.Add(piece[i * channels], piece[i * channels + channels - 1]);
        }
    }
    sf_close(file);
    return meter;
}
