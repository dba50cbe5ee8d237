// The picture of somebody, by the id at the social network. Who has none gets one that suits everybody.
#pragma once

#include <string>

#include "core/downloads/RemotePicture.h"
#include "engine/draw/Sprite.h"

class Portrait : public Component {
  public:
    Handle<Sprite> picture;

    void Show(const std::string& facebookId);
    void ShowFrom(const std::string& url);
    static void Describe(Class<Portrait>& c) { c.Field("picture", &Portrait::picture); }

  private:
    bool Expect(const std::string& wanted);

    std::string shown;
    PictureRef kept;  // for as long as it shows
};
