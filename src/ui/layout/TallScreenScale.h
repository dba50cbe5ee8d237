// Makes its object larger on tall screens, where there is room.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class TallScreenScale : public Component {
  public:
    float least = 1;  // where the screen is no taller than 9:16
    float most = 1.2f;

    void OnEnable() override { OnLateUpdate(); }
    void OnLateUpdate() override;
    static void Describe(Class<TallScreenScale>& c);
};
