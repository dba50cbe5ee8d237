/*
 * Draws tiles from the state that TileView holds, mostly by stacking pictures at one pose. For a
 * tile on the board DrawTurn lays down what belongs below, DrawBody the tile itself and
 * DrawLettering the character, points and multiplier, so the calls have to come in that order. The
 * sprites and labels are members that are set anew before each use and shared by all tiles, so
 * nothing about a single tile may be kept in them. Labels for numbers are made when first needed
 * and then kept.
 */
#include "play/board/TilePainter.h"

#include <algorithm>
#include <cmath>

#include "board/TilePuzzleController.h"
#include "engine/base/Text.h"
#include "levels/Letters.h"
#include "play/board/BoardLayout.h"
#include "play/board/ElementColors.h"

namespace {

constexpr std::string_view headingFont = "BalooBhaijaan2-ExtraBold";
const Color ink = Color::FromHex(0x3b2458);
const Color inkOfPoints = Color::FromHex(0x9a6a2c);

// By TileColor and, within a colour, plain, striped, bomb.
const Image& ImageOf(const Tile& tile, TileColor color) {
    static const Image superBomb("Unset_SuperBomb");
    static const Image images[6][3] = {
        {"Red_Normal", "Red_Striped", "Red_Bomb"},          {"Blue_Normal", "Blue_Striped", "Blue_Bomb"},
        {"Cyan_Normal", "Cyan_Striped", "Cyan_Bomb"},       {"Green_Normal", "Green_Striped", "Green_Bomb"},
        {"Yellow_Normal", "Yellow_Striped", "Yellow_Bomb"}, {"Pink_Normal", "Pink_Striped", "Pink_Bomb"}};
    // This also keeps the index below within the six rows, so Unset has to come after the six
    // colours.
    if (color >= TileColor::Unset) return superBomb;
    const int form = tile.tileMode == TileMode::Striped ? 1 : tile.tileMode == TileMode::Bomb ? 2 : 0;
    return images[static_cast<int>(color)][form];
}

// Light goes into the three colour channels alike and Alpha into the fourth, so shading and fading
// don't disturb each other.
Color TintOf(const TileView& view) { return {view.Light(), view.Light(), view.Light(), view.Alpha()}; }

}  // namespace

// Makes one label for each letter of the language, at the index of its symbol; the other places
// stay empty and DrawLetter skips them. The member expired is chosen by turnsToWood, which must
// therefore stay declared before it.
TilePainter::TilePainter(const LevelStart& start)
    : alphabet(Letters::Of(start.language)),
      fullTimerTicks(static_cast<float>(TilePuzzleController::Ticks(start.settings.TileLetterTime))),
      turnsToWood(start.level->timedLettersBecomeBlockers),
      expired(turnsToWood ? "letterTileWood" : "letterTileCracked") {
    timer.image = "letterTimer";
    timer.mode = SpriteMode::Radial;
    for (const char letter : alphabet.Alphabet()) {
        auto& label = letters[static_cast<std::size_t>(SharpDawg::SymbolOf(letter))];
        label = std::make_unique<Label>();
        label->text = alphabet.GetCharacterToDisplay(letter);
        label->font = headingFont;
        label->size = 74;
        label->centersInk = true;
        label->color = ink;
    }
}

// Overwrites the shared sprite, so each call has to bring its own image.
void TilePainter::DrawPicture(Painter& painter, const Image& image, const Affine& pose, Color tint, Effect effect) {
    picture.image = image;
    painter.Draw(picture, pose, tint, effect);
}

void TilePainter::DrawCopy(Painter& painter, const Tile& tile, const Affine& pose, float alpha) {
    const Color tint = Color{}.WithAlpha(alpha);
    // A copy has no second pass for lettering, so a letter gets its face and its character here.
    // Timer, multiplier and glows are left out.
    if (!tile.IsLetter()) return DrawPicture(painter, ImageOf(tile, tile.tileColor), pose, tint);
    DrawFace(painter, tile, pose, tint);
    DrawLetter(painter, tile, pose, tint);
}

