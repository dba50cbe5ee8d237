// Plays actions on a level and writes down what the board comes to. With steps it also draws the board whenever it
// enters a state changed: before tiles drop, what the effects took is gone.
#pragma once

#include <optional>
#include <ostream>
#include <string>
#include <string_view>
#include <vector>

#include "board/TilePuzzleController.h"

class Trace : private LevelListener {
  public:
    Trace(LevelStart start, std::ostream& output, bool withSteps);

    void Begin();
    void Do(std::string_view action);
    bool HasEnded() const { return level.ending.Result().has_value(); }

  private:
    void EnteredState(TilePuzzleStateID state) override;
    void OfferToContinuePlaying() override { isOfferOpen = true; }

    std::string_view DoSwap(std::string_view cell, std::string_view direction);
    std::string_view DoWord(const std::vector<std::string>& cells);
    std::string_view DoRemove(const std::vector<std::string>& cells);
    std::string_view DoPlace(const std::vector<std::string>& words);
    void Settle();
    void Report();
    std::string Board(char (*signOf)(const Tile*)) const;
    std::string Jelly() const;  // nothing where the level has none

    std::ostream& out;
    const bool showsSteps;
    std::vector<int> states;
    std::string lastStep;
    bool isOfferOpen = false;
    TilePuzzleController level;
};
