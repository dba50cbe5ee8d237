// The winding way through an island's levels and on to the next island.
#pragma once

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

    std::vector<Vec2> dots;
    std::vector<Footing> footings;  // beside `dots`
    std::vector<float> strengths;   // of the path there
    std::vector<std::size_t> stopDots;
    float away = 0;
};
