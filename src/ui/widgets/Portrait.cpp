#include "ui/widgets/Portrait.h"

#include "ports/Port.h"
#include "ports/SocialPort.h"

static const Registered<Portrait> registered("Portrait");

void Portrait::Show(const std::string& facebookId) {
    if (shown == facebookId) return;
    shown = facebookId;
    picture->image = "avatarNobody";
    if (facebookId.empty()) return;
    const Handle<Portrait> self = *this;
    Port<SocialPort>::Get().GetFacebookProfilePicture(facebookId, [self, facebookId](bool hasCome, const Image& image) {
        if (hasCome && self && self->shown == facebookId) self->picture->image = image;
    });
}
