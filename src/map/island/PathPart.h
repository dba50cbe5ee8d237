// A stepping place in the water between two islands: one of several, never one of the last three that were shown.
#pragma once

#include <array>
#include <vector>

#include "engine/object/Object.h"

class PathPart : public Component {
  public:
    std::vector<Handle<Object>> parts;

    void Initialize();
    static bool IsInRandomIndices(int index);

    static void Describe(Class<PathPart>& c);

  private:
    static inline std::array<int, 3> lastRandomIndices{};
    static inline std::size_t lastRandomIndicesIndex = 0;
};
