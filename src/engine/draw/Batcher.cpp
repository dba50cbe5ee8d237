/*
 * Gathers quads and draws them in as few calls as their order allows. SetPlace, SetLettering and
 * SetClip set the state that later quads take on; Quad turns corners into vertices, drops what
 * cannot be seen and adds the rest to a call. Cover marks which parts of earlier quads are hidden.
 * Flush sorts the quads by call, leaves the hidden parts out and draws. Quads and veils refer to
 * calls by index, so the three lists are cleared together.
 */
#include "engine/draw/Batcher.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/draw/Bounds.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Texture.h"

namespace {

// Rounds to the nearest step: 0.5 becomes 128.
std::uint8_t ToByte(float share) { return static_cast<std::uint8_t>(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f); }
std::uint16_t ToShort(float share) { return static_cast<std::uint16_t>(std::clamp(share, 0.0f, 1.0f) * 65535 + 0.5f); }

bool Overlap(const Rect& a, const Rect& b) {
    // Edges that merely touch do not overlap, so neighbours may be drawn in either order.
    return a.min.x < b.max.x && a.max.x > b.min.x && a.min.y < b.max.y && a.max.y > b.min.y;
}

bool IsEmpty(const Rect& area) { return area.min.x >= area.max.x || area.min.y >= area.max.y; }
float Extent(const Rect& area) { return area.Size().x * area.Size().y; }

Rect Shared(const Rect& a, const Rect& b) {
    // Where the two do not meet, min ends up beyond max, which IsEmpty recognises.
    return {{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)},
            {std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)}};
}

// The largest rectangle that is known to lie within both together.
Rect Joined(const Rect& a, const Rect& b) {
    // Only with two edges in common is the union a rectangle: equal in x, with y from 0 to 2 and
    // from 1 to 3, they give 0 to 3. Otherwise a box around both could claim what neither covers,
    // so the larger one is kept.
    const bool isOneColumn = a.min.x == b.min.x && a.max.x == b.max.x && a.min.y <= b.max.y && b.min.y <= a.max.y;
    const bool isOneRow = a.min.y == b.min.y && a.max.y == b.max.y && a.min.x <= b.max.x && b.min.x <= a.max.x;
    if (!isOneColumn && !isOneRow) return Extent(a) < Extent(b) ? b : a;
    return {{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y)},
            {std::max(a.max.x, b.max.x), std::max(a.max.y, b.max.y)}};
}

// Below, above, left and right of what is covered.
std::array<Rect, 4> PartsAround(const Rect& area, const Rect& covered) {
    // The first two take the full width and the others only the covered height, so the parts
    // neither overlap nor leave gaps. The covered part has to lie within the area.
    return {{{area.min, {area.max.x, covered.min.y}},
             {{area.min.x, covered.max.y}, area.max},
             {{area.min.x, covered.min.y}, {covered.min.x, covered.max.y}},
             {{covered.max.x, covered.min.y}, {area.max.x, covered.max.y}}}};
}

}  // namespace

void Batcher::Begin(Vec2 newScreenSize, Color newGround) {
    quads.clear();
    calls.clear();
    veils.clear();
    ground = newGround;
    lacksPages = false;
    screenSize = newScreenSize;
    SetClip(nullptr);
}

void Batcher::SetPlace(const Affine& newToScreen, Color newTint, Effect effect) {
    toScreen = newToScreen;
    // Pixels from 0 to the screen size become -1 to 1: 540 of 1080 gives 0.
    toClipSpace = Affine{2 / screenSize.x, 0, 0, 2 / screenSize.y, -1, -1} * toScreen;
    pixelsPerUnit = std::hypot(toScreen.c, toScreen.d);
    tint = newTint;
    effectBytes[0] = ToByte(effect.grey);
    effectBytes[1] = ToByte(effect.silhouette);
    effectBytes[2] = ToByte(effect.additive);
    // Ends the lettering of the former place, and the next line its opacity, so both have to be
    // set again after SetPlace.
    effectBytes[3] = 0;
    isOpaque = false;
}

void Batcher::SetLettering(float edge, float sharpness) {
    // Lettering reuses the bytes of grey and silhouette, and the last byte tells which meaning
    // holds. Sharpness is kept as a share of 64: 16 is stored as 64, and anything beyond 64 is
    // capped.
    effectBytes[0] = ToByte(edge);
    effectBytes[1] = ToByte(sharpness / 64);
    effectBytes[3] = 255;
}

