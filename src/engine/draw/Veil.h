// The dark coat between a dialog and the world. While it stands there, the world goes on below it softly out of focus:
// in half its size and some ten times a second, which spares a phone most of the work.
#pragma once

#include "engine/draw/Sprite.h"

class Veil : public Sprite {
  public:
    bool IsVeil() const override { return true; }
    static void Describe(Class<Veil>& c) { c.Include<Sprite>(); }
};
