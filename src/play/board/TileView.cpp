#include "play/board/TileView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/Easing.h"
#include "play/board/BoardLayout.h"

namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float flipSeconds = 0.4f;
constexpr float gleamSeconds = 0.5f;
constexpr float appearSeconds = 0.25f;
constexpr float hintSeconds = 0.9f;  // each time
constexpr float liftSpeed = 18;
constexpr float fadedLight = 0.25f;

// Swings around zero and dies away.
float Ring(float age, float swings, float decay) { return std::sin(age * swings * 2 * pi) * std::exp(-age * decay); }

}  // namespace

TileView::TileView(const Tile& ownTile, Vec2 place) : motion(place), tile(&ownTile), shown(ownTile) {}

void TileView::Leave(float seconds) {
    if (IsLeaving()) return;
    leaveAge = 0;
    leaveSeconds = seconds;
}

void TileView::ShowHint(Vec2 newLean, int times, float delay) {
    lean = newLean;
    hintTimes = times;
    hintAge = -delay;
}

float TileView::HintGlow() const {
    if (hintAge < 0 || hintAge >= hintSeconds * static_cast<float>(hintTimes)) return 0;
    return std::sin(std::fmod(hintAge, hintSeconds) / hintSeconds * pi);
}

// Up at once, and down only when it has broken.
float TileView::HeatGlow() const {
    if (heatAge < 0 || heatAge >= 2 * secondsToBreak) return 0;
    return std::min(heatAge / 0.06f, 2 - heatAge / secondsToBreak < 1 ? 2 - heatAge / secondsToBreak : 1.0f);
}

void TileView::Advance(float seconds) {
    if (!IsLeaving() && tile->id == shown.id) {
        if (tile->multiplier != shown.multiplier && tile->IsLetter()) multiplierAge = 0;
        shown = *tile;
    }
    if (motion.Advance(seconds)) {
        landAge = 0;
        isEntering = false;
    }
    angle += spin * seconds;
    age += seconds;
    landAge += seconds;
    punchAge += seconds;
    refuseAge += seconds;
    heatAge += seconds;
    hintAge += seconds;
    flipAge += seconds;
    multiplierAge += seconds;
    crackedAge = shown.isBlinking ? crackedAge + seconds : 0;
    if (IsLeaving()) leaveAge += seconds;
    isCrossing = isCrossing && motion.IsMoving();
    const float wantedLift = (shown.isLetterSelected || isChosen) && !IsLeaving() ? 1.0f : 0.0f;
    lift += (wantedLift - lift) * std::min(1.0f, liftSpeed * seconds);
    const float wantedLight = isShaded ? fadedLight : 1;
    light += std::clamp(wantedLight - light, -3 * seconds, 3 * seconds);
}

bool TileView::IsAbove() const {
    return isChosen || isCrossing || isThrown || IsLeaving() || shown.isLetterSelected || HintGlow() > 0;
}

bool TileView::ShowsLetter() const { return shown.IsLetter() && flipAge >= flipSeconds / 2; }

float TileView::Turn() const {
    if (flipAge >= flipSeconds) return 1;
    return std::max(0.06f, std::abs(std::cos(flipAge / flipSeconds * pi)));
}

// Four times to and fro as it appears, then once every few seconds.
float TileView::Gleam() const {
    if (!shown.isGolden && !shown.isCrewEvent) return -1;
    const float since = (flipAge - flipSeconds) / gleamSeconds;
    if (since < 4) return std::fmod(since, 2.0f) < 1 ? std::fmod(since, 1.0f) : 1 - std::fmod(since, 1.0f);
    const float pause = 4 + 6 * std::fmod(static_cast<float>(shown.id) * 0.618f, 1.0f);
    return std::fmod(since, pause);
}

Affine TileView::Pose() const {
    Vec2 scale{1, 1};
    Vec2 offset;
    float tilt = angle;
    if (age < appearSeconds) scale = scale * Eased(Ease::easeOutBack, 0.0f, 1.0f, std::max(0.0f, age) / appearSeconds);
    if (landAge < 0.5f) {  // pressed flat on its foot, then a little taller
        const float squash = 0.2f * Ring(landAge, 3.2f, 9);
        scale = scale * Vec2{1 + squash, 1 - squash};
        offset.y -= squash * BoardLayout::cellSize * 0.42f;
    }
    if (punchAge > 0 && punchAge < 0.6f) scale = scale * (1 + 0.22f * std::abs(Ring(punchAge, 1.7f, 5)));
    if (refuseAge < 0.4f) tilt += 13 * Ring(refuseAge, 7, 9);
    if (const float glow = HintGlow(); glow > 0) {
        scale = scale * (1 + 0.1f * glow);
        offset += lean * (glow * glow);
    }
    if (heatAge > 0 && heatAge < secondsToBreak) offset += Vec2{3 * std::sin(heatAge * 90), 3 * std::cos(heatAge * 70)};
    if (shown.IsSpecial()) {  // full of force, never quite at rest
        const float beat = age * 3.4f + static_cast<float>(shown.id);
        scale = scale * (1 + 0.035f * std::sin(beat));
        if (shown.tileMode == TileMode::SuperBomb) tilt += 9 * std::sin(beat * 0.5f);
    }
    if (crackedAge > 0) tilt += 1.6f * std::sin(age * 21) * std::min(1.0f, crackedAge);
    tilt -= 8 * breeze;
    scale.x *= Turn();
    scale = scale * (1 + 0.07f * lift);
    offset.y += 7 * lift + 5 * breeze;
    if (IsLeaving() && leaveSeconds > 0) {
        const float share = std::min(1.0f, leaveAge / leaveSeconds);
        scale = scale * (share < 0.3f ? 1 + share * 0.8f : 1.24f * (1 - (share - 0.3f) / 0.7f));
    }
    return Affine::Make(motion.Place() + offset, tilt, scale);
}

float TileView::Alpha() const {
    if (age < 0) return 0;
    if (!isEntering) return 1;
    return std::clamp((entranceHeight - motion.Place().y) / (BoardLayout::cellSize / 3), 0.0f, 1.0f);
}

void TileView::Throw(Vec2 velocity, float turnSpeed) {
    motion.Throw(velocity);
    spin = turnSpeed;
    isThrown = true;
}
