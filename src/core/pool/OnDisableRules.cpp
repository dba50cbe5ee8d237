/*
 * Turns the switching off of an object into PoolObject::Despawn or Destroy.
 */
#include "core/pool/OnDisableRules.h"

#include "core/App.h"
#include "core/pool/PoolObject.h"

static const Registered<DespawnOnDisable> registeredDespawn("DespawnOnDisable");
static const Registered<DestroyOnDisable> registeredDestroy("DestroyOnDisable");

void DespawnOnDisable::OnDisable() {
    if (App::isQuitting) return;
    // When a despawn is itself what switches the object off, its flag has already fallen and this
    // call does nothing.
    if (PoolObject* pooled = Host().Get<PoolObject>()) pooled->Despawn();
}

void DestroyOnDisable::OnDisable() {
    if (!App::isQuitting) Destroy();
}