void TilePainter::DrawBody(Painter& painter, const TileView& view) {
    const Color tint = TintOf(view);
    // Nothing to see yet, as before a delayed appearance or above the entrance height. The heat
    // glow below doesn't take its alpha from the tint, so without this return it would show on a
    // hidden tile.
    if (tint.a <= 0) return;
    static const Image halo("letterGlow"), key("letterTile");
    const Tile& tile = view.Shown();
    if (tile.IsCage()) return;  // an object of its own
    const Affine pose = view.Pose();
    const bool isLetter = view.ShowsLetter();
    // The tile may already be a letter while its turn still shows the old side; then the picture
    // is that of the element it was before.
    const TileColor color = tile.IsLetter() ? tile.prevTileColorBeforeConvertingToLetter : tile.tileColor;
    if (const float glow = view.HintGlow(); glow > 0)
        DrawPicture(painter, halo, pose, tint.WithAlpha(0.8f * tint.a * glow));
    if (isLetter) {
        DrawLetterTile(painter, view, pose, tint);
    } else if (tile.tileMode == TileMode::Striped && color < TileColor::Unset) {
        DrawStriped(painter, view, pose, tint);
    } else {
        DrawPicture(painter, ImageOf(tile, color), pose, tint);
    }
    // Laid over the finished body. A letter takes the plain key for its shape, whatever its face
    // shows.
    if (const float heat = view.HeatGlow(); heat > 0) {
        const Color white = Color{}.WithAlpha(0.6f * heat);
        DrawPicture(painter, isLetter ? key : ImageOf(tile, color), pose, white, {.silhouette = 1});
    }
}

void TilePainter::DrawTurn(Painter& painter, const TileView& view) {
    if (!view.turn.IsUnderWay() || !view.Shown().IsLetter()) return;
    static const Image light("glow");
    constexpr float reach = 1.45f;
    const TileColor color = view.Shown().prevTileColorBeforeConvertingToLetter;
    const Vec2 place = view.motion.Place();
    // The shadow stays at the tile's place while the light below is raised by the height, which is
    // what makes the tile seem to leave the board. Its width follows the face, from a quarter when
    // edge-on to the whole at full width.
    if (const float height = view.turn.Height(); height > 0) {
        const Color dark = Color::FromHex(0x0e0a2b).WithAlpha(0.6f);
        const Affine below = Affine::Make(place + Vec2{3, -52}, 0, {0.25f + 0.75f * view.turn.FaceWidth(), 0.24f});
        DrawPicture(painter, light, below, dark, {.silhouette = 1});
    }
    const Affine behind = Affine::Make(place + Vec2{0, view.turn.Height()}, 0, {reach, reach});
    DrawPicture(painter, light, behind, PaleColorOf(color).WithAlpha(0.8f * view.turn.Light()));
    DrawSplinters(painter, view, color);
}

// Pieces of the element's own shape.
void TilePainter::DrawSplinters(Painter& painter, const TileView& view, TileColor color) {
    static const Image pieces[] = {"flare", "droplet", "swirl", "leaflet", "sunray", "bolt"};
    constexpr int count = 5;
    constexpr float nearest = 30, farthest = 126;
    const float share = view.turn.Spray();
    // Outside its time there is no spray, and the check of the colour keeps the index into pieces
    // valid.
    if (share <= 0 || share >= 1 || color >= TileColor::Unset) return;
    const float size = 0.5f * (1 - share);
    for (int i = 0; i < count; ++i) {
        // Five ways 72 degrees apart, turned further by the id: tile 8 gives 8 % 7 = 1 and so 23
        // degrees. Tiles that turn together thus don't all spray alike.
        const float angle = 360.0f * static_cast<float>(i) / count + static_cast<float>(view.Id() % 7) * 23;
        const Affine way = Affine::Make(view.motion.Place(), angle, {1, 1});
        // Each piece flies out along its own way, turns by a quarter and shrinks to nothing as the
        // share nears 1.
        const Affine pose = way * Affine::Make({0, Lerp(nearest, farthest, share)}, 90 * share, {size, size});
        DrawPicture(painter, pieces[static_cast<std::size_t>(color)], pose, PaleColorOf(color));
    }
}

