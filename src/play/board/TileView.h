// The picture of one tile: where it is and what it goes through. How it looks is drawn by TilePainter.
#pragma once

#include <algorithm>
#include <optional>

#include "board/grid/Tile.h"
#include "play/board/LetterTurn.h"
#include "play/board/TileMotion.h"

class TileView {
  public:
    static constexpr float secondsToGoOff = 7 / 60.0f;
    static constexpr float fadedLight = 0.25f;  // in the shade
    static constexpr float pickedSize = 1.16f;
    static float Approach(float light, float wanted, float seconds);

    TileView(const Tile& ownTile, Vec2 place);

    int Id() const { return shown.id; }
    const Tile& Shown() const { return shown; }  // as it was, once it has left

    TileMotion motion;
    LetterTurn turn;  // into a letter

    // From above: seen only once it falls below that height.
    void Enter(float height) { isEntering = true, entranceHeight = height; }
    void Appear(float delay) { age = -delay; }          // grows out of nothing
    void Emerge() { emergeAge = 0; }                    // bursts out of a match, great at first
    void Punch(float delay = 0) { punchAge = -delay; }  // something hit it
    void Refuse() { refuseAge = 0; }                    // shakes its head: nothing comes of the swap
    // A blast gets hold of it: it glows until it breaks.
    void Heat(float delay, float seconds) { heatAge = -delay, secondsToBreak = seconds; }
    // Glows and leans over: towards the tile to swap with, or up, as a letter that wants to be tapped.
    void ShowHint(Vec2 newLean, int times, float delay = 0);
    void EndHint() { hintTimes = 0; }
    void Lean(float newBreeze) { breeze = newBreeze; }  // into a breeze, from 0 to 1
    void Choose(bool isIt) { isChosen = isIt; }         // for a swap
    void Cross() { isCrossing = true; }                 // passes over another tile on its way
    void Shade(bool isIn) { isShaded = isIn; }          // while another one is pointed out
    void PickOut(bool isIt) { isPicked = isIt; }        // for a power-up
    void Freeze(float delay) { frostAge = -delay; }     // a letter whose clock has stopped
    void Leave(float seconds);
    void GoOff();                                           // a bomb: it ducks and swells before it is gone
    void Recoil(Vec2 way) { recoilAge = 0, recoil = way; }  // from a bomb that goes off beside it

    void Advance(float seconds);
    bool IsGone() const { return leaveAge >= leaveSeconds; }
    bool IsLeaving() const { return leaveAge >= 0; }
    bool IsAbove() const;  // its neighbours

    bool ShowsLetter() const { return shown.IsLetter() && turn.ShowsLetter(); }
    Affine Stance() const;  // as if it were seen from the front
    Affine Pose() const;
    float Alpha() const;
    float Lift() const { return lift; }    // from 0 to 1: how far it is chosen
    float Light() const { return light; }  // less while a tutorial points elsewhere
    float Age() const { return age; }
    float MultiplierAge() const { return multiplierAge; }
    // Where light passes over a golden or a crew's letter, as a share of the way; none beyond 0 and 1.
    float Gleam() const;
    float CrackedAge() const { return crackedAge; }
    float HintGlow() const;  // both from 0 to 1
    float HeatGlow() const;
    float Frost() const { return std::clamp(frostAge.value_or(0) / 0.12f, 0.0f, 1.0f); }

  private:
    const Tile* tile;
    Tile shown;
    bool isEntering = false;
    float entranceHeight = 0;
    bool isChosen = false;
    bool isCrossing = false;
    bool isShaded = false;
    bool isPicked = false;
    float age = 0;
    float lift = 0;
    float breeze = 0;
    float light = 1;
    float crackedAge = 0;
    float multiplierAge = 10;
    // Seconds since it began; below zero or long past: not now.
    std::optional<float> frostAge;
    float pick = 0;  // from 0 to 1
    float landAge = 10;
    float landForce = 0;
    float emergeAge = 10;
    float recoilAge = 10;
    Vec2 recoil;
    float punchAge = 10;
    float refuseAge = 10;
    float heatAge = 10;
    float secondsToBreak = 0;
    float hintAge = 10;
    int hintTimes = 0;
    Vec2 lean;
    float leaveAge = -1;
    float leaveSeconds = 0;
    bool isGoingOff = false;
};
