// Instances of one template, kept for the next use instead of being destroyed. Each pool is a component of
// the object under "Pools" that holds what is not in use, and lives for the whole run.
//
//     Pool* popups = Pool::Get("prefabs/scorePopup", 10);
//     popups->Spawn<ScorePopup>([&](ScorePopup& popup) { popup.Show(points); });
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "core/pool/PoolObject.h"

class Pool : public Component {
  public:
    // Made with that many instances where there is none yet.
    static Pool& Get(PoolObject& original, int initialQuantity = 1);
    // Of a template file; none where it can't be made or its root is no PoolObject.
    static Pool* Get(std::string_view templateName, int initialQuantity = 1);

    // The one that has rested longest; without any, a new one. It stays under the pool until it is given a
    // parent. The initialiser runs before the instance hears OnSpawnMsg.
    template <class T = PoolObject>
    T& Spawn(const std::function<void(T&)>& initialiser = {}) {
        return Spawn(false, initialiser);
    }
    template <class T = PoolObject>
    T& Spawn(bool isForCloning, const std::function<void(T&)>& initialiser) {
        T& instance = static_cast<T&>(Take(isForCloning));
        if (initialiser) initialiser(instance);
        instance.Host().Broadcast("OnSpawnMsg");
        return instance;
    }
    void Despawn(PoolObject& instance);

    void Add(int index);  // one more instance, resting
    void OnLowMemory() override;  // those at rest go
    int InactiveCount() const { return static_cast<int>(inactiveObjects.size()); }

  private:
    static Pool* Find(std::string_view templateName);
    static Pool& Make(PoolObject& original, std::string_view templateName);
    PoolObject& Take(bool isForCloning);

    Handle<PoolObject> original;
    std::vector<Handle<PoolObject>> inactiveObjects;
    std::vector<Handle<PoolObject>> activeObjects;
};
