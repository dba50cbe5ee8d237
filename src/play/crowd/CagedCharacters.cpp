#include "play/crowd/CagedCharacters.h"

#include <algorithm>
#include <utility>

#include "board/grid/PlaceHolder.h"
#include "core/pool/Pool.h"
#include "engine/object/World.h"
#include "play/board/BoardLayout.h"
#include "play/board/BoardView.h"
#include "play/crowd/InGameCharacterController.h"

REGISTER(CagedCharacters);

// Tiles are numbered anew: a cage of the last level would follow one of this level's.
void CagedCharacters::EnteredState(TilePuzzleStateID state) {
    if (state != TilePuzzleStateID::PrefillTiles) return;
    for (const auto& cage : std::exchange(cages, {})) {
        if (cage && cage->IsSpawned()) cage->TakeAway();
    }
}

void CagedCharacters::CreatedNewTile(const Tile& tile) {
    Pool* pool = tile.IsCage() ? Pool::Get("play/cage") : nullptr;
    if (!pool) return;
    auto& cage = pool->Spawn<BringToBottomTileView>();
    cage.Host().SetParent(&Host());
    const GridVector highest{tile.currentHolder->gridCoord.x, PuzzleGrid::rows - 1};
    cage.Arrive(tile.id, BoardLayout::PlaceOf(highest));
    cages.push_back(cage);
}

// The tile's picture still knows the way that the cage is on.
void CagedCharacters::TileLeft(const Tile& tile, TileExit exit) {
    const auto found = std::ranges::find_if(cages, [&](const auto& cage) { return cage && cage->TileId() == tile.id; });
    if (found == cages.end()) return;
    const TileView* view = Host().Get<BoardView>()->ViewOf(tile);
    const bool isFree = exit == TileExit::FreedByFall || exit == TileExit::FreedBySwap;
    view&& isFree ? (*found)->Free(view->motion, HeightOfShore()) : (*found)->TakeAway();
}

// Where the others stand, and half a cage above.
float CagedCharacters::HeightOfShore() const {
    constexpr float halfCage = 76;
    const auto* crowd = World::FindFirst<InGameCharacterController>();
    return crowd ? Host().ToLocal(crowd->Host().WorldPosition()).y + halfCage : -2 * BoardLayout::halfBoard;
}

void CagedCharacters::OnLateUpdate() {
    const BoardView* board = Host().Get<BoardView>();
    std::erase_if(cages, [](const auto& cage) { return !cage || !cage->IsSpawned(); });
    for (const auto& cage : cages) {
        if (cage->IsFreed()) continue;
        const TileView* view = board->ViewOf(cage->TileId());
        view ? cage->Follow(*view) : cage->TakeAway();  // its level is gone
    }
}
