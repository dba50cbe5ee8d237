// Looks at the world from its object's place: moving, turning or shaking the object moves the picture.
#pragma once

#include <vector>

#include "engine/draw/Layer.h"
#include "engine/object/Object.h"

class Camera : public Component {
  public:
    // At least this much of the world shows, in units; a side of zero does not count.
    Vec2 reference{0, 1024};
    // The layers that it looks at. The main camera names none and sees all that no other one claims.
    std::vector<Layer> layers;

    Affine ToScreen() const;  // from world units to pixels, counted from the lower left corner
    Vec2 ToScreen(Vec2 worldPoint) const { return ToScreen() * worldPoint; }
    Vec2 ToWorld(Vec2 screenPoint) const { return ToScreen().Inverse() * screenPoint; }
    Vec2 ViewSize() const;  // in units

    // One that shows 1024 units from top to bottom stands in where the world has none.
    static Affine MainToScreen();
    static Vec2 MainViewSize();
    static Camera* Main();
    static Camera* For(Layer layer);

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<Camera>& c);
};

// Pixels for one unit where all of `reference` must show.
float PixelsPerUnit(Vec2 reference);
