// A row laid out for Arabic, from the right; other languages see it mirrored, each child whole.
#pragma once

#include "engine/object/ClassInfo.h"

class ReadingOrder : public Component {
  public:
    void OnStart() override;
    void OnDestroy() override;

  private:
    void Arrange();

    bool isMirrored = false;
    int callback = 0;
};
