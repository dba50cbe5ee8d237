/*
 * Shows the picture behind an address, and another object until it arrives. Show turns an id into
 * an address, ShowFrom clears the old photo and asks ImageManager, and Take puts in the answer.
 */
#include "ui/widgets/Portrait.h"

#include "core/downloads/ImageManager.h"
#include "core/tween/MyTween.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"

REGISTER(Portrait);

void Portrait::Describe(Class<Portrait>& c) {
    c.Field("picture", &Portrait::picture);
    c.Field("nobody", &Portrait::nobody);
}

void Portrait::Show(const std::string& facebookId) { ShowFrom(Port<SocialPort>::Get().PictureAddress(facebookId)); }

void Portrait::ShowFrom(const std::string& address) {
    // The same address again keeps the photo, or the request that is under way.
    if (shown == address) return;
    shown = address;
    photo = nullptr;
    SetSeen(0);
    if (address.empty()) return;
    isAsking = true;
    ImageManager::Instance().GetImage(address, [self = Handle(this), address](bool isGood, const PictureRef& newPhoto) {
        // An answer may come when the portrait is gone or already shows another address; then it
        // is dropped.
        if (isGood && self && self->shown == address) self->Take(newPhoto);
    });
    isAsking = false;
}

void Portrait::Take(const PictureRef& newPhoto) {
    photo = newPhoto;
    picture->image = photo->image;
    SetSeen(1);
    // An answer from within GetImage, or for an inactive object, stays fully visible without the
    // fade.
    if (isAsking || !Host().IsActive()) return;
    const auto show = [this, newPhoto](float share) {
        // A fade begun for an earlier photo must not touch the present one.
        if (photo == newPhoto) SetSeen(share);
    };
    MyTween::ValueTo(*this, 0, 1, 0.25f, show, {.useRealTime = true});
}

// Hidden in the middle of it.
void Portrait::OnEnable() { SetSeen(photo ? 1 : 0); }

void Portrait::SetSeen(float share) {
    picture->color.a = share;
    picture->Host().SetActive(share > 0);
    // Between 0 and 1 both are active, and the picture covers this one little by little.
    nobody->SetActive(share < 1);
}
