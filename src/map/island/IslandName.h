// The banner with an island's name, as wide as the name, and the stars that were won there.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "map/PinchPan.h"

class IslandName : public Component {
  public:
    Handle<Sprite> singleLineBanner;
    Handle<Sprite> doubleLineBanner;
    Handle<Label> label;
    float sizeOffset = 90;  // beside the text
    int islandNumber = 0;
    Rect land;  // in units of the map

    void Refresh();

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Class<IslandName>& c);

  private:
    Handle<PinchPan> camera;
    float width = 0;
};

class IslandStarsInfo : public Component {
  public:
    Handle<Label> label;

    // Nobody counts stars where no level was won yet.
    void Show(int island);

    static void Describe(Class<IslandStarsInfo>& c);
};