void Batcher::SetClip(const Rect* area) {
    const auto isWithin = [area](Vec2 size) {
        return area->min.x >= 1 || area->min.y >= 1 || area->max.x <= size.x - 1 || area->max.y <= size.y - 1;
    };
    // An area that leaves less than a pixel at every edge counts as no clip, so its quads can join
    // unclipped calls.
    isClipped = area && isWithin(screenSize);
    seen = {{-1, -1}, {1, 1}};
    if (!isClipped) return;
    // Rounded outwards, so that pixels touched in part stay: 10.3 to 20.2 gives 10 with a width of
    // 11. An inverted area ends with a width of 0.
    const int left = static_cast<int>(std::floor(area->min.x));
    const int bottom = static_cast<int>(std::floor(area->min.y));
    clip = {left, bottom, std::max(0, static_cast<int>(std::ceil(area->max.x)) - left),
            std::max(0, static_cast<int>(std::ceil(area->max.y)) - bottom)};
    const auto toSeen = [this](int x, int y) {
        return Vec2{std::clamp(2 * static_cast<float>(x) / screenSize.x - 1, -1.0f, 1.0f),
                    std::clamp(2 * static_cast<float>(y) / screenSize.y - 1, -1.0f, 1.0f)};
    };
    // Taken from the rounded clip, so that IsSeen tests against the same pixels.
    seen = {toSeen(left, bottom), toSeen(left + clip.width, bottom + clip.height)};
}

bool Batcher::IsSeen(std::span<const Vertex> quad) const {
    const auto all = [quad](auto isSo) { return std::ranges::all_of(quad, isSo); };
    // A quad goes only if its corners all lie beyond the same edge or all lack alpha. Corners
    // beyond different edges may still span what is seen.
    return !all([this](const Vertex& v) { return v.x <= seen.min.x; }) &&
           !all([this](const Vertex& v) { return v.x >= seen.max.x; }) &&
           !all([this](const Vertex& v) { return v.y <= seen.min.y; }) &&
           !all([this](const Vertex& v) { return v.y >= seen.max.y; }) &&
           !all([](const Vertex& v) { return v.color[3] == 0; });
}

bool Batcher::SpansWindow(std::span<const Vertex> quad) const {
    if (isClipped || effectBytes[2] != 0 || effectBytes[3] != 0) return false;
    const auto isBeyond = [](const Vertex& v) { return std::abs(v.x) >= 1 && std::abs(v.y) >= 1; };
    const Vertex& a = quad[0];
    const Vertex& c = quad[2];
    // With each corner diagonally off the window, the opposite ones must also lie on opposite
    // sides in x and y.
    return std::ranges::all_of(quad, isBeyond) && a.x * c.x < 0 && a.y * c.y < 0 && quad[1].x * quad[3].x < 0 &&
           quad[1].y * quad[3].y < 0;
}

void Batcher::Put(Vertex& vertex, const Corner& corner) const {
    const Vec2 place = toClipSpace * corner.position;
    const Color color = corner.color * tint;
    // uv is stored as a 16-bit share of the texture and clamped to 0 to 1, so a picture cannot be
    // repeated through it.
    vertex = {place.x,
              place.y,
              ToShort(corner.uv.x),
              ToShort(corner.uv.y),
              {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)},
              {effectBytes[0], effectBytes[1], effectBytes[2], effectBytes[3]}};
}

// Over the whole window, one colour costs nothing: it becomes the ground, or tints all that lies below it. What is
// opaque there spares all that lies below it. False where the quad is still to be drawn.
bool Batcher::CoatsAll(const Texture& texture, std::span<const Vertex> quad) {
    const bool isPlain = &texture == &Texture::White();
    if ((!isPlain && !isOpaque) || !SpansWindow(quad)) return false;
    const bool isSolid = std::ranges::all_of(quad, [](const Vertex& v) { return v.color[3] == 255; });
    // What was put before cannot show through, so it goes even where this quad carries a picture
    // and is still to be drawn.
    if (isSolid) {
        quads.clear();
        calls.clear();
        veils.clear();
    }
    const auto& bytes = quad[0].color;
    const bool isEven = std::ranges::all_of(quad, [&](const Vertex& v) { return std::ranges::equal(v.color, bytes); });
    if (!isPlain || !isEven) return false;
    const auto share = [](std::uint8_t byte) { return static_cast<float>(byte) / 255; };
    const Color color{share(bytes[0]), share(bytes[1]), share(bytes[2]), share(bytes[3])};
    if (isSolid) {
        ground = color;
    } else {
        // The veil lies above the calls made so far. CallFor does not look back past it, so later
        // quads stay above.
        veils.push_back({calls.size(), color});
    }
    return true;
}

