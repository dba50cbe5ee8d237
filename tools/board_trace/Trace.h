// Plays actions on a level and writes down what the board comes to.
#pragma once

#include <optional>
#include <ostream>
#include <string>
#include <string_view>
#include <vector>

#include "board/TilePuzzleController.h"

class Trace : private LevelListener {
  public:
    Trace(LevelStart start, std::ostream& output);

    void Begin();
    void Do(std::string_view action);
    bool HasEnded() const { return level.ending.Result().has_value(); }

  private:
    void EnteredState(TilePuzzleStateID state) override { states.push_back(static_cast<int>(state)); }
    void OfferToContinuePlaying() override { isOfferOpen = true; }

    std::string_view DoSwap(std::string_view cell, std::string_view direction);
    std::string_view DoWord(const std::vector<std::string>& cells);
    std::string_view DoRemove(const std::vector<std::string>& cells);
    void Settle();
    void Report();
    std::string Board() const;

    std::ostream& out;
    std::vector<int> states;
    bool isOfferOpen = false;
    TilePuzzleController level;
};
