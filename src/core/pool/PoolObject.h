// What pooled objects have at their root. A subclass with an own Describe includes this one's.
#pragma once

#include <functional>

#include "engine/object/Object.h"

class Pool;

class PoolObject : public Component {
  public:
    template <class T>
    static void Describe(Class<T>& c) {
        c.Handler("OnSpawnMsg", &PoolObject::OnSpawnMsg);
        c.Handler("Despawn", static_cast<void (PoolObject::*)()>(&PoolObject::Despawn));
    }

    // Each time that it is taken out: the place to reset itself.
    virtual void OnSpawnMsg() {}
    // Another one of the same pool, in the same place.
    virtual PoolObject& GetClone(const std::function<void(PoolObject&)>& initialiser = {});

    // Back into the pool; nothing happens where it rests already.
    void Despawn();
    void Despawn(float delay);

    bool IsSpawned() const { return isSpawned; }
    bool IsClone() const { return isClone; }

  private:
    friend class Pool;
    Routine DespawnLater(float delay);

    Handle<Pool> pool;
    bool isSpawned = false;
    bool isClone = false;
};
