#include "play/board/LetterFace.h"

#include <algorithm>

#include "board/grid/Tile.h"
#include "play/board/LevelView.h"

void LetterFace::Show(const Tile& tile, Sprite& face) {
    static const Image plain("letterTile"), gold("letterTileGold"), crew("letterTileTinted");
    static const Image fixed("letterTileIndestructible");
    face.color = face.lowerColor = {};
    face.image = tile.isLetterIndestructable ? fixed : tile.isGolden ? gold : tile.isCrewEvent ? crew : plain;
    if (face.image != crew) return;
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return;
    const auto& [top, bottom] = view->Level()->start.crewColors;
    face.SetGradient(top, bottom);
}

void Gleam::Draw(Batcher& batcher) {
    constexpr float halfWidth = 40;  // the corners are round
    constexpr float low = -44, high = 40;
    constexpr float slant = 44;
    constexpr float band = 17;
    constexpr Color bright{1, 1, 1, 0.75f}, none{1, 1, 1, 0};
    static const Image white;
    const Texture& texture = *white.Get()->texture;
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
