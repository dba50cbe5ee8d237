// Base of the managers: components of which one lives for the whole run, found by its class.
//
//     class LiveManager : public SingleInstance<LiveManager> { void OnBegin() override; ... };
//     if (LiveManager::Instance()->CanPlay()) ...
#pragma once

#include "engine/base/Log.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/World.h"

void ReportMissingInstance(const std::type_info& manager);

template <class Manager>
class SingleInstance : public Component {
  public:
    // Logs an error where there is none.
    static Manager* Instance() {
        if (Manager* manager = Find()) return manager;
        ReportMissingInstance(typeid(Manager));
        return nullptr;
    }

    static Manager* Find() {
        if (!instance) instance = World::FindFirst<Manager>();
        return instance.Get();
    }

    // For lists of functions: the instance does it, where there is one.
    //     return {.name = "lives", .sign = IfThere(&LiveManager::Sign)};
    template <class Method>
    static auto IfThere(Method method) {
        return [method](auto&&... values) {
            Manager* manager = Find();
            using Answer = decltype((manager->*method)(values...));
            return manager ? (manager->*method)(values...) : Answer();
        };
    }

    // A second one destroys itself before it begins.
    void OnCreate() final {
        Manager* self = static_cast<Manager*>(this);
        if (instance && instance.Get() != self) {
            Log::Warning(Info().Name(), " Instance already exists on another gameObject. Destroying this gameObject ",
                         Host().Name());
            Destroy();
            return;
        }
        instance = self;
        isTheInstance = true;
        Host().Persist();
        OnBegin();
    }

  protected:
    virtual void OnBegin() {}
    bool IsTheInstance() const { return isTheInstance; }  // to its end, when no handle finds it any more

  private:
    static inline Handle<Manager> instance;
    bool isTheInstance = false;
};
