// What counts for an objective flies from the board to where it is counted.
#pragma once

#include <array>
#include <vector>

#include "board/LevelListener.h"
#include "board/grid/Tile.h"
#include "core/tween/Easing.h"
#include "engine/draw/Drawable.h"

class ObjectiveFlights : public Drawable, public LevelListener {
  public:
    void EnteredState(TilePuzzleStateID state) override;
    void RemovedColouredTile(const Tile& tile) override;
    void ActivatedSpecialTile(const Tile& tile) override;
    void WordAccepted(std::string_view word) override;
    void ObjectiveChanged(int index) override;

    // The golden ones of the accepted word fly to a place in the world. How many there are.
    int SendGoldenLetters(Vec2 place);
    static constexpr float secondsOfGoldenFlight = 1.8f;  // with the way back to the board before it

    // Until what counts for such an objective has arrived.
    static float SecondsOfFlight(LevelObjectiveType type);
    std::size_t Count() const { return flights.size(); }

    void OnUpdate() override;
    void Draw(Batcher& batcher) override;
    Rect Bounds() override { return {}; }
    static void Describe(Class<ObjectiveFlights>& c);

  private:
    struct Flight {
        Tile tile;
        Vec2 from;
        Vec2 to;
        std::array<Ease, 2> eases;  // one for each axis: no two take the same way
        float age = 0;
    };
    static Affine PoseOf(const Flight& flight, float age);
    void Fly(const Tile& tile, int objective);
    void FlyTo(LevelObjectiveType type, const Tile& tile);

    std::vector<Flight> flights;
    std::vector<Tile> word;  // the letters of the last accepted one
};
