// The winding way through an island's levels and on to the next island.
#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/draw/Drawable.h"

// What lies where the way leads along: on a meadow nobody sees it.
enum class Footing { Path, Meadow, Water };

class MapPath : public Drawable {
  public:
    // How far the player has come, counted in stops. The stretch on the next island shows only as far.
    float reached = 0;

    // The last stops, from `firstAway`, lie on the way to the next island.
    void Lead(const std::vector<Vec2>& stops, int firstAway,
              const std::function<Footing(Vec2 place, bool isAway)>& footingAt);
    // Where to step on the way through the water: at least three places.
    std::vector<Vec2> SteppingPlaces() const;
    Vec2 At(float stop) const;
    float LastStop() const { return static_cast<float>(stopDots.size()) - 1; }
    float DistanceTo(Vec2 place) const;

    void Draw(Batcher& batcher) override;
    Rect Bounds() override;

  private:
    void FadeTowardsEnds();
    float StopOfDot(std::size_t dot) const;
    bool IsReached(std::size_t dot) const { return StopOfDot(dot) <= reached + 0.001f; }
    bool IsShown(std::size_t dot) const { return StopOfDot(dot) <= std::max(away, reached) + 0.001f; }

    void DrawFromAfar(Batcher& batcher) const;
    Vec2 AsideAt(std::size_t dot) const;  // from the middle of the track to its left edge
    void DrawTrack(Batcher& batcher, std::size_t from, std::size_t to) const;
    void DrawStone(Batcher& batcher, std::size_t dot) const;
    void DrawWithStones(Batcher& batcher, std::size_t from, std::size_t to) const;

    std::vector<Vec2> dots;
    std::vector<Footing> footings;  // beside `dots`
    std::vector<float> strengths;   // of the path there
    std::vector<std::size_t> stopDots;
    float away = 0;
};
