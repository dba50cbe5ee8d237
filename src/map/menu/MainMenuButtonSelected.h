// A button of the footer, with a look for the screen that shows.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class MainMenuButtonSelected : public Component {
  public:
    void SetSelected(bool selected);
    bool Selected() const { return _selected; }

    void OnEnable() override { SetSelected(_selected); }
    static void Describe(Class<MainMenuButtonSelected>& c);

  private:
    bool _selected = false;
    Handle<Object> _background;
    Handle<Object> _background_selected;
    Handle<Object> _icon;
    Handle<Object> _icon_selected;
};