// A rectangle that lies straight, with colours and a picture that change evenly over it.
bool Batcher::MayBeCut(const DrawnQuad& quad) {
    const auto& [a, b, c, d] = quad.corners;
    // On a window 1080 wide, this is about a tenth of a pixel.
    const auto isNear = [](float x, float y) { return std::abs(x - y) < 0.0002f; };
    const bool isStraight = isNear(a.x, d.x) && isNear(b.x, c.x) && isNear(a.y, b.y) && isNear(c.y, d.y);
    // Where opposite corners add up to the same, three corners tell every value in between, which
    // CutOut relies on. The slack takes up the rounding to whole steps.
    if (!isStraight || std::abs(a.u + c.u - b.u - d.u) > 4 || std::abs(a.v + c.v - b.v - d.v) > 4) return false;
    for (int i = 0; i < 4; ++i) {
        if (std::abs(a.color[i] + c.color[i] - b.color[i] - d.color[i]) > 1) return false;
    }
    return true;
}

// Marks all quads put so far, so what covers them has to be put afterwards, or it would be hidden
// by its own area.
void Batcher::Cover(const Rect& area) {
    // The window is 2 by 2 in clip space, hence the 4.
    constexpr float worthwhile = 4 * 0.02f;  // a fiftieth of the window
    const bool isTurned = std::abs(toScreen.b) > 1e-4f || std::abs(toScreen.c) > 1e-4f;
    // A turned, translucent or additive area does not hide a whole upright rectangle.
    if (isTurned || ToByte(tint.a) < 255 || effectBytes[2] != 0) return;
    Rect place = Shared(MapBounds(toClipSpace, area), seen);
    // Whole pixels, so that nothing shows through at the edges.
    const auto inwards = [](float at, float pixels, auto round) {
        return 2 * round((at + 1) / 2 * pixels) / pixels - 1;
    };
    // The 0.01 takes up rounding errors: 10.004 goes up to 10, not 11.
    const auto up = [](float x) { return std::ceil(x - 0.01f); };
    const auto down = [](float x) { return std::floor(x + 0.01f); };
    place = {{inwards(place.min.x, screenSize.x, up), inwards(place.min.y, screenSize.y, up)},
             {inwards(place.max.x, screenSize.x, down), inwards(place.max.y, screenSize.y, down)}};
    if (IsEmpty(place) || Extent(place) < worthwhile) return;
    for (DrawnQuad& quad : quads) {
        const Rect part = Shared(place, quad.area);
        // A quad hidden entirely needs no cutting, so its shape matters only where a part remains.
        if (IsEmpty(part) || (part != quad.area && !MayBeCut(quad))) continue;
        quad.covered = IsEmpty(quad.covered) ? part : Joined(quad.covered, part);
    }
}

bool Batcher::MayJoin(const Call& call, const Texture& texture) const {
    if (call.isClipped != isClipped || (isClipped && call.clip != clip)) return false;
    const Texture& white = Texture::White();
    // White goes with a texture that has a plain place, as AddSorted points plain quads there.
    // Rectangles of one colour then need no call of their own.
    return call.texture == &texture || (&texture == &white && call.texture->PlainPlace()) ||
           (call.texture == &white && texture.PlainPlace());
}

bool Batcher::LiesBelow(const Call& call, const Rect& area, int& patience) const {
    if (!Overlap(call.area, area)) return false;
    std::uint32_t quad = call.lastQuad;
    for (std::uint32_t left = call.quadCount; left > 0; --left, quad = quads[quad].before) {
        // patience is shared by the whole search of CallFor. Once it is used up, the answer is yes
        // without a look: that may cost one more call, but never the right order.
        if (--patience < 0 || Overlap(quads[quad].area, area)) return true;
    }
    return false;
}

