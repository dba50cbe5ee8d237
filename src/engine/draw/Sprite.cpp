/*
 * Turns one picture into rectangles, quads or triangles, depending on the mode. Draw fetches the
 * picture, tells the batcher what it covers and hands over to the method for the mode. Plain,
 * filled, radial and ray sprites work in shares from 0 to 1 of the part that the atlas stores, and
 * map the same share into the drawn area and into the uv. Sliced and tiled ones lay out their own
 * rectangles. Heights count from the bottom, also for the colour gradient.
 */
#include "engine/draw/Sprite.h"

#include <cmath>
#include <numbers>

#include "engine/draw/Bounds.h"
#include "engine/draw/Texture.h"

namespace {

Vec2 Within(const Rect& area, Vec2 share) { return area.min + (area.max - area.min) * share; }
Rect Within(const Rect& area, const Rect& share) { return {Within(area, share.min), Within(area, share.max)}; }

constexpr Rect whole{{0, 0}, {1, 1}};

// The part to keep, as shares: a fill of 0.3 from the right gives x from 0.7 to 1. Expects a fill
// between 0 and 1.
Rect FilledPart(float fill, Side from) {
    switch (from) {
        case Side::Left:
            return {{0, 0}, {fill, 1}};
        case Side::Right:
            return {{1 - fill, 0}, {1, 1}};
        case Side::Bottom:
            return {{0, 0}, {1, fill}};
        case Side::Top:
            return {{0, 1 - fill}, {1, 1}};
    }
    return whole;
}

// Where a hand that turns clockwise from the top meets the edge of the unit square.
Vec2 OnEdge(float turn) {
    const float angle = turn * 2 * std::numbers::pi_v<float>;
    const Vec2 direction{std::sin(angle), std::cos(angle)};
    // Dividing by the longer component stretches the circle to the square: an eighth of a turn
    // points to (0.71, 0.71) and lands on the corner (1, 1).
    return Vec2{0.5f, 0.5f} + direction * (0.5f / std::max(std::abs(direction.x), std::abs(direction.y)));
}

// Of tiles side by side, each of which goes on in the next.
Rect SolidRow(const Picture& picture, const Rect& area) {
    constexpr float seam = 4;
    const auto& [low, high] = picture.solid;
    // The solid part may end up to 4 short of either side. A wider gap would come back at each
    // seam, so such a row counts as not solid at all.
    if (low.x > seam || high.x < picture.size.x - seam) return {};
    return {{area.min.x, area.min.y + low.y}, {area.max.x, area.min.y + high.y}};
}

}  // namespace

Vec2 Sprite::Size() const {
    // One side above zero is enough to count as set; the other is then taken as it is, even if
    // zero.
    if (size.x > 0 || size.y > 0) return size;
    const Picture* picture = image.Get();
    return picture ? picture->size : Vec2{};
}

Rect Sprite::AreaOf(Vec2 drawnSize) const { return AreaAround(drawnSize, pivot); }

void Sprite::Draw(Batcher& batcher) {
    const Picture* picture = image.Get();
    if (!picture) return;
    if (picture->isOpaque) batcher.SetOpaque();
    // With a lower colour that isn't fully opaque the sprite fades downwards, and what lies behind
    // it must still be drawn.
    if (lowerColor.a >= 1) batcher.Cover(SolidArea(*picture));
    switch (mode) {
        case SpriteMode::Plain:
            return DrawPart(batcher, *picture, whole);
        case SpriteMode::Sliced:
        case SpriteMode::Frame:
            return DrawSliced(batcher, *picture);
        case SpriteMode::Tiled:
            return DrawTiled(batcher, *picture);
        case SpriteMode::Filled:
            // Above 1 the part would reach past the picture, so it is capped; at 0 or less nothing
            // is drawn.
            if (fill > 0) DrawPart(batcher, *picture, FilledPart(std::min(fill, 1.0f), fillFrom));
            return;
        case SpriteMode::Radial:
            return DrawRadial(batcher, *picture);
        case SpriteMode::Rays:
            return DrawRays(batcher, *picture);
    }
}

void Sprite::ShowWithin(Image newImage, float side) {
    image = newImage;
    const Picture* picture = image.Get();
    // The longer side becomes `side` and the other keeps the proportion: 200 x 100 within 50 gives
    // 50 x 25. Without a picture a square holds the place.
    size = picture ? picture->size * (side / std::max(picture->size.x, picture->size.y)) : Vec2{side, side};
}

void Sprite::SetGradient(Color above, Color below) {
    // The lower colour is stored as a factor of the upper one: from 0.8 down to 0.4 is 0.5. The
    // floor of 0.01 avoids dividing by zero.
    const auto share = [](float low, float high) { return low / std::max(high, 0.01f); };
    color = above;
    lowerColor = {share(below.r, above.r), share(below.g, above.g), share(below.b, above.b), share(below.a, above.a)};
}

