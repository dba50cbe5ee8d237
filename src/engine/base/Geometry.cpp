/*
 * Builds, chains and inverts affine transforms, all in the column layout that the header's point
 * product uses.
 */
#include "engine/base/Geometry.h"

#include <numbers>

Affine Affine::Make(Vec2 position, float degrees, Vec2 scale) {
    // Without rotation the zeros are exact, and sine and cosine are saved.
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const float cosine = std::cos(angle);
    const float sine = std::sin(angle);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
}

// The inner transform applies first, so a parent stands left of its child.
Affine Affine::operator*(const Affine& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.x0 + c * inner.y0 + x0, b * inner.x0 + d * inner.y0 + y0};
}

Affine Affine::Inverse() const {
    const float determinant = a * d - b * c;
    // A scale of 0 on either axis leads here, where a division would give infinities.
    if (determinant == 0) return {0, 0, 0, 0, 0, 0};
    const float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * y0 - d * x0) * f, (b * x0 - a * y0) * f};
}
