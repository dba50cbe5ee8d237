/*
 * Keeps the clocks of everything a tile's picture goes through and blends them into one transform
 * and one alpha. A trigger only sets an age, negative for a delay; Advance moves all ages on, and
 * Stance, Pose, Alpha and the glows compute their values from them without changing anything.
 * Effects can therefore overlap freely, and one that is long past has no influence. The view draws
 * from its own copy of the tile, refreshed in Advance until the tile leaves.
 */
#include "play/board/TileView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/Easing.h"
#include "play/board/BoardLayout.h"

namespace {

constexpr float gleamSeconds = 0.5f;
constexpr float appearSeconds = 0.25f;
constexpr float hintSeconds = 0.9f;  // each time
constexpr float liftSpeed = 18;

// Swings around zero and dies away.
float Ring(float age, float swings, float decay) {
    // Starts at zero, so an effect sets in without a jump.
    return std::sin(age * swings * 2 * std::numbers::pi_v<float>) * std::exp(-age * decay);
}

// In frames of a sixtieth of a second. Half as large again, a little large, then as it stays.
float SizeOfEmerging(float frame) {
    if (frame < 6) return Eased(Ease::easeOutQuad, 0.0f, 1.5f, frame / 6);
    if (frame < 20) return Eased(Ease::easeInOutQuad, 1.5f, 1.12f, (frame - 6) / 14);
    return Eased(Ease::easeOutQuad, 1.12f, 1.0f, std::min((frame - 20) / 10, 1.0f));
}

// Ducks for 4 frames and swells for 3, the 7 frames of secondsToGoOff.
float SizeOfGoingOff(float frame) {
    if (frame < 4) return Eased(Ease::easeOutQuad, 1.0f, 0.85f, frame / 4);
    return Eased(Ease::easeOutQuad, 0.85f, 1.25f, std::min((frame - 4) / 3, 1.0f));
}

}  // namespace

// The tile is read through the pointer until the view leaves, so it has to live at least that
// long.
TileView::TileView(const Tile& ownTile, Vec2 place) : motion(place), tile(&ownTile), shown(ownTile) {}

void TileView::Leave(float seconds) {
    // A second call changes nothing, so the first departure keeps its age and its length.
    if (IsLeaving()) return;
    leaveAge = 0;
    leaveSeconds = seconds;
}

void TileView::GoOff() {
    Leave(secondsToGoOff);
    isGoingOff = true;
}

void TileView::ShowHint(Vec2 newLean, int times, float delay) {
    lean = newLean;
    hintTimes = times;
    hintAge = -delay;
}

float TileView::HintGlow() const {
    // With two times the hint ends after 1.8 seconds; EndHint sets the times to 0, which ends it
    // at once.
    if (hintAge < 0 || hintAge >= hintSeconds * static_cast<float>(hintTimes)) return 0;
    return std::sin(std::fmod(hintAge, hintSeconds) / hintSeconds * std::numbers::pi_v<float>);
}

// Up at once, and down only when it has broken.
float TileView::HeatGlow() const {
    // This also returns before the divisions below when secondsToBreak is still 0.
    if (heatAge < 0 || heatAge >= 2 * secondsToBreak) return 0;
    // Full after 0.06 seconds, held until it breaks, then fading for as long again: with 0.5
    // seconds to break, an age of 0.75 gives 2 - 1.5 = 0.5.
    return std::min(heatAge / 0.06f, 2 - heatAge / secondsToBreak < 1 ? 2 - heatAge / secondsToBreak : 1.0f);
}

// From the shade into full light it takes a quarter of a second.
float TileView::Approach(float light, float wanted, float seconds) {
    return light + std::clamp(wanted - light, -3 * seconds, 3 * seconds);
}

void TileView::Advance(float seconds) {
    // Once the tile leaves, or its place in memory holds another id, the copy stays as it last was
    // and the picture can finish its exit.
    if (!IsLeaving() && tile->id == shown.id) {
        // Has to come before the copy, which would hide the change.
        if (tile->multiplier != shown.multiplier && tile->IsLetter()) multiplierAge = 0;
        shown = *tile;
    }
    if (motion.Advance(seconds)) {
        landAge = 0;
        landForce = 0.2f;
        isEntering = false;
    }
    if (turn.Advance(seconds)) {
        landAge = 0;
        landForce = 0.16f;
    }
    age += seconds;
    landAge += seconds;
    punchAge += seconds;
    refuseAge += seconds;
    heatAge += seconds;
    hintAge += seconds;
    emergeAge += seconds;
    recoilAge += seconds;
    multiplierAge += seconds;
    // Starts again from 0 whenever the blinking stops, so the next warning grows in afresh.
    crackedAge = shown.isBlinking ? crackedAge + seconds : 0;
    if (IsLeaving()) leaveAge += seconds;
    isCrossing = isCrossing && motion.IsMoving();
    const float wantedLift = (shown.isLetterSelected || isChosen) && !IsLeaving() ? 1.0f : 0.0f;
    // Covers a part of the remaining way in each frame. The cap keeps a frame longer than 1/18
    // second from overshooting.
    lift += (wantedLift - lift) * std::min(1.0f, liftSpeed * seconds);
    // Doubled time makes this twice as fast as the light: 6 per second, so a sixth of a second
    // from 0 to 1.
    pick = Approach(pick, isPicked ? 1 : 0, 2 * seconds);
    light = Approach(light, isShaded ? fadedLight : 1, seconds);
    if (frostAge) *frostAge += seconds;
}

