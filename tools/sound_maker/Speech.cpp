/*
 * Turns written words into speech at a wanted pitch and mixes it into the output. ReadAloud lets
 * espeak-ng speak into a temporary WAV file, loads it, trims the silence at both ends and softens
 * the end. PitchOf then measures the voice at its loudest stretch. From that, Speak works out how
 * fast to step through the samples, which changes pitch and duration together.
 */
#include "Speech.h"

#include <sndfile.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <numeric>

namespace {

struct Spoken {
    std::vector<float> samples;
    double rate = 0;
};

// The synthesiser falls silent at once.
void SoftenEnd(Spoken& spoken) {
    // The last 20 ms, or all of a shorter sound, fall in a straight line to zero at the final
    // sample.
    const std::size_t fade = std::min(spoken.samples.size(), static_cast<std::size_t>(spoken.rate * 0.02));
    for (std::size_t i = 0; i < fade; ++i) {
        spoken.samples[spoken.samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    }
}

Spoken ReadAloud(const Speech& speech) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path();
    const std::string name = folder / ("spoken_words_" + std::to_string(getpid()));
    const std::string text = name + ".xml";
    const std::string sound = name + ".wav";
    // The stream is a temporary that closes at the end of this statement, so the text is on disk
    // before espeak-ng reads it.
    std::ofstream(text) << "<speak><prosody range=\"80%\">" << speech.words << "</prosody></speak>";
    const std::string command = "espeak-ng -m -s 170 -p 85 -v " + speech.voice + "+f2 -f " + text + " -w " + sound;
    if (std::system(command.c_str()) != 0) throw RecipeError{"espeak-ng can't say \"" + speech.words + "\""};
    SF_INFO info{};
    SNDFILE* file = sf_open(sound.c_str(), SFM_READ, &info);
    if (!file) throw RecipeError{sound + ": " + sf_strerror(nullptr)};
    Spoken spoken{std::vector<float>(static_cast<std::size_t>(info.frames)), static_cast<double>(info.samplerate)};
    sf_readf_float(file, spoken.samples.data(), info.frames);
    sf_close(file);
    std::filesystem::remove(text);
    std::filesystem::remove(sound);
    const auto isHeard = [](float sample) { return std::abs(sample) > 0.003f; };
    // Cutting the silence in front makes the voice itself begin at the start time of the speech.
    // If nothing is heard, this empties the samples and the steps after it do nothing.
    spoken.samples.erase(spoken.samples.begin(), std::ranges::find_if(spoken.samples, isHeard));
    const auto end = std::find_if(spoken.samples.rbegin(), spoken.samples.rend(), isHeard);
    spoken.samples.erase(end.base(), spoken.samples.end());
    SoftenEnd(spoken);
    return spoken;
}

// The delay at which the loudest stretch is most like itself.
double PitchOf(const Spoken& spoken) {
    const std::size_t window = static_cast<std::size_t>(spoken.rate * 0.06);
    // The comparison needs a 60 ms window and as much again for the delay. Anything shorter than
    // 120 ms is taken to be at 150 Hz.
    if (spoken.samples.size() < 2 * window) return 150;
    std::size_t loudest = 0;
    float most = 0;
    for (std::size_t at = 0; at + 2 * window < spoken.samples.size(); at += window / 4) {
        const float* from = &spoken.samples[at];
        const float power = std::inner_product(from, from + window, from, 0.0f);
        if (power > most) most = power, loudest = at;
    }
    const float* from = &spoken.samples[loudest];
    // Dividing by the strength of the delayed stretch keeps a louder one from winning by loudness
    // alone. The small starting value avoids a division by zero in silence.
    const auto likeness = [&](std::size_t delay) {
        const float product = std::inner_product(from, from + window, from + delay, 0.0f);
        const float power = std::inner_product(from + delay, from + delay + window, from + delay, 1e-6f);
        return product / std::sqrt(power);
    };
    // Looks for voices between 70 and 600 Hz: at 22050 samples per second, delays of 36 to 315
    // samples.
    const auto shortest = static_cast<std::size_t>(spoken.rate / 600);
    const auto longest = std::min(window, static_cast<std::size_t>(spoken.rate / 70));
    float best = 0;
    for (std::size_t delay = shortest; delay <= longest; ++delay) best = std::max(best, likeness(delay));
    // Twice the delay is as like: the first that comes near the best counts.
    std::size_t delay = shortest;
    while (delay < longest && (likeness(delay) < 0.9f * best || likeness(delay + 1) > likeness(delay))) ++delay;
    return spoken.rate / static_cast<double>(delay);
}

}  // namespace

void Speak(const Speech& speech, Stereo& out) {
    const Spoken spoken = ReadAloud(speech);
    // Played faster, the throat grows smaller with the pitch.
    const double step = spoken.rate / samplesPerSecond * speech.pitch / PitchOf(spoken);
    const auto first = static_cast<std::size_t>(speech.start * samplesPerSecond);
    double at = 0;
    // A voice measured at 220 Hz and wanted at 440 Hz doubles the step and lasts half as long. The
    // loop stops while a following sample still exists, since each value is blended from two
    // neighbours: position 10.25 takes three quarters of sample 10 and one quarter of sample 11.
    for (std::size_t i = 0; at + 1 < static_cast<double>(spoken.samples.size()); ++i, at += step) {
        const auto whole = static_cast<std::size_t>(at);
        const auto part = static_cast<float>(at - static_cast<double>(whole));
        const float value = spoken.samples[whole] + part * (spoken.samples[whole + 1] - spoken.samples[whole]);
        out.Add(first + i, value, 0);
    }
}