// A slab as thick as the tile, from its far edge to the face.
void TilePainter::DrawSide(Painter& painter, const TileView& view, Color tint) {
    static const Image slab("letterTileSide");
    constexpr float faceWidth = 104;
    const float side = view.turn.SideWidth();
    const float width = faceWidth * view.turn.FaceWidth() + side;
    // Moved left by half the side, so that the slab ends flush with the face on the right. With a
    // FaceWidth of 0.5 and a side of 10 it is 62 wide and reaches from -36 to 26, behind a face
    // from -26 to 26. It uses Stance because the width already includes the turn; Pose would
    // narrow it twice.
    const Affine pose = view.Stance() * Affine::Make({-side / 2, 0}, 0, {width / faceWidth, 1});
    DrawPicture(painter, slab, pose, tint * LetterFace::ColorOfSide(view.Shown()));
}

void TilePainter::DrawFace(Painter& painter, const Tile& tile, const Affine& pose, Color tint) {
    LetterFace::Show(tile, face);
    painter.Draw(face, pose, tint);
}

// The order of the calls is the order of the layers: side and glows below, then the face, then
// cracks or wood, frost, gleam and the timer on top.
void TilePainter::DrawLetterTile(Painter& painter, const TileView& view, const Affine& pose, Color tint) {
    static const Image glow("letterGlow"), doomed("letterTileInWood"), ice("letterFrost");
    const Tile& tile = view.Shown();
    if (view.turn.SideWidth() > 0) DrawSide(painter, view, tint);
    if (view.Lift() > 0.02f) DrawPicture(painter, glow, pose, tint.WithAlpha(tint.a * view.Lift()));
    // It comes and goes with a warning glow: the next move is the last for this letter.
    const float age = view.CrackedAge();
    // Grows during the first second, then swings between 0.4 and 1. At an age of 1 the cosine is
    // 1, so the two parts join at full strength. An age of 0 gives 0 and draws nothing.
    const float broken = std::min(1.0f, age) * (0.7f + 0.3f * std::cos((age - 1) * 4));
    if (broken > 0) DrawPicture(painter, glow, pose, Color::FromHex(0xff6a5a).WithAlpha(tint.a * broken));
    if (turnsToWood && tile.isTimerRunning) {
        DrawPicture(painter, doomed, pose, tint);
    } else {
        DrawFace(painter, tile, pose, tint);
    }
    // The same share as the glow, so the spent look fades in and out over the face that is still
    // drawn below it.
    if (broken > 0) DrawPicture(painter, expired, pose, tint.WithAlpha(tint.a * broken));
    if (const float frost = view.Frost(); frost > 0) DrawPicture(painter, ice, pose, tint.WithAlpha(tint.a * frost));
    // Set for each tile, since the sprite is shared; a share outside 0 to 1 means no light at
    // present.
    gleam.share = view.Gleam();
    if (gleam.share >= 0 && gleam.share <= 1) painter.Draw(gleam, pose, tint);
    if (tile.isTimerRunning && !tile.isBlinking && !tile.letterTimeCancelled) DrawTimer(painter, tile, pose);
}

void TilePainter::DrawTimer(Painter& painter, const Tile& tile, const Affine& pose) {
    // The part of the full time that is left, which also picks the colour: half the ticks give a
    // fill of 0.5.
    timer.fill = static_cast<float>(tile.letterTicksLeft) / fullTimerTicks;
    painter.Draw(timer, pose, ColorOfTimer(timer.fill));
}

