// A component of which the game has one, found by its class: the managers.
//
//     class PrePooler : public SingleInstance<PrePooler> { ... };
//     void PrePooler::OnCreate() { if (!ClaimInstance()) return; ... }
#pragma once

#include "engine/base/Log.h"
#include "engine/object/World.h"

template <class T>
class SingleInstance : public Component {
  public:
    // None, and a line in the log, where the scene has none.
    static T* Instance() {
        if (!instance) instance = World::FindFirst<T>();
        if (!instance) Log::Error("There is no ", ClassOf<T>().Name());
        return instance.Get();
    }
    static bool HasInstance() { return static_cast<bool>(instance); }

  protected:
    // A second one destroys its object.
    bool ClaimInstance() {
        if (instance && instance.Get() != this) {
            Log::Warning("There is a second ", ClassOf<T>().Name(), ": \"", Host().Name(), "\"");
            Destroy();
            return false;
        }
        instance = static_cast<T*>(this);
        return true;
    }

  private:
    static inline Handle<T> instance;
};
