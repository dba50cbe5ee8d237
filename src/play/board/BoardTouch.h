// Fingers on the board: two tiles are swapped by a drag or by two taps, a letter joins or leaves the word by a tap.
// While a power-up looks for a cell (StartedSelectionOfTileForPowerup), touches go to it instead.
#pragma once

#include <functional>
#include <optional>

#include "board/LevelListener.h"
#include "board/TileSelection.h"
#include "engine/input/TouchArea.h"

class Notification;
struct Tile;

class BoardTouch : public TouchArea, public TouchListener, public LevelListener {
  public:
    void PlayOn(TilePuzzleController* newLevel);
    void Open() { isOpen = true; }  // the door is up and the goals have been told
    void CameToRest() override;
    void Reached(LevelMoment moment) override;

    std::optional<GridVector> Selected() const { return selection ? selection->Selected() : std::nullopt; }

    bool isWaitingForSwipeForPowerUp = false;                                     // it also wants a direction
    static inline std::function<bool()> isOpponentsBoard = [] { return false; };  // the player's touches wait

    void OnCreate() override;
    bool Feels(Vec2 place) override;  // beside its cells things may fly by
    void OnPress(bool isDown) override;
    void OnDrag(Vec2 pixels) override;
    static void Describe(Class<BoardTouch>& c);

  private:
    void OnEnableLetterSelection(const Notification& note);
    void OnStartedSelectionForPowerUp() { isSelectingTileForPowerUp = true; }
    void OnStoppedSelectionForPowerUp();
    void OnPowerUpTaken();
    void OnPowerUpDone() { isPowerUpInHand = false; }
    void ChooseForPowerUp(GridVector cell, Vec2 touch);
    void TouchLetter(const Tile& tile);
    std::optional<GridVector> TouchedCell() const;

    TilePuzzleController* level = nullptr;
    std::optional<TileSelection> selection;
    bool isOpen = false;
    bool isEarly = false;  // the finger came down while the board was still busy
    bool isLetterSelectingEnabled = true;
    bool isSelectingTileForPowerUp = false;
    bool isPowerUpInHand = false;    // the board waits until it is used or put back
    std::optional<Vec2> swipeStart;  // of a swipe that a power-up waits for
};
