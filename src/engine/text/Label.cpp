/*
 * Paints a text in up to three passes over the same placed letters, from back to front: shadow,
 * outline, lettering. Layout arranges the text only when its style or the font version has
 * changed, and Bounds, Draw and PrintedSize all go through it. Letter places count from the middle
 * of Bounds, so the layout doesn't depend on the pivot.
 */
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Bounds.h"
#include "engine/text/Font.h"

// One pass over all letters: the shadow, the outline or the letters themselves.
struct Label::Ink {
    Vec2 offset;
    float growth = 0;  // beyond the letter's edge, as a share of the size
    bool isLettering = false;
    Color color;
};

const TextLayout& Label::Layout() {
    const TextStyle& wanted = *this;
    // Font versions start at 1 and `fontVersion` at 0, so the first call arranges in any case.
    if (fontVersion != Font::Version() || arranged != wanted) {
        layout.Arrange(wanted);
        arranged = wanted;
        fontVersion = Font::Version();
    }
    return layout;
}

Rect Label::Bounds() {
    const Vec2 printed = PrintedSize();
    return AreaAround({box.x > 0 ? box.x : printed.x, box.y > 0 ? box.y : printed.y}, pivot);
}

void Label::Draw(Batcher& batcher) {
    if (text.empty()) return;
    // The field holds no distances beyond Font::reach, so a wider outline is cut: 20 becomes 0.129
    // instead of 0.2.
    const float edge = std::min(outline / 100, Font::reach * 0.9f);
    if (shadow != Vec2{}) DrawLetters(batcher, {.offset = shadow / 100, .growth = edge, .color = shadowColor});
    if (edge > 0) DrawLetters(batcher, {.offset = {}, .growth = edge, .color = outlineColor});
    // Tint() carries the alpha of `color` already.
    DrawLetters(batcher, {.offset = {}, .isLettering = true, .color = color.WithAlpha(1)});
}

void Label::DrawLetters(Batcher& batcher, const Ink& ink) {
    constexpr float boldness = 0.02f;
    const Vec2 center = Bounds().Center();
    const Color lower = ink.isLettering ? lowerColor : Color{};
    float sizeSet = 0;
    bool boldSet = false;
    const auto writtenLetters = static_cast<float>(Layout().letters.size()) * written;
    for (const PlacedLetter& letter : Layout().letters) {
        // Ten letters with `written` at 0.25 give 2.5: turns 0 and 1 are full, turn 2 is half
        // there, the rest are skipped.
        const float presence = std::min(writtenLetters - static_cast<float>(letter.turn), 1.0f);
        if (presence <= 0) continue;
        if (letter.size != sizeSet || letter.isBold != boldSet) {
            sizeSet = letter.size;
            boldSet = letter.isBold;
            const float growth = ink.growth + (boldSet ? boldness : 0);
            // In the texture 0.5 is the edge, and the whole range spans twice the reach: a growth
            // of 0.05 moves the edge out to where the texture has 0.325. At size 28 and one pixel
            // per unit, the range covers 8 pixels.
            batcher.SetLettering(0.5f - growth / (2 * Font::reach),
                                 2 * Font::reach * sizeSet * batcher.PixelsPerUnit());
        }
        Color upper = ink.color;
        if (ink.isLettering && letter.hasOwnColor) upper = letter.color;
        upper.a = ink.color.a * letter.color.a * presence;
        const Vec2 place = center + letter.place + ink.offset * letter.size;
        const Rect& area = letter.glyph->area;
        // Height counts from the baseline, not from the foot of each area, so letters of different
        // heights share one gradient.
        const auto colorAt = [&](float height) {  // from just below the baseline to the top of capitals
            return upper * Lerp(lower, Color{}, (height + 0.05f) / 0.75f);
        };
        batcher.Rectangle(Font::Letters(), {place + area.min * letter.size, place + area.max * letter.size},
                          letter.glyph->uv, colorAt(area.min.y), colorAt(area.max.y));
    }
}

void Label::Describe(Class<Label>& c) {
    c.Include<Drawable>();
    c.Field("text", &Label::text);
    c.Field("font", &Label::font);
    c.Field("size", &Label::size);
    c.Field("minSize", &Label::minSize);
    c.Field("box", &Label::box);
    c.Field("wraps", &Label::wraps);
    c.Field("align", &Label::align);
    c.Field("stand", &Label::stand);
    c.Field("lineSpacing", &Label::lineSpacing);
    c.Field("letterSpacing", &Label::letterSpacing);
    c.Field("centersInk", &Label::centersInk);
    c.Field("inCapitals", &Label::inCapitals);
    c.Field("pivot", &Label::pivot);
    c.Field("lowerColor", &Label::lowerColor);
    c.Field("outline", &Label::outline);
    c.Field("outlineColor", &Label::outlineColor);
    c.Field("shadow", &Label::shadow);
    c.Field("shadowColor", &Label::shadowColor);
}

REGISTER(Label);
