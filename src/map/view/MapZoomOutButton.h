// Shows the whole width of the map, or the place to play again.
#pragma once

#include "engine/draw/Sprite.h"

class MapZoomOutButton : public Component {
  public:
    Handle<Sprite> icon;

    void OnClick();

    void OnCreate() override;
    static void Describe(Class<MapZoomOutButton>& c);

  private:
    void OnMapZoomedIn() { Show(true); }
    void OnMapZoomedOut() { Show(false); }
    void Show(bool newIsZoomedIn);

    bool isZoomedIn = true;
};
