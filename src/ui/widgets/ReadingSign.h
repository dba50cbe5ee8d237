// A sign that looks towards what is read next, as the question mark does: drawn for the left, mirrored in Arabic.
#pragma once

#include "engine/object/ClassInfo.h"

class ReadingSign : public Component {
  public:
    void OnStart() override;
    void OnDestroy() override;

  private:
    void Turn();

    int callback = 0;
};
