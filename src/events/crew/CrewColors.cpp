/*
 * Sets the gradient once per enabling, from the theme of that moment; without an active crew the
 * sprite stays untouched.
 */
#include "events/crew/CrewColors.h"

#include "engine/draw/Sprite.h"
#include "events/crew/CrewEventManager.h"

REGISTER(CrewColors);

void CrewColors::OnEnable() {
    const CrewEventManager* crew = CrewEventManager::Find();
    if (!crew || !crew->Is_active()) return;
    const auto& [top, bottom] = ColorsOf(crew->Theme()).colors;
    Host().Get<Sprite>()->SetGradient(top, bottom);
}
