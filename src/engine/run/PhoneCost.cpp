/*
 * Adds up what the pictures of one screen cost and prints it as a table row against fixed limits
 * for a phone. Frames are timed from construction to destruction, while AddPicture is called for
 * each drawn picture and reads the renderer's counts for it. Heading, Row and AnswerRow only
 * format, and an exclamation mark follows each value over its limit.
 */
#include "engine/run/PhoneCost.h"

#include <algorithm>
#include <cstdio>

#include "engine/draw/Graphics.h"
#include "engine/draw/Texture.h"
#include "engine/platform/Window.h"
#include "engine/run/Renderer.h"
#include "engine/run/Screen.h"

namespace {

// A phone of four years ago fills its screen about three times a frame without warming up.
constexpr float mostPaintUsually = 3;
constexpr float mostPaintEver = 6;
constexpr std::size_t mostCallsEver = 100;
constexpr std::size_t mostQuadsEver = 4000;
// Handed to TimeFrames as the limit. Heading spells it out as "8 ms", so the two change together.
constexpr double longestFrame = 0.008;
constexpr double longestAnswer = 0.6;  // seconds

// Higher than 1.5 times the width is a phone: 1080x1920 is, as 1920 is over 1620, while 1536x2048
// is a tablet.
bool IsTablet() { return Window::Size().y < Window::Size().x * 1.5f; }
double MostMegabytes() { return IsTablet() ? 80 : 64; }

// A value exactly at its limit isn't marked. The blank keeps the columns in line.
char Mark(bool isOver) { return isOver ? '!' : ' '; }

}  // namespace

PhoneCost::PhoneCost(std::string shownScreen) : screen(std::move(shownScreen)) { TimeFrames(longestFrame); }
PhoneCost::~PhoneCost() { TimeFrames(0); }

void PhoneCost::AddPicture() {
    const float now = Renderer::CountPaint();
    ++pictures;
    paint += now;
    // Each maximum stands alone: the most calls and the most quads may come from different
    // pictures.
    mostPaint = std::max(mostPaint, now);
    mostCalls = std::max(mostCalls, Renderer::LastFrame().calls);
    mostQuads = std::max(mostQuads, Renderer::LastFrame().quads);
    mostBytes = std::max(mostBytes, Texture::HeldBytes() + Graphics::HeldBytes());
}

std::string PhoneCost::Heading() {
    char line[200];
    // Two blanks follow the limits where Row prints a mark and a blank, so a change of width
    // belongs in both. snprintf cuts whatever exceeds the 200 characters.
    std::snprintf(line, sizeof line, "%-12s %9s %9s %7s %8s %9s  %s\n%-12s %8.1f  %8.1f  %6zu  %7zu  %6.0f MB  0",
                  "On a phone", "painted", "at most", "calls", "quads", "memory", "frames over 8 ms", "limit",
                  mostPaintUsually, mostPaintEver, mostCallsEver, mostQuadsEver, MostMegabytes());
    return line;
}

std::string PhoneCost::AnswerRow(const std::string& way, double seconds) {
    char line[200];
    // The mark goes by the exact time, not the printed one: 0.604 s shows as "0.60 s!".
    std::snprintf(line, sizeof line, "%-12s answers after %.2f s%c of %.1f", way.c_str(), seconds,
                  Mark(seconds > longestAnswer), longestAnswer);
    return line;
}

std::string PhoneCost::Row() const {
    // The average of all pictures: 2, 4 and 3 give 3.0, which is not over the limit. Before the
    // first picture it is 0 instead of a division by zero.
    const float usually = paint / static_cast<float>(std::max(pictures, 1));
    const double megabytes = static_cast<double>(mostBytes) / (1 << 20);
    const FrameTimes times = TimesOfFrames();
    char line[200];
    // A single slow frame is enough for a mark. The longest comes in seconds and is printed in
    // milliseconds.
    std::snprintf(line, sizeof line, "%-12s %8.1f%c %8.1f%c %6zu%c %7zu%c %6.0f MB%c %d%c of %d, longest %.0f ms",
                  screen.c_str(), usually, Mark(usually > mostPaintUsually), mostPaint, Mark(mostPaint > mostPaintEver),
                  mostCalls, Mark(mostCalls > mostCallsEver), mostQuads, Mark(mostQuads > mostQuadsEver), megabytes,
                  Mark(megabytes > MostMegabytes()), times.slow, Mark(times.slow > 0), times.all, times.longest * 1000);
    return line;
}
