/*
 * Moves one tile's picture over time along a chain of straight legs. Starting a move goes through
 * Begin, which makes the current place the first node, and AddNode then appends the rest and sums
 * the length; only a fall that is already under way is lengthened in place. Advance turns the
 * elapsed time into a distance, and Along turns that into a point. A thrown tile has no way: it is
 * carried by velocity and gravity and doesn't come to rest by itself.
 */
#include "play/board/TileMotion.h"

#include <numbers>

#include "engine/base/Random.h"

namespace {

constexpr float gravity = 2900;

}  // namespace

void TileMotion::Begin(Kind newKind, float newDelay, float seconds) {
    kind = newKind;
    delay = newDelay;
    // Advance divides by the duration, and FallOnTo asks for 0 seconds when the height isn't below
    // the tile.
    duration = std::max(seconds, 0.001f);
    age = 0;
    covered = 0;
    length = 0;
    nodes[0] = place;
    nodeCount = 1;
}

void TileMotion::AddNode(Vec2 node) {
    // Nodes beyond the capacity are dropped, so the way then ends at the last one that fitted.
    if (nodeCount == static_cast<int>(nodes.size())) return;
    const auto at = static_cast<std::size_t>(nodeCount++);
    length += (node - nodes[at - 1]).Length();
    nodes[at] = node;
}

void TileMotion::Fall(std::span<const Vec2> way, float newDelay, float seconds) {
    Begin(Kind::Fall, newDelay, seconds);
    for (const Vec2 node : way) AddNode(node);
}

void TileMotion::FallOnTo(float height) {
    const float before = length;
    // A fall without length starts anew, as the ratio below divides by the old length.
    const bool isOnItsWay = kind == Kind::Fall && before > 0;
    // The time of a free fall from rest: 1450 down takes sqrt(2 * 1450 / 2900) = 1 second.
    if (!isOnItsWay) Begin(Kind::Fall, 0, std::sqrt(2 * std::max(place.y - height, 0.0f) / gravity));
    AddNode({nodes[static_cast<std::size_t>(nodeCount - 1)].x, height});
    // Distance grows as length * (age / duration)², so this keeps length / duration² and with it
    // the current place: four times the length takes twice the time, without a jump.
    if (isOnItsWay) duration *= std::sqrt(length / before);  // no faster than it was
}

void TileMotion::Glide(Vec2 target, float seconds, Ease newEase) {
    Begin(Kind::Glide, 0, seconds);
    ease = newEase;
    AddNode(target);
}

void TileMotion::GlideAndReturn(Vec2 target, float seconds) {
    Begin(Kind::Return, 0, seconds);
    AddNode(target);
}

void TileMotion::ThrowOff() {
    Begin(Kind::Thrown, 0, 0);
    velocity = {Random::Between(-730, 730), Random::Between(870, 1450)};
    spin = Random::Between(-220, 220);
}

// Beyond the end of the way it goes straight on.
Vec2 TileMotion::Along(float distance) const {
    for (int i = 1; i < nodeCount; ++i) {
        const Vec2 from = nodes[static_cast<std::size_t>(i - 1)];
        const Vec2 to = nodes[static_cast<std::size_t>(i)];
        const float step = (to - from).Length();
        const bool isLast = i == nodeCount - 1 && step > 0;
        // With legs of 100 and 50, a distance of 120 ends 20/50 along the second. A last leg
        // without length is left to the return below, which avoids dividing by zero.
        if (distance < step || isLast) return from + (to - from) * (distance / step);
        distance -= step;
    }
    return nodes[static_cast<std::size_t>(nodeCount - 1)];
}

bool TileMotion::Advance(float seconds) {
    if (kind == Kind::Rest) return false;
    if (kind == Kind::Thrown) {
        velocity.y -= gravity * seconds;
        place += velocity * seconds;
        angle += spin * seconds;
        return false;
    }
    if (delay > 0) {
        delay -= seconds;
        if (delay > 0) return false;
        // What the frame has left after the delay already counts as movement: 0.010 of delay in a
        // frame of 0.016 leaves 0.006.
        seconds = -delay;
        delay = 0;
    }
    age += seconds;
    const float share = std::min(age / duration, 1.0f);
    switch (kind) {
        case Kind::Fall:
            covered = length * share * share;
            break;
        case Kind::Glide:
            covered = length * Eased(ease, 0.0f, 1.0f, share);
            break;
        case Kind::Return:
            // Half a sine wave: at the target after half the time, and back at the first node at
            // the end.
            covered = length * std::sin(share * std::numbers::pi_v<float>);
            break;
        case Kind::Rest:
        case Kind::Thrown:
            return false;
    }
    place = Along(covered);
    if (share < 1) return false;
    const bool hasFallen = kind == Kind::Fall;
    // At rest the next call returns early, so an arrival is reported once.
    kind = Kind::Rest;
    return hasFallen;
}
