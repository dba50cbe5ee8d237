// What lies in the sea beside the islands: islets, ships, whales. It rocks on the waves.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "map/MapLayout.h"

class PinchPan;

class MapScenery : public Drawable {
  public:
    void OnStart() override;
    const Affine& Place() const override;
    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    static void Describe(Class<MapScenery>& c);

  private:
    Handle<const PinchPan> camera;
    std::vector<Scenery> things;
};
