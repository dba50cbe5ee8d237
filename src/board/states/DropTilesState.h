// Tiles fall and new ones follow. The board is final on entry; what remains is to wait until they have landed.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "board/states/BoardStateMachine.h"
#include "levels/GridVector.h"

struct PlaceHolder;
struct Tile;

class DropTilesState : public BoardState {
  public:
    using BoardState::BoardState;
    void OnEnter() override;
    void OnUpdate() override;

  private:
    struct Path {
        std::array<GridVector, 9> nodes;
        int length = 0;
        std::span<const GridVector> Nodes() const { return std::span(nodes).first(length); }
    };

    void DropTile(PlaceHolder& cell);
    Path EvaluatePath(const PlaceHolder& cell) const;
    const PlaceHolder* GetNextPathNode(GridVector v) const;
    int FallTicks(GridVector from, std::span<const GridVector> path, bool isCage) const;
    int BounceTicks(double speed) const;

    void UpdateBufferRefillableRecipients();
    bool IsRefillingComplete() const;
    bool RefillBuffer();  // whether any tile came
    bool CreateBufferedTile(PlaceHolder& spawn);

    double dropDelay = 0;
    int landedTick = 0;
    std::vector<Tile*> fallingTiles;
    std::vector<PlaceHolder*> refillablePlaceHolders;
};
