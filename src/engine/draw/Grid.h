// Sets out the active children of its object in rows, from the upper left; their order is the tree's.
#pragma once

#include "engine/object/Object.h"

class Grid : public Component {
  public:
    Vec2 cell{100, 100};
    int columns = 1;  // zero: all in one row
    bool isRightToLeft = false;
    bool isCentered = true;  // each row around the object, rather than beginning at it

    int RowCount() const;
    Vec2 Size() const;
    void Arrange();

    void OnEnable() override { Arrange(); }
    void OnLateUpdate() override { Arrange(); }
    static void Describe(Class<Grid>& c);

  private:
    int ChildCount() const;
};
