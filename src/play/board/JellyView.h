// The jelly that tiles lie on. Over the tile lies a drop for each of its layers, so that they are counted at a glance.
#pragma once

#include <array>
#include <span>

#include "engine/draw/Sprite.h"
#include "levels/LevelTemplate.h"
#include "play/board/LetterFace.h"
#include "ui/effects/Painter.h"

class PuzzleGrid;
struct PlaceHolder;

class JellyView {
  public:
    static constexpr float secondsToCrack = 0.1f;  // ice, before it flies apart

    void Lay() { motions = {}; }
    void Hit(const PlaceHolder& cell);
    void IceBroke(const PlaceHolder& cell);
    void TileLands(GridVector cell, float delay);  // the first one after a hit makes it wobble
    void Advance(float seconds, const PuzzleGrid& grid);

    void DrawBeds(Painter& painter, const PuzzleGrid& grid, std::span<const float> lights);
    void DrawDrops(Painter& painter, const PuzzleGrid& grid, std::span<const float> lights);
    void DrawGlint(Painter& painter, const PlaceHolder& cell, float light);

  private:
    // Seconds since it began; below zero or long past: not now.
    struct Motion {
        float hitAge = 10;
        float landAge = 10;
        float crackAge = 10;
        bool awaitsTile = false;
    };
    Affine PoseOf(const PlaceHolder& cell);
    void Draw(Painter& painter, const Image& image, const Affine& pose, float light, float alpha = 1);

    std::array<Motion, LevelTemplate::cells> motions;
    Sprite picture;
    Gleam gleam;
    float glintAge = 0;
    GridVector glintCell;
};
