/*
 * Lets an instance return itself to its pool, at once or after a delay, and fetch a sibling from
 * it.
 */
#include "core/pool/PoolObject.h"

#include <utility>

#include "core/pool/Pool.h"

REGISTER(PoolObject);

PoolObject& PoolObject::GetClone(const std::function<void(PoolObject&)>& initialiser) {
    PoolObject& clone = pool->Spawn(true, initialiser);
    Object& place = clone.Host();
    // The initialiser and OnSpawnMsg have already run by now, so a parent or place they set is
    // overwritten here.
    place.SetParent(Host().Parent());
    place.SetPosition(Host().Position());
    place.SetScale(Host().Scale());
    place.SetRotation(Host().Rotation());
    return clone;
}

// The flag falls first: going to rest may ask for this again.
void PoolObject::Despawn() {
    if (std::exchange(isSpawned, false) && pool) pool->Despawn(*this);
}

void PoolObject::Despawn(float delay) { Start(DespawnLater(delay)); }

Routine PoolObject::DespawnLater(float delay) {
    co_await Seconds(delay);
    Despawn();
}
