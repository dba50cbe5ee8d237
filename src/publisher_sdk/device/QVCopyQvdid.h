// For those who help players: in the first seconds, taps at the four corners, clockwise from the upper left one, copy
// the device's id.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/object/ClassInfo.h"

namespace Quorvane {

class QVCopyQvdid : public Component {
  public:
    enum class Corners { None, TopLeft, TopRight, BottomLeft, BottomRight };

    void OnStart() override;
    void OnUpdate() override;

    static Corners CheckInputPosition(Vec2 position);
    void CheckPatternInput(Corners corner);

  private:
    static constexpr float minDistance = 425;  // pixels
    static constexpr double destroyTime = 15;

    Routine Leave();
    std::size_t curCorner = 0;  // the next one expected
};

}  // namespace Quorvane
