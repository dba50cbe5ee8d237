/*
 * Hands the children the share of real time that the game clock left out, so at half speed 0.02
 * real seconds give them the missing 0.01.
 */
#include "ui/effects/AwakeInPause.h"

#include "engine/animation/Animation.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "ui/effects/Sway.h"

REGISTER(AwakeInPause);

void AwakeInPause::OnUpdate() {
    const float missing = Clock::UnscaledDelta() - Clock::Delta();
    if (missing <= 0) return;
    for (Animation* figure : Host().GetAllInChildren<Animation>()) figure->Advance(missing);
    ParticleSystem::AdvanceBelow(Host(), missing);
    for (Sway* swaying : Host().GetAllInChildren<Sway>()) swaying->ahead += missing;
}
