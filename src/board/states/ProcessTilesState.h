// Turns matches into letters, and long or crossing ones into special tiles.
#pragma once

#include <vector>

#include "board/grid/TileMatcher.h"
#include "board/states/BoardStateMachine.h"

class ProcessTilesState : public BoardState {
  public:
    using BoardState::BoardState;
    void OnEnter() override;

  private:
    struct TileCreateInfo {
        PlaceHolder* tilePlaceHolder;
        TileColor tileType;
        TileMode tileMode;
    };

    void ProcessMatches();
    void HitNeighbours();
    void RecordCrossings();
    void ProcessBigMatch(const Match& match);
    void ProcessPlainMatches();
    std::vector<PlaceHolder*> GetIntersections() const;

    // ProcessBigMatch alone is handed a match; the other private steps take no arguments, so what
    // one step leaves for the next has to stay in members such as these two lists.
    std::vector<Match> matches;
    std::vector<TileCreateInfo> created;
};
