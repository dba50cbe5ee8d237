// Let grids lay out their cells again when they come into view.
#pragma once

#include "engine/object/ClassInfo.h"

// All grids below, shortly after the map shows.
class UIGridReposition : public Component {
  public:
    void OnCreate() override;

  private:
    void OnViewingMap();
};

// The grid around an item that is switched on.
class UpdateGridOnEnable : public Component {
  public:
    void OnEnable() override;
};
