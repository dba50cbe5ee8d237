// The picture of somebody, by the id at the social network. Who has none gets one that suits everybody; it is there at
// once, and the own picture grows out of it when it arrives.
#pragma once

#include <string>

#include "core/downloads/RemotePicture.h"
#include "engine/draw/Sprite.h"

class Portrait : public Component {
  public:
    void Show(const std::string& facebookId);
    void ShowFrom(const std::string& address);

    void OnEnable() override;
    static void Describe(Class<Portrait>& c);

  private:
    void Take(const PictureRef& newPhoto);
    void SetSeen(float share);

    Handle<Sprite> picture;
    Handle<Object> nobody;  // below it

    std::string shown;  // its address
    PictureRef photo;
    bool isAsking = false;  // what is known comes within the question
};
