// The winding way through an island's levels and on to the next island.
#pragma once

#include <functional>
#include <vector>

#include "engine/draw/Drawable.h"

class MapPath : public Drawable {
  public:
    // How far the player has come, counted in stops. The stretch on the next island shows only as far.
    float reached = 0;

    // The last stops, from `firstAway`, lie on the way to the next island. In the water there is no path.
    void Lead(const std::vector<Vec2>& stops, int firstAway, const std::function<bool(Vec2)>& isLand);
    // Where to step on the way through the water: at least three places.
    std::vector<Vec2> SteppingPlaces() const;
    Vec2 At(float stop) const;
    float LastStop() const { return static_cast<float>(stopDots.size()) - 1; }
    float DistanceTo(Vec2 place) const;

    void Draw(Batcher& batcher) override;
    Rect Bounds() override;

  private:
    float StopOfDot(std::size_t dot) const;

    std::vector<Vec2> dots;
    std::vector<bool> isOnLand;  // beside `dots`
    std::vector<std::size_t> stopDots;
    float away = 0;
};