// Finds the label by its number and makes it at the first request. The text is set only then, so
// one list must always be used with the same prefix. Size and colours are left to the caller. The
// labels are held by pointer, so growing the list doesn't move those already handed out.
Label& TilePainter::NumberLabel(std::vector<std::unique_ptr<Label>>& labels, int number, std::string_view before) {
    // Numbers below zero share the first place, which keeps the index valid.
    const auto index = static_cast<std::size_t>(std::max(number, 0));
    if (labels.size() <= index) labels.resize(index + 1);
    if (!labels[index]) {
        labels[index] = std::make_unique<Label>();
        labels[index]->text = Text(before, number);
        labels[index]->font = headingFont;
        labels[index]->centersInk = true;
    }
    return *labels[index];
}

void TilePainter::DrawLetter(Painter& painter, const Tile& tile, const Affine& pose, Color tint) {
    const int symbol = SharpDawg::SymbolOf(tile.letter);
    // A character without a symbol or a label gets neither letter nor points.
    if (symbol < 0 || !letters[static_cast<std::size_t>(symbol)]) return;
    painter.Draw(*letters[static_cast<std::size_t>(symbol)], pose * Affine::Make({0, 7}, 0, {1, 1}), tint);

    Label& value = NumberLabel(points, alphabet.GetPointsForLetter(tile.letter), "");
    value.size = 25;
    value.color = inkOfPoints;
    painter.Draw(value, pose * Affine::Make({34, -29}, 0, {1, 1}), tint);
}

void TilePainter::DrawTiers(Painter& painter, int count, Vec2 place, Color light) {
    Label& label = NumberLabel(tiers, count, "");
    label.size = 44;
    label.color = Color::FromHex(0xfffaf0);
    label.outline = 10;
    label.outlineColor = ink;
    painter.Draw(label, Affine::Make(place + Vec2{34, -30}, 0, {1, 1}), light);
}

// Along the row or the column: where it goes is the player's choice, so its stripes show both by turns.
void TilePainter::DrawStriped(Painter& painter, const TileView& view, const Affine& pose, Color tint) {
    static const Image upright[] = {"Red_StripedVertical",   "Blue_StripedVertical",   "Cyan_StripedVertical",
                                    "Green_StripedVertical", "Yellow_StripedVertical", "Pink_StripedVertical"};
    const Tile& tile = view.Shown();
    // The factor of 2.5 drives the sine far beyond the clamp, so each direction stands still for
    // most of the time with a short change between. A full round takes 2π / 2.6, about 2.4
    // seconds.
    const float share = std::clamp(0.5f + 2.5f * std::sin(view.Age() * 2.6f), 0.0f, 1.0f);
    // The first picture stays at full strength while the upright one fades in over it, or the tile
    // would turn translucent halfway. It is skipped once it is wholly covered.
    if (share < 1) DrawPicture(painter, ImageOf(tile, tile.tileColor), pose, tint);
    DrawPicture(painter, upright[static_cast<std::size_t>(tile.tileColor)], pose, tint.WithAlpha(tint.a * share));
}

void TilePainter::DrawLettering(Painter& painter, const TileView& view) {
    if (!view.ShowsLetter()) return;
    const Tile& tile = view.Shown();
    const Affine pose = view.Pose();
    const Color tint = TintOf(view);
    DrawLetter(painter, tile, pose, tint);
    if (tile.multiplier < 2) return;
    Label& factor = NumberLabel(multipliers, tile.multiplier, "x");
    factor.size = 36;
    factor.color = ColorOfMultiplier(tile.multiplier);
    factor.outline = 10;
    factor.outlineColor = Color::FromHex(0xfffaf0);
    // A new factor drops in from three times its size within 0.4 seconds, slowly at first: halfway
    // it is still at 3 - 2 * 0.125 = 2.75. Afterwards it pulses between 0.98 and 1.14.
    // MultiplierAge starts at 10 in TileView, so a factor that was there from the beginning skips
    // the arrival.
    const float arrival = std::min(1.0f, view.MultiplierAge() / 0.4f);
    const float size = arrival < 1 ? 3 - 2 * arrival * arrival * arrival : 1.06f + 0.08f * std::sin(view.Age() * 6);
    painter.Draw(factor, pose * Affine::Make({-36, 38}, 0, {size, size}), tint.WithAlpha(tint.a * arrival));
}
