// A row, or what hangs at the edges of the screen, laid out for Arabic, from the right. Other languages see it
// mirrored, each child whole; texts keep to the side where reading starts.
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
