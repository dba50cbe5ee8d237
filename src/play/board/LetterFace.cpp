/*
 * Chooses the picture and colours of a letter tile from its flags, and draws the slanted band of
 * light that passes over it. Crew colours come from the level of the current LevelView; without
 * one, Show leaves the crew face untinted and ColorOfSide falls back to paper.
 */
#include "play/board/LetterFace.h"

#include <algorithm>

#include "board/grid/Tile.h"
#include "play/board/LevelView.h"

void LetterFace::Show(const Tile& tile, Sprite& face) {
    static const Image plain("letterTile"), gold("letterTileGold"), crew("letterTileTinted");
    static const Image fixed("letterTileIndestructible");
    // The sprite may still carry the gradient of an earlier tile, so it is cleared before the
    // early return.
    face.color = face.lowerColor = {};
    // The first flag that holds wins: a golden crew letter is gold.
    face.image = tile.isLetterIndestructable ? fixed : tile.isGolden ? gold : tile.isCrewEvent ? crew : plain;
    if (face.image != crew) return;
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return;
    const auto& [top, bottom] = view->Level()->start.crewColors;
    face.SetGradient(top, bottom);
}

Color LetterFace::ColorOfSide(const Tile& tile) {
    static const Color paper = Color::FromHex(0xe2b673), gold = Color::FromHex(0xe8982a);
    static const Color steel = Color::FromHex(0x8b95c2);
    if (tile.isLetterIndestructable) return steel;
    if (tile.isGolden) return gold;
    const LevelView* view = tile.isCrewEvent ? LevelView::Current() : nullptr;
    return view && view->Level() ? view->Level()->start.crewColors[1] : paper;
}

void Gleam::Draw(Batcher& batcher) {
    constexpr float halfWidth = 40;  // the corners are round
    constexpr float low = -44, high = 40;
    constexpr float slant = 44;
    constexpr float band = 17;
    constexpr Color bright{1, 1, 1, 0.75f}, none{1, 1, 1, 0};
    static const Image white;
    const Texture& texture = *white.Get()->texture;
    // The middle runs from -84 to 84. At 0 even the foremost corner, -84 + 17 + 22 = -45, is
    // clamped to -40, so the band has no width there, nor at the end.
    const float middle = Lerp(-halfWidth - slant, halfWidth + slant, share);
    const auto corner = [&](float offset, float height, Color shade) {
        const float lean = height == high ? slant / 2 : -slant / 2;
        return Corner{{std::clamp(middle + offset + lean, -halfWidth, halfWidth), height}, {}, shade};
    };
    for (const float side : {-band, band}) {
        batcher.Quad(texture, corner(side, low, none), corner(0, low, bright), corner(0, high, bright),
                     corner(side, high, none));
    }
}
