#include "ui/widgets/Portrait.h"

#include "core/downloads/ImageManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"

static const Registered<Portrait> registered("Portrait");

// Until it comes, and where none does, there is the picture of nobody, as large.
bool Portrait::Expect(const std::string& wanted) {
    if (shown == wanted) return false;
    shown = wanted;
    picture->image = "avatarNobody";
    kept.reset();
    return !wanted.empty();
}

void Portrait::Show(const std::string& facebookId) {
    if (!Expect(facebookId)) return;
    const Handle<Portrait> self = *this;
    Port<SocialPort>::Get().GetFacebookProfilePicture(facebookId, [self, facebookId](bool hasCome, const Image& image) {
        if (hasCome && self && self->shown == facebookId) self->picture->image = image;
    });
}

void Portrait::ShowFrom(const std::string& url) {
    if (!Expect(url)) return;
    ImageManager::Instance().GetImage(url, [self = Handle(this), url](bool isGood, const PictureRef& newPicture) {
        if (!isGood || !self || self->shown != url) return;
        self->kept = newPicture;
        self->picture->image = newPicture->image;
    });
}
