// A picture that goes on, mirrored, to its left and right: so a background drawn for phones fills a wide screen.
#pragma once

#include "engine/object/ClassInfo.h"

class MirroredSides : public Component {
  public:
    void OnCreate() override;
    void Refresh();  // the picture is another one
};
