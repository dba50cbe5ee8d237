/*
 * Dresses the dancers as the creatures active in the level's crowd, each time the component is
 * enabled. The n-th active creature lends mask and tribe to the n-th dancer. Dancers left over are
 * switched off, and without a crowd that is all of them.
 */
#include "play/crowd/ShoreDancers.h"

#include "engine/object/World.h"
#include "play/crowd/InGameCharacterController.h"

REGISTER(ShoreDancers);

void ShoreDancers::Describe(Class<ShoreDancers>& c) { c.Field("dancers", &ShoreDancers::dancers); }

// To be called after OnEnable, which sets the active state of every dancer anew. False changes
// nothing and brings no hidden dancer back.
void ShoreDancers::KeepMiddleFree(bool isTaken) const {
    constexpr std::size_t atTheSides = 2;
    for (std::size_t i = atTheSides; isTaken && i < dancers.size(); ++i) dancers[i]->Host().SetActive(false);
}

void ShoreDancers::OnEnable() {
    const auto* crowd = World::FindFirst<InGameCharacterController>();
    std::vector<const InGameCharacter*> guests;
    for (std::size_t i = 0; crowd && i < crowd->characters.size(); ++i) {
        if (crowd->characters[i]->Host().IsActiveSelf()) guests.push_back(crowd->characters[i].Get());
    }
    for (std::size_t i = 0; i < dancers.size(); ++i) {
        dancers[i]->Host().SetActive(i < guests.size());
        if (i >= guests.size()) continue;
        dancers[i]->SetMaskAndDisableRandomMaskChoosing(guests[i]->maskIndex, guests[i]->TribeNumber());
    }
}