bool TileView::IsAbove() const {
    return isChosen || isPicked || isCrossing || motion.IsThrown() || IsLeaving() || shown.isLetterSelected ||
           turn.IsInAir() || emergeAge < 0.5f || HintGlow() > 0;
}

// Four times to and fro as it appears, then once every few seconds.
float TileView::Gleam() const {
    if (!shown.isGolden && !shown.isCrewEvent) return -1;
    const float since = turn.SecondsSince() / gleamSeconds;
    // Counted in sweeps of half a second, every other one backwards: 1.25 gives 1 - 0.25 = 0.75.
    if (since < 4) return std::fmod(since, 2.0f) < 1 ? std::fmod(since, 1.0f) : 1 - std::fmod(since, 1.0f);
    // Between 4 and 10 sweeps, or 2 to 5 seconds, depending on the id, so that letters don't all
    // shine in step. The remainder is above 1 for most of that time, which means no light.
    const float pause = 4 + 6 * std::fmod(static_cast<float>(shown.id) * 0.618f, 1.0f);
    return std::fmod(since, pause);
}

// The turn is applied inside the stance, so it narrows the tile along its own width even when the
// tile is tilted.
Affine TileView::Pose() const { return Stance() * Affine::Make({}, 0, {turn.FaceWidth(), 1}); }

Affine TileView::Stance() const {
    Vec2 scale = turn.Scale();
    Vec2 offset{0, turn.Height()};
    float tilt = motion.Angle();
    if (age < appearSeconds) scale = scale * Eased(Ease::easeOutBack, 0.0f, 1.0f, std::max(0.0f, age) / appearSeconds);
    if (landAge < 0.5f) {  // pressed flat on its foot, then a little taller
        const float squash = landForce * Ring(landAge, 3.2f, 9);
        scale = scale * Vec2{1 + squash, 1 - squash};
        // A flattened tile is lowered, and a stretched one raised, to keep its foot about where it
        // is.
        offset.y -= squash * BoardLayout::cellSize * 0.42f;
    }
    if (emergeAge < 0.5f) scale = scale * SizeOfEmerging(emergeAge * 60);
    if (recoilAge < 0.2f)
        offset += recoil * std::sin(std::clamp((recoilAge - 0.03f) / 0.17f, 0.0f, 1.0f) * std::numbers::pi_v<float>);
    // The absolute value lets a punch only enlarge the tile, never shrink it.
    if (punchAge > 0 && punchAge < 0.6f) scale = scale * (1 + 0.22f * std::abs(Ring(punchAge, 1.7f, 5)));
    if (refuseAge < 0.4f) tilt += 13 * Ring(refuseAge, 7, 9);
    if (const float glow = HintGlow(); glow > 0) {
        scale = scale * (1 + 0.1f * glow);
        // The square lets the lean lag behind the glow, with both at their most in the middle.
        offset += lean * (glow * glow);
    }
    if (heatAge > 0 && heatAge < secondsToBreak) offset += Vec2{3 * std::sin(heatAge * 90), 3 * std::cos(heatAge * 70)};
    if (shown.IsSpecial()) {  // full of force, never quite at rest
        // The id shifts the beat, so special tiles side by side don't pulse together.
        const float beat = age * 3.4f + static_cast<float>(shown.id);
        scale = scale * (1 + 0.035f * std::sin(beat));
        if (shown.tileMode == TileMode::SuperBomb) tilt += 9 * std::sin(beat * 0.5f);
    }
    if (crackedAge > 0) tilt += 1.6f * std::sin(age * 21) * std::min(1.0f, crackedAge);
    tilt -= 8 * breeze;
    scale = scale * (1 + 0.07f * lift) * (1 + (pickedSize - 1) * pick);
    offset.y += 7 * lift + 5 * breeze;
    if (isGoingOff) {
        scale = scale * SizeOfGoingOff(leaveAge * 60);
    } else if (IsLeaving() && leaveSeconds > 0) {
        const float share = std::min(1.0f, leaveAge / leaveSeconds);
        // Swells to 1.24 in the first 30 percent, then shrinks to nothing; both formulas give 1.24
        // at 0.3.
        scale = scale * (share < 0.3f ? 1 + share * 0.8f : 1.24f * (1 - (share - 0.3f) / 0.7f));
    }
    return Affine::Make(motion.Place() + offset, tilt, scale);
}

float TileView::Alpha() const {
    if (age < 0) return 0;
    if (!isEntering) return 1;
    // Fades in over the third of a cell just below the entrance height.
    return std::clamp((entranceHeight - motion.Place().y) / (BoardLayout::cellSize / 3), 0.0f, 1.0f);
}
