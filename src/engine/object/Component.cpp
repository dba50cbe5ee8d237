/*
 * Carries a component through creation, switching and removal. The state flags change before the
 * matching hook runs, so a hook that leads back here doesn't run twice.
 */
#include "engine/object/Component.h"

#include "engine/object/Guarded.h"
#include "engine/object/Object.h"
#include "engine/object/World.h"
#include "engine/time/RoutineRunner.h"

Component::Component() : routines(RoutineRunner::Game()) {}

Component::~Component() {
    if (classInfo) World::Forget(*this);
}

void Component::Create() {
    if (isCreated) return;
    isCreated = true;
    Guarded(*this, "OnCreate", [this] { OnCreate(); });
}

void Component::Switch(bool running) {
    if (isRunning == running) return;
    isRunning = running;
    World::MarkChanged();
    if (!running) {
        Guarded(*this, "OnDisable", [this] { OnDisable(); });
        return;
    }
    // Queued before OnEnable runs, and again at each switching on until it has started.
    if (!isStarted) World::QueueStart(*this);
    World::QueueSteps(*this);
    Guarded(*this, "OnEnable", [this] { OnEnable(); });
}

void Component::SetEnabled(bool enabled) {
    isEnabled = enabled;
    // Before creation only the wish is stored.
    if (isCreated) Switch(enabled && host->IsActive());
}

RoutineId Component::Start(Routine routine) {
    if (!host->IsActive()) return {};
    return routines.Start(std::move(routine));
}

void Component::Destroy() { host->Destroy(); }

void Component::Remove() {
    if (isDestroyed) return;
    isDestroyed = true;
    // The steps below run once, however often removal is asked for.
    Forget();
    StopAll();
    World::Doom(*this);
}
