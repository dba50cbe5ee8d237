/*
 * Turns the age of a hop into scale, width, height and light, measured in frames. Frame counts
 * from the end of the delay and is negative before it, where ShareOf holds the shares at 0.
 */
#include "play/board/LetterTurn.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/Easing.h"

namespace {

// In frames of a sixtieth of a second.
constexpr float swollen = 4, ducked = 6, onEdge = 12, landed = 22, turned = 24;

float ShareOf(float frame, float from, float to) { return std::clamp((frame - from) / (to - from), 0.0f, 1.0f); }

}  // namespace

bool LetterTurn::Advance(float seconds) {
    const bool wasUp = Frame() < landed;
    age += seconds;
    // True for the one step that crosses frame 22, however long that step is.
    return wasUp && Frame() >= landed;
}

float LetterTurn::SecondsSince() const { return (Frame() - turned) / 60; }

Vec2 LetterTurn::Scale() const {
    constexpr Vec2 itself{1, 1}, great{1.12f, 1.12f}, flat{1.16f, 0.96f};
    // Age instead of Frame: the swelling ignores the delay, and the tile then stays great until
    // its own frame 4.
    if (Frame() < swollen) return Eased(Ease::easeOutQuad, itself, great, ShareOf(age * 60, 0, swollen));
    if (Frame() < ducked) return Lerp(great, flat, ShareOf(Frame(), swollen, ducked));
    return Lerp(flat, itself, ShareOf(Frame(), ducked, ducked + 3));
}

float LetterTurn::Angle() const {
    // The quarter turn is reached at frame 12, just when ShowsLetter changes, so the face is
    // swapped while its width is zero.
    const float share = Frame() < onEdge ? Eased(Ease::easeInCubic, 0.0f, 1.0f, ShareOf(Frame(), 0, onEdge))
                                         : Eased(Ease::easeOutCubic, 1.0f, 0.0f, ShareOf(Frame(), onEdge, turned));
    return share * std::numbers::pi_v<float> / 2;
}

float LetterTurn::FaceWidth() const { return IsUnderWay() ? std::cos(Angle()) : 1; }

float LetterTurn::SideWidth() const {
    constexpr float thickness = 22;
    return IsUnderWay() && ShowsLetter() ? thickness * std::sin(Angle()) : 0;
}

float LetterTurn::Height() const {
    constexpr float highest = 30;
    const float share = ShareOf(Frame(), ducked, landed);
    // A parabola: frame 14 is halfway and gives 30, frame 10 gives 22.5.
    return highest * 4 * share * (1 - share);
}

float LetterTurn::Light() const {
    return Frame() < ducked ? ShareOf(age * 60, 0, swollen) : 1 - ShareOf(Frame(), ducked, 18);
}

float LetterTurn::Spray() const { return Eased(Ease::easeOutCubic, 0.0f, 1.0f, ShareOf(Frame(), swollen, turned)); }