// Where the part of the picture goes that the atlas stores.
Rect Sprite::StoredArea(const Picture& picture) const {
    const Vec2 drawnSize = Size();
    // Of a picture 100 wide whose stored part runs from 10 to 90, a sprite 200 wide puts that part
    // at 20 to 180.
    const Vec2 stretch{drawnSize.x / picture.size.x, drawnSize.y / picture.size.y};
    const Vec2 corner = AreaOf(drawnSize).min;
    return {corner + picture.drawn.min * stretch, corner + picture.drawn.max * stretch};
}

// Where nothing shows through.
Rect Sprite::SolidArea(const Picture& picture) const {
    const bool hasOne = picture.solid.min.x < picture.solid.max.x;
    // The other modes leave out parts of the picture, so its solid area may have holes there.
    if (!hasOne || (mode != SpriteMode::Plain && mode != SpriteMode::Sliced && mode != SpriteMode::Tiled)) return {};
    const Vec2 drawnSize = Size();
    const Rect area = AreaOf(drawnSize);
    if (mode == SpriteMode::Plain) {
        const Vec2 stretch{drawnSize.x / picture.size.x, drawnSize.y / picture.size.y};
        return {area.min + picture.solid.min * stretch, area.min + picture.solid.max * stretch};
    }
    if (mode == SpriteMode::Tiled)
        return drawnSize.y == picture.size.y && scroll.y == 0 ? SolidRow(picture, area) : Rect{};
    const Vec2 beyond = drawnSize - picture.size;
    // DrawSliced then scales the borders too, which the mapping below doesn't follow.
    if (beyond.x < 0 || beyond.y < 0) return {};  // it has shrunk
    // Maps a place in the picture to the stretched sprite: before the middle it stays, behind it
    // moves by all of `more`, within it by a share. With a picture 30 wide, borders of 10 and 60
    // more, 5 stays 5, 15 becomes 45 and 25 becomes 85.
    const auto place = [](float at, float stretchFrom, float stretchTo, float more) {
        const float room = std::max(stretchTo - stretchFrom, 0.01f);
        return at + more * std::clamp((at - stretchFrom) / room, 0.0f, 1.0f);
    };
    const Vec2 from = picture.border.min;
    const Vec2 to = picture.size - picture.border.max;
    const auto placed = [&](Vec2 at) {
        return area.min + Vec2{place(at.x, from.x, to.x, beyond.x), place(at.y, from.y, to.y, beyond.y)};
    };
    return {placed(picture.solid.min), placed(picture.solid.max)};
}

// `part` is a share of what the atlas stores of the picture.
void Sprite::DrawPart(Batcher& batcher, const Picture& picture, const Rect& part) const {
    batcher.Rectangle(*picture.texture, Within(StoredArea(picture), part), Within(picture.uv, part),
                      ColorAt(part.min.y), ColorAt(part.max.y));
}

void Sprite::DrawSliced(Batcher& batcher, const Picture& picture) const {
    // Empty edges that the atlas leaves out belong to the border, and keep their width like it.
    const Rect margin{picture.drawn.min, picture.size - picture.drawn.max};
    // Measured from the stored part: a border of 20 with an empty edge of 5 leaves 15. The area
    // below loses the same edges, so nothing is drawn there.
    const Rect border{picture.border.min - margin.min, picture.border.max - margin.max};
    Rect area = AreaOf(Size());
    area = {area.min + margin.min, area.max - margin.max};
    const Vec2 drawnSize = area.Size();
    const Vec2 stored = picture.drawn.Size();
    // Below the picture's own size all of it shrinks: a middle squeezed alone would blur into a line.
    const float room = std::min({1.0f, drawnSize.x / stored.x, drawnSize.y / stored.y});
    const Vec2 low = border.min * room;
    const Vec2 high = border.max * room;
    const float xs[] = {area.min.x, area.min.x + low.x, area.max.x - high.x, area.max.x};
    const float ys[] = {area.min.y, area.min.y + low.y, area.max.y - high.y, area.max.y};
    // The cuts in the picture come from the unscaled border, since shrinking changes where a piece
    // is drawn and not which piece it is.
    const float us[] = {0, border.min.x / stored.x, 1 - border.max.x / stored.x, 1};
    const float vs[] = {0, border.min.y / stored.y, 1 - border.max.y / stored.y, 1};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            if (mode == SpriteMode::Frame && row == 1 && column == 1) continue;
            const Rect part{{xs[column], ys[row]}, {xs[column + 1], ys[row + 1]}};
            // Where the borders use up the whole width or height, the middle has no extent.
            if (part.min.x >= part.max.x || part.min.y >= part.max.y) continue;
            const Rect uv = Within(picture.uv, Rect{{us[column], vs[row]}, {us[column + 1], vs[row + 1]}});
            // The share is taken of the whole height, so that the gradient runs on through the
            // three rows.
            batcher.Rectangle(*picture.texture, part, uv, ColorAt((part.min.y - area.min.y) / drawnSize.y),
                              ColorAt((part.max.y - area.min.y) / drawnSize.y));
        }
    }
}

