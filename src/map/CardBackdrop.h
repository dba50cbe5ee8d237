// The picture behind a creature's feet: its island in small, in the colours of its world.
#pragma once

#include "engine/draw/Sprite.h"

class LevelScenery;

class CardBackdrop : public Component {
  public:
    // Around a creature that is not free yet everything is pale.
    void Show(const LevelScenery& scenery, int island, bool isHazy);

    static void Describe(Class<CardBackdrop>& c);

  private:
    Handle<Sprite> sky;
    Handle<Sprite> cloud;
    Handle<Sprite> sea;
    Handle<Sprite> shore;
    Handle<Sprite> landmark;
    Handle<Sprite> plant;
};
