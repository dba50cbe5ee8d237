// Lets the pieces of a title slide to their places whenever it is shown.
#pragma once

#include <vector>

#include "engine/object/Object.h"

class MenuTitleAnimation : public Component {
  public:
    std::vector<Handle<Object>> parts;
    std::vector<Vec2> hiddenPositions;  // of each part
    std::vector<float> delays;          // seconds

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<MenuTitleAnimation>& c);

  private:
    std::vector<Vec2> _originalPositions;
};
