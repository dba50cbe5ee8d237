#include "creatures/Dozing.h"

#include "creatures/CharacterMaskSetter.h"
#include "creatures/CreatureFace.h"

static const Registered<Dozing> registered("Dozing");

void Dozing::OnStart() { Host().Get<CharacterMaskSetter>()->Face().SetEyesMsg("closed"); }
