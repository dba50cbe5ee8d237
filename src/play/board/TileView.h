// The picture of one tile: where it is and what it goes through. How it looks is drawn by TilePainter.
#pragma once

#include "board/grid/Tile.h"
#include "play/board/TileMotion.h"

class TileView {
  public:
    TileView(const Tile& ownTile, Vec2 place);

    int Id() const { return shown.id; }
    const Tile& Shown() const { return shown; }  // as it was, once it has left

    TileMotion motion;

    void Enter() { isEntering = true; }         // from above the board: seen only once it falls
    void Appear(float delay) { age = -delay; }  // grows out of nothing
    void Flip() { flipAge = 0; }                // turns into a letter
    void Punch() { punchAge = 0; }              // something hit it
    void ShowHint() { hintAge = 0; }
    void Raise(bool isUp) { isRaised = isUp; }  // chosen, or flying: above its neighbours
    void Shade(bool isIn) { isShaded = isIn; }  // while another one is pointed out
    void Leave(float seconds);
    void Throw(Vec2 velocity, float turnSpeed);  // off the board

    void Advance(float seconds);
    bool IsGone() const { return leaveAge >= leaveSeconds; }
    bool IsLeaving() const { return leaveAge >= 0; }
    bool IsAbove() const { return isRaised || IsLeaving() || shown.isLetterSelected; }

    bool ShowsLetter() const;  // a tile that turns shows its colour up to the middle of the turn
    Affine Pose() const;
    float Alpha() const;
    float Lift() const { return lift; }    // from 0 to 1: how far it is chosen
    float Light() const { return light; }  // less while a tutorial points elsewhere
    float Age() const { return age; }
    float MultiplierAge() const { return multiplierAge; }
    // Where light passes over a golden or a crew's letter, as a share of the way; none beyond 0 and 1.
    float Gleam() const;
    float CrackedAge() const { return crackedAge; }

  private:
    float Turn() const;  // how wide the turning tile seems

    const Tile* tile;
    Tile shown;
    bool isEntering = false;
    bool isRaised = false;
    bool isShaded = false;
    float age = 0;
    float lift = 0;
    float light = 1;
    float crackedAge = 0;
    float multiplierAge = 10;
    // Seconds since it began; below zero or long past: not now.
    float landAge = 10;
    float punchAge = 10;
    float hintAge = 10;
    float flipAge = 10;
    float leaveAge = -1;
    float leaveSeconds = 0;
    float angle = 0;
    float spin = 0;
};
