// What tiles look like. One picture or label of each kind serves for all tiles.
#pragma once

#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "board/words/SharpDawg.h"
#include "engine/text/Label.h"
#include "play/board/LetterFace.h"
#include "play/board/TileView.h"
#include "ui/effects/Painter.h"

class Letters;
struct LevelStart;

class TilePainter {
  public:
    explicit TilePainter(const LevelStart& start);

    // Below all tiles: the light, the shadow and the splinters of one that turns into a letter.
    void DrawTurn(Painter& painter, const TileView& view);
    // In two passes over many tiles, so that pictures and letters are drawn in a call each.
    void DrawBody(Painter& painter, const TileView& view);
    void DrawLettering(Painter& painter, const TileView& view);

    void DrawTiers(Painter& painter, int count, Vec2 place, Color light);  // of a blocker
    // Away from its place, without what it goes through there.
    void DrawCopy(Painter& painter, const Tile& tile, const Affine& pose, float alpha);

  private:
    void DrawFace(Painter& painter, const Tile& tile, const Affine& pose, Color tint);
    void DrawStriped(Painter& painter, const TileView& view, const Affine& pose, Color tint);
    void DrawLetterTile(Painter& painter, const TileView& view, const Affine& pose, Color tint);
    void DrawSide(Painter& painter, const TileView& view, Color tint);
    void DrawSplinters(Painter& painter, const TileView& view, TileColor color);
    void DrawLetter(Painter& painter, const Tile& tile, const Affine& pose, Color tint);
    void DrawTimer(Painter& painter, const Tile& tile, const Affine& pose);
    void DrawPicture(Painter& painter, const Image& image, const Affine& pose, Color tint, Effect effect = {});
    Label& NumberLabel(std::vector<std::unique_ptr<Label>>& labels, int number, std::string_view before);

    const Letters& alphabet;
    const float fullTimerTicks;
    const bool turnsToWood;
    const Image expired;  // what a letter turns into when its time is up
    Sprite picture;
    Sprite face;
    Sprite timer;
    Gleam gleam;
    std::array<std::unique_ptr<Label>, SharpDawg::symbolCount> letters;
    std::vector<std::unique_ptr<Label>> points;
    std::vector<std::unique_ptr<Label>> multipliers;
    std::vector<std::unique_ptr<Label>> tiers;
};
