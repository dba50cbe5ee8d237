// The picture of somebody, by the id at the social network. Who has none gets one that suits everybody.
#pragma once

#include <string>

#include "engine/draw/Sprite.h"

class Portrait : public Component {
  public:
    Handle<Sprite> picture;

    void Show(const std::string& facebookId);
    static void Describe(Class<Portrait>& c) { c.Field("picture", &Portrait::picture); }

  private:
    std::string shown;
};