std::size_t Batcher::CallFor(const Texture& texture, const Rect& area) {
    int patience = 240;
    constexpr std::size_t farthest = 48;
    const std::size_t firstAboveVeils = veils.empty() ? 0 : veils.back().call;
    // Goes back 48 calls at most, and not past the last veil, which would then tint a quad that
    // belongs above it.
    const std::size_t stop = std::max(calls.size() > farthest ? calls.size() - farthest : 0, firstAboveVeils);
    for (std::size_t i = calls.size(); i-- > stop;) {
        // Asked before LiesBelow, because overlap within one call does no harm: its quads keep
        // their order. A call that is passed over is drawn after this quad, so nothing in it may
        // lie below.
        if (MayJoin(calls[i], texture)) return i;
        if (LiesBelow(calls[i], area, patience)) break;
    }
    calls.push_back(
        {.texture = &texture, .isClipped = isClipped, .clip = clip, .area = area, .lastQuad = 0, .quadCount = 0});
    return calls.size() - 1;
}

void Batcher::Quad(const Texture& texture, const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
    DrawnQuad quad;
    Put(quad.corners[0], a);
    Put(quad.corners[1], b);
    Put(quad.corners[2], c);
    Put(quad.corners[3], d);
    if (!IsSeen(quad.corners)) return;
    // Asked before CoatsAll, so that a texture that is not ready cannot remove what lies below it.
    // Unseen quads are gone by now and do not set lacksPages.
    if (!texture.IsReady()) {
        lacksPages = true;
        return;
    }
    if (CoatsAll(texture, quad.corners)) return;
    quad.area = {{quad.corners[0].x, quad.corners[0].y}, {quad.corners[0].x, quad.corners[0].y}};
    for (const Vertex& corner : quad.corners) quad.area.Include({corner.x, corner.y});

    const std::size_t index = CallFor(texture, quad.area);
    Call& call = calls[index];
    quad.isPlain = &texture == &Texture::White();
    // A call begun in white takes on the first real texture that joins it.
    if (!quad.isPlain) call.texture = &texture;
    quad.call = static_cast<std::uint32_t>(index);
    // Links the quads of a call from the last to the first for LiesBelow, which stops by quadCount
    // and not by this value.
    quad.before = call.lastQuad;
    call.lastQuad = static_cast<std::uint32_t>(quads.size());
    ++call.quadCount;
    call.area.Include(quad.area.min);
    call.area.Include(quad.area.max);
    quads.push_back(quad);
}

void Batcher::Rectangle(const Texture& texture, const Rect& area, const Rect& uv, Color below, Color above) {
    // Counterclockwise from the lower left; MayBeCut and CutOut count on neighbours in this order.
    Quad(texture, {area.min, uv.min, below}, {{area.max.x, area.min.y}, {uv.max.x, uv.min.y}, below},
         {area.max, uv.max, above}, {{area.min.x, area.max.y}, {uv.min.x, uv.max.y}, above});
}

void Batcher::SortByCall() {
    ends.assign(calls.size(), 0);
    const auto isLeft = [](const Rect& part) { return !IsEmpty(part); };
    for (const DrawnQuad& quad : quads) {
        const auto parts = PartsAround(quad.area, quad.covered);
        // Has to match what the second pass adds, as sorted gets its size from it: one for a whole
        // quad, one for each part left, none where all is covered.
        ends[quad.call] += IsEmpty(quad.covered) ? 1 : static_cast<std::uint32_t>(std::ranges::count_if(parts, isLeft));
    }
    std::uint32_t count = 0;
    // Turns counts into starts, which AddSorted moves on to the ends: counts 2, 0, 3 give starts
    // 0, 2, 2 and at last 2, 2, 5.
    for (std::uint32_t& end : ends) end = std::exchange(count, count + end);
    sorted.resize(std::size_t{count} * 4);
    for (const DrawnQuad& quad : quads) {
        if (IsEmpty(quad.covered)) {
            AddSorted(quad);
            continue;
        }
        for (const Rect& part : PartsAround(quad.area, quad.covered)) {
            if (!IsEmpty(part)) AddSorted(CutOut(quad, part));
        }
    }
}

