// Shows a picture from a server on the sprite beside it, as large as fits into the sprite's size. Until it is here, and
// where it never comes, the sprite keeps the picture that its template gave it.
//
//     { "name": "picture", "components": [{ "type": "Sprite", "image": "liveOpsMapIcon", "size": [150, 150] },
//                                         { "type": "RemoteImage" }] }
//     picture->Show(post.icon);  // by its address
#pragma once

#include <string>

#include "core/downloads/RemotePicture.h"
#include "engine/object/ClassInfo.h"

class RemoteImage : public Component {
  public:
    void Show(const std::string& url);

  private:
    void Take(const std::string& wanted, const PictureRef& newPicture);

    std::string wantedName;
    PictureRef picture;
    Vec2 room;  // that the template gives it
};
