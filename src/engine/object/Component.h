// What gives an object its behaviour. Override the steps that the component needs.
#pragma once

#include "engine/object/Handle.h"
#include "engine/time/Routine.h"

class ClassInfo;
class Object;

class Component : public Tracked {
  public:
    ~Component() override;

    // The object that it is attached to.
    Object& Host() const { return *host; }
    const ClassInfo& Info() const { return *classInfo; }

    // Switched on and its object active. A disabled component gets no steps; its routines go on.
    bool IsRunning() const { return isRunning; }
    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);

    // On an inactive object nothing starts.
    RoutineId Start(Routine routine);
    void Stop(RoutineId routine) { routines.Stop(routine); }
    void StopAll() { routines.StopAll(); }

    // Destroys the whole object at the end of the frame; Remove() only this component.
    void Destroy();
    void Remove();

    // Once, at the object's first activation.
    virtual void OnCreate() {}
    // Inside the call that switches the object or the component.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Before the first per-frame step; all creations of a scene have run by then.
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}   // after everybody's update, routines and animation
    virtual void OnFixedUpdate() {}  // every World::fixedStep of game time
    // Only where OnCreate has run.
    virtual void OnDestroy() {}

    virtual void OnApplicationPause(bool /*isPaused*/) {}
    virtual void OnApplicationFocus(bool /*hasFocus*/) {}
    virtual void OnApplicationQuit() {}
    virtual void OnLowMemory() {}

  protected:
    Component();

  private:
    friend class Object;
    friend class World;

    void Create();
    void Switch(bool running);

    Object* host = nullptr;
    const ClassInfo* classInfo = nullptr;
    RoutineOwner routines;
    bool isEnabled = true;
    bool isCreated = false;
    bool isRunning = false;
    bool isStarted = false;
    bool isListed = false;  // among those that are stepped
    bool isDestroyed = false;
};