void Sprite::DrawTiled(Batcher& batcher, const Picture& picture) const {
    const Rect area = AreaOf(Size());
    const Vec2 tile = picture.size;
    // A plain colour looks the same however often it repeats, so one rectangle does.
    if (image.IsPlain()) return DrawPart(batcher, picture, whole);
    const auto firstBefore = [](float moved, float length) {
        // Gives a start from -length up to below 0, so that the first tile reaches the edge for
        // any scroll. With a length of 100, 30 gives -70 and -30 gives -30; adding the length
        // inside is what makes negative scrolls work.
        return std::fmod(std::fmod(moved, length) + length, length) - length;
    };
    const Vec2 first = area.min + Vec2{firstBefore(scroll.x, tile.x), firstBefore(scroll.y, tile.y)};
    for (float y = first.y; y < area.max.y; y += tile.y) {
        for (float x = first.x; x < area.max.x; x += tile.x) {
            const Rect shown{{std::max(x, area.min.x), std::max(y, area.min.y)},
                             {std::min(x + tile.x, area.max.x), std::min(y + tile.y, area.max.y)}};
            // Without scroll the first tile ends right at the edge and has nothing to show.
            if (shown.min.x >= shown.max.x || shown.min.y >= shown.max.y) continue;
            // A tile cut off by the edge takes the same cut of the picture, instead of being
            // squeezed: one that starts at -70 shows the shares from 0.7 to 1.
            const Rect part{{(shown.min.x - x) / tile.x, (shown.min.y - y) / tile.y},
                            {(shown.max.x - x) / tile.x, (shown.max.y - y) / tile.y}};
            batcher.Rectangle(*picture.texture, shown, Within(picture.uv, part),
                              ColorAt((shown.min.y - area.min.y) / area.Size().y),
                              ColorAt((shown.max.y - area.min.y) / area.Size().y));
        }
    }
}

void Sprite::DrawRadial(Batcher& batcher, const Picture& picture) const {
    if (fill >= 1) return DrawPart(batcher, picture, whole);
    const Rect area = StoredArea(picture);
    const auto cornerAt = [&](Vec2 share) {
        return Corner{Within(area, share), Within(picture.uv, share), ColorAt(share.y)};
    };
    // One triangle up to each corner of the square and one for the rest.
    constexpr float stops[] = {0.125f, 0.375f, 0.625f, 0.875f, 1};
    float from = 0;
    for (const float stop : stops) {
        // Also ends at once for a fill of 0 or less.
        if (from >= fill) return;
        const float to = std::min(stop, fill);
        batcher.Triangle(*picture.texture, cornerAt({0.5f, 0.5f}), cornerAt(OnEdge(from)), cornerAt(OnEdge(to)));
        from = to;
    }
}

// Less than a whole `fill` leaves out the middle, where something hides it.
void Sprite::DrawRays(Batcher& batcher, const Picture& picture) const {
    constexpr int rays = 12;
    // A ray is 0.045 of a turn wide and the next begins after 0.083, so gaps stay between them.
    constexpr float halfWidth = 0.27f / rays;  // of a turn, with the soft edges
    const Rect area = StoredArea(picture);
    const auto cornerAt = [&](float turn, float fromMiddle = 1) {
        const float angle = turn * 2 * std::numbers::pi_v<float>;
        // The tips lie on a circle within the square, not on its edge as in DrawRadial.
        const Vec2 share = Vec2{0.5f, 0.5f} + Vec2{std::sin(angle), std::cos(angle)} * (0.5f * fromMiddle);
        return Corner{Within(area, share), Within(picture.uv, share), ColorAt(share.y)};
    };
    for (int i = 0; i < rays; ++i) {
        const float turn = static_cast<float>(i) / rays;
        if (fill < 1) {
            // The inner end lies at 1 - fill of the radius: a fill of 0.4 draws the outer four
            // tenths.
            batcher.Quad(*picture.texture, cornerAt(turn - halfWidth, 1 - fill), cornerAt(turn - halfWidth),
                         cornerAt(turn + halfWidth), cornerAt(turn + halfWidth, 1 - fill));
            continue;
        }
        // A whole ray starts in the middle, where both inner corners would fall together, so a
        // triangle is enough.
        batcher.Triangle(*picture.texture, {area.Center(), picture.uv.Center(), ColorAt(0.5f)},
                         cornerAt(turn - halfWidth), cornerAt(turn + halfWidth));
    }
}

void Sprite::Describe(Class<Sprite>& c) {
    c.Include<Drawable>();
    c.Field("image", &Sprite::image);
    c.Field("size", &Sprite::size);
    c.Field("pivot", &Sprite::pivot);
    c.Field("mode", &Sprite::mode);
    c.Field("lowerColor", &Sprite::lowerColor);
    c.Field("fill", &Sprite::fill);
    c.Field("fillFrom", &Sprite::fillFrom);
    c.Field("scroll", &Sprite::scroll);
}

REGISTER(Sprite);
