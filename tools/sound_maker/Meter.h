// How loud a recording is, however long, by ITU-R BS.1770.
#pragma once

#include <array>
#include <string>
#include <vector>

// What the ear makes of one side: deep tones count less, high ones more.
class Ear {
  public:
    double Next(double sample) { return lowCut.Next(headShelf.Next(sample)); }

  private:
    struct Biquad {
        double b0, b1, b2, a1, a2;
        double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

        double Next(double x) {
            const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            x2 = x1, x1 = x, y2 = y1, y1 = y;
            return y;
        }
    };
    static Biquad HeadShelf();
    static Biquad LowCut();

    Biquad headShelf = HeadShelf();
    Biquad lowCut = LowCut();
};

float ToLoudness(double power);  // mean power of both sides, in LUFS

class Meter {
  public:
    void Add(float left, float right);

    float Loudness() const;  // LUFS of the whole, pauses left out
    float TruePeak() const;  // dB, between the samples too

  private:
    struct Side {
        Ear ear;
        std::array<float, 12> last{};
        double power = 0;
    };
    void Add(Side& side, float sample);

    std::array<Side, 2> sides;
    std::vector<double> steps;  // power of each tenth of a second
    int samplesInStep = 0;
    float peak = 0;
};

// Throws RecipeError where the file can't be read.
Meter MeasureFile(const std::string& path);