Batcher::DrawnQuad Batcher::CutOut(const DrawnQuad& quad, const Rect& part) {
    const Vertex& from = quad.corners[0];
    const Vertex& right = quad.corners[1];
    const Vertex& up = quad.corners[3];
    const Vertex& to = quad.corners[2];
    DrawnQuad cut = quad;
    for (Vertex& corner : cut.corners) {
        // Each corner goes to the part's edge on its own side, so the corners keep their order.
        corner.x = corner.x < quad.area.Center().x ? part.min.x : part.max.x;
        corner.y = corner.y < quad.area.Center().y ? part.min.y : part.max.y;
        // Shares of the way from the first corner to the opposite one. With u going from 0 to
        // 40000, a cut at 0.25 gets 10000.
        const float across = (corner.x - from.x) / (to.x - from.x);
        const float along = (corner.y - from.y) / (to.y - from.y);
        const auto between = [across, along](auto a, auto b, auto d) {
            const auto start = static_cast<float>(a);
            return start + (static_cast<float>(b) - start) * across + (static_cast<float>(d) - start) * along;
        };
        corner.u = static_cast<std::uint16_t>(std::clamp(between(from.u, right.u, up.u) + 0.5f, 0.0f, 65535.0f));
        corner.v = static_cast<std::uint16_t>(std::clamp(between(from.v, right.v, up.v) + 0.5f, 0.0f, 65535.0f));
        for (int i = 0; i < 4; ++i) {
            corner.color[i] = ToByte(between(from.color[i], right.color[i], up.color[i]) / 255);
        }
    }
    return cut;
}

void Batcher::AddSorted(const DrawnQuad& quad) {
    Vertex* corner = &sorted[std::size_t{ends[quad.call]++} * 4];
    std::ranges::copy(quad.corners, corner);
    const Texture& texture = *calls[quad.call].texture;
    if (!quad.isPlain || !texture.PlainPlace()) return;
    for (int i = 0; i < 4; ++i) {
        // All four corners read the same spot, as the call's texture is no longer the white one.
        corner[i].u = ToShort(texture.PlainPlace()->x);
        corner[i].v = ToShort(texture.PlainPlace()->y);
        corner[i].effect[1] = 255;  // the colour alone
    }
}

bool Batcher::Shows(const Texture& texture) const {
    // Calls that CoatsAll has dropped no longer count, so this turns false once something solid
    // over the whole window hides the texture.
    return std::ranges::any_of(calls, [&texture](const Call& call) { return call.texture == &texture; });
}

void Batcher::Flush(float share) {
    SortByCall();
    // What a colour becomes below all veils from here on: that share of it, and their own light.
    std::vector<Color>& shades = shadesOfVeils;
    // One entry more than there are veils: shades[i] holds for what lies below veil i, and the
    // last one changes nothing.
    shades.assign(veils.size() + 1, {0, 0, 0, 1});
    for (std::size_t i = veils.size(); i-- > 0;) {
        const Color& veil = veils[i].color;
        const Color& above = shades[i + 1];
        // Worked out from the top down, as upper veils dim the light of lower ones. One white veil
        // of 0.25 gives light 0.25 and share 0.75, so 0.4 below it becomes 0.55.
        const float light = above.a * veil.a;
        shades[i] = {above.r + light * veil.r, above.g + light * veil.g, above.b + light * veil.b,
                     above.a * (1 - veil.a)};
    }
    const Color& shade = shades[0];
    // Filled before SetShade, so the ground gets its shade here.
    Graphics::Fill({ground.r * shade.a + shade.r * ground.a, ground.g * shade.a + shade.g * ground.a,
                    ground.b * shade.a + shade.b * ground.a, ground.a});
    Graphics::SetVertices(sorted.data(), sorted.size() * sizeof(Vertex));
    std::size_t veil = 0;
    Graphics::SetShade(shades[0]);
    for (std::size_t i = 0; i < calls.size(); ++i) {
        const Call& call = calls[i];
        const std::uint32_t first = i == 0 ? 0 : ends[i - 1];
        // Calls whose quads are all hidden draw nothing.
        if (first == ends[i]) continue;
        // A loop, because several veils may lie between two drawn calls; the shade of the last one
        // passed counts.
        for (; veil < veils.size() && veils[veil].call <= i; ++veil) Graphics::SetShade(shades[veil + 1]);
        if (call.isClipped) {
            Graphics::SetClip(call.clip.x, call.clip.y, call.clip.width, call.clip.height, share);
        } else {
            Graphics::ClearClip();
        }
        Graphics::DrawQuads(call.texture->Id(), first, ends[i] - first);
    }
    Graphics::ClearClip();
}
