// All living objects, and the steps that run over them once a frame.
#pragma once

#include <string_view>
#include <vector>

#include "engine/object/Guarded.h"
#include "engine/object/Object.h"

class World {
  public:
    static constexpr double fixedStep = 1.0 / 50;

    // New objects without a parent go under the current scene's root.
    static Object& SceneRoot();
    static void SetSceneRoot(Object& root);
    static Object& PersistentRoot();
    static Object& MakeRoot(std::string name, bool active = true);

    static Object* Find(std::string_view name, Search search = Search::Active);
    template <class T>
    static T* FindFirst(Search search = Search::All) {
        for (const Object* root : LiveRoots()) {
            if (T* found = root->GetInChildren<T>(search)) return found;
        }
        return nullptr;
    }
    static std::vector<Object*> Roots();  // as they are now, for calls that may change them

    // The steps of a frame, in the order in which the frame loop calls them.
    static void FixedUpdate(double seconds);  // as many fixed steps as have come due
    static void RunStarts();
    static void Update();
    static void LateUpdate();
    static void DeleteDestroyed();

    // Calls one of the application's callbacks on every created component: World::Tell(&Component::OnApplicationPause,
    // true).
    template <class... Parameters, class... Arguments>
    static void Tell(void (Component::*callback)(Parameters...), Arguments... arguments) {
        for (Component* component : AllCreated()) {
            Guarded(*component, "callback", [&] { (component->*callback)(arguments...); });
        }
    }

    // Grows whenever the tree or what is switched on in it changes: lists made from the tree hold until then.
    static unsigned Version();

    // Ends everything; a new world can begin.
    static void Clear();

  private:
    friend class Object;
    friend class Component;

    static const std::vector<Object*>& LiveRoots();
    static void MarkChanged();
    static std::vector<Component*> AllCreated();
    static void QueueStart(Component& component);
    static void QueueSteps(Component& component);
    static void Doom(Object& object);
    static void Doom(Component& component);
    static void Forget(Object& object);
    static void Forget(Component& component);
};
