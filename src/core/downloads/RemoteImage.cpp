/*
 * Asks ImageManager for a picture and puts it on the sprite beside it, unless another address was
 * asked for meanwhile.
 */
#include "core/downloads/RemoteImage.h"

#include <algorithm>

#include "core/downloads/ImageManager.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Object.h"

REGISTER(RemoteImage);

void RemoteImage::Show(const std::string& url) {
    // Set for an empty address too, so that an answer still under way is dropped.
    wantedName = url;
    if (url.empty()) return;
    ImageManager::Instance().GetImage(url, [self = Handle(this), url](bool isGood, const PictureRef& newPicture) {
        if (self && isGood) self->Take(url, newPicture);
    });
}

// An answer may come when another picture is wanted already.
void RemoteImage::Take(const std::string& wanted, const PictureRef& newPicture) {
    auto* sprite = Host().Get<Sprite>();
    if (wanted != wantedName || !sprite) return;
    // Taken once, so later pictures are fitted to the same room.
    if (room == Vec2{}) room = sprite->Size();
    sprite->ShowWithin(newPicture->image, std::min(room.x, room.y));
    // The old share goes only after the sprite has the new picture.
    picture = newPicture;
}
