// The crates on the board, and the ice in which jelly lies.
#pragma once

#include <array>
#include <optional>

#include "engine/draw/Sprite.h"
#include "levels/LevelTemplate.h"
#include "play/board/TileMotion.h"
#include "ui/effects/Painter.h"

class PuzzleGrid;
struct PlaceHolder;

class BlockersView {
  public:
    void Lay() { states = {}; }
    void Hit(const PlaceHolder& cell);   // it shakes
    void Drop(const PlaceHolder& cell);  // onto the board, where a letter was
    void ThrowOff(const PuzzleGrid& grid);

    void Advance(float seconds);
    bool IsThrown(const PlaceHolder& cell) const;
    Vec2 PlaceOf(const PlaceHolder& cell) const;
    void Draw(Painter& painter, const PlaceHolder& cell, float size, Color light);

  private:
    struct State {
        // Seconds since it began; long past: not now.
        float hitAge = 10;
        float dropAge = 10;
        std::optional<TileMotion> flight;  // off the board
    };

    std::array<State, LevelTemplate::cells> states;
    Sprite picture;
};
