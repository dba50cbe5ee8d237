// A line of foam that ripples. All lines on one wave show the same shape, computed once a frame.
#pragma once

#include "engine/object/Object.h"

class Mesh;

class SingleSineModifierShared : public Component {
  public:
    static constexpr int NUM_OF_COLUMNS = 51;
    static constexpr int NUM_OF_ROWS = 2;
    static constexpr float START_ALPHA = 0.25f;

    int appearColumnIndex = 10;
    int startFadingColumnIndex = 17;
    int endFadingColumnIndex = 38;
    int phasorId = 0;

    float AlphaOfColumn(int column) const;

    void OnStart() override;
    void OnUpdate() override;
    static void Describe(Class<SingleSineModifierShared>& c);

  private:
    Handle<Mesh> mesh;
};
