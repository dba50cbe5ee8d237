/*
 * Shuts the creature's eyes through its mask's face as it starts.
 */
#include "creatures/Dozing.h"

#include "creatures/CharacterMaskSetter.h"
#include "creatures/CreatureFace.h"

REGISTER(Dozing);

void Dozing::OnStart() { Host().Get<CharacterMaskSetter>()->Face().SetEyesMsg("closed"); }
