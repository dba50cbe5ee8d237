/*
 * Keeps the root objects and runs the callbacks of components from queues, all in one shared state
 * made on first use. QueueStart and QueueSteps enter components; RunStarts calls OnStart, and the
 * update passes skip whoever has not started, so a component gets no update before its start.
 * Destruction has two stages: Doom only notes the victim, and DeleteDestroyed ends it later.
 * Forget then takes the pointers out of the lists.
 */
#include "engine/object/World.h"

#include <algorithm>

namespace {

struct State {
    std::vector<Object*> roots;
    unsigned version = 1;
    Object* sceneRoot = nullptr;
    Object* persistentRoot = nullptr;
    // Handles rather than pointers, because Forget does not clean this list: one that died before
    // its start is noticed when Get gives null.
    std::vector<Handle<Component>> starts;
    std::vector<Component*> updates;  // those that have ended leave a gap until the next pass is over
    std::vector<Component*> lateUpdates;
    std::vector<Component*> fixedUpdates;
    double unsteppedTime = 0;  // less than a fixed step
    std::vector<Object*> doomedObjects;
    std::vector<Component*> doomedComponents;
};

State& The() {
    static State& state = *new State;  // static objects may still ask while the process ends
    return state;
}

// Components that begin to be stepped during the pass are appended and wait for the next frame.
template <class Step>
void StepAll(std::vector<Component*>& list, const Step& step) {
    // Goes by index, since a step may append to the list and move its storage. Gaps are erased
    // only after the loop, as the places must not shift during it.
    for (std::size_t i = 0, count = list.size(); i < count; ++i) {
        if (list[i]) step(*list[i]);
    }
    std::erase(list, nullptr);
}

}  // namespace

Object& World::MakeRoot(std::string name, bool active) {
    Object* root = new Object(std::move(name));
    root->isActiveSelf = root->isActive = active;
    The().roots.push_back(root);
    return *root;
}

Object& World::SceneRoot() {
    // Made on first demand, and again after Forget has cleared the pointer of a root that ended.
    if (!The().sceneRoot) The().sceneRoot = &MakeRoot("scene");
    return *The().sceneRoot;
}

void World::SetSceneRoot(Object& root) { The().sceneRoot = &root; }

Object& World::PersistentRoot() {
    if (!The().persistentRoot) The().persistentRoot = &MakeRoot("persistent");
    return *The().persistentRoot;
}

std::vector<Object*> World::Roots() { return The().roots; }
// The list itself and not a copy, so no root may be added or removed while someone loops over it.
const std::vector<Object*>& World::LiveRoots() { return The().roots; }

Object* World::Find(std::string_view name, Search search) {
    const Object* found = nullptr;
    const auto matches = [&](const Object& object) {
        if (object.name != name) return false;
        found = &object;
        return true;
    };
    for (const Object* root : The().roots) {
        // A match returns true, which ends the visit and then this loop, so the first match in the
        // order of the roots wins. Without one the result is null.
        if (root->Visit(search, matches)) break;
    }
    return const_cast<Object*>(found);
}

unsigned World::Version() { return The().version; }
void World::MarkChanged() { ++The().version; }

void World::QueueStart(Component& component) { The().starts.push_back(component); }

void World::QueueSteps(Component& component) {
    // Being queued again must not list a component twice, or it would be stepped twice in a pass.
    // Forget asks the same flag before it searches the lists.
    if (component.isListed) return;
    component.isListed = true;
    const ClassInfo& info = component.Info();
    if (info.updates) The().updates.push_back(&component);
    if (info.updatesLate) The().lateUpdates.push_back(&component);
    if (info.updatesFixed) The().fixedUpdates.push_back(&component);
}

void World::RunStarts() {
    std::vector<Handle<Component>>& starts = The().starts;
    for (std::size_t i = 0; i < starts.size(); ++i) {  // a start may wake others, which start now too
        Component* component = starts[i].Get();
        if (!component || component->isStarted || !component->isRunning) continue;
        // Set before the callback, so that a second entry of the same component in the queue is
        // skipped.
        component->isStarted = true;
        Guarded(*component, "OnStart", [component] { component->OnStart(); });
    }
    // Drops those skipped for not running as well; they start only if they are queued again.
    starts.clear();
}

void World::FixedUpdate(double seconds) {
    double& due = The().unsteppedTime;
    // What is left over stays in the state for the next call: 0.015 left and 0.03 new make 0.045,
    // which gives two steps of 0.02 and leaves 0.005.
    for (due += seconds; due >= fixedStep; due -= fixedStep) {
        StepAll(The().fixedUpdates, [](Component& component) {
            if (!component.isRunning || !component.isStarted || component.isDestroyed) return;
            Guarded(component, "OnFixedUpdate", [&component] { component.OnFixedUpdate(); });
        });
    }
}

void World::Update() {
    StepAll(The().updates, [](Component& component) {
        // Switched off components stay in the list, and destroyed ones do until they are deleted,
        // so the flags are asked each time.
        if (!component.isRunning || !component.isStarted || component.isDestroyed) return;
        Guarded(component, "OnUpdate", [&component] { component.OnUpdate(); });
    });
}

void World::LateUpdate() {
    StepAll(The().lateUpdates, [](Component& component) {
        if (!component.isRunning || !component.isStarted || component.isDestroyed) return;
        Guarded(component, "OnLateUpdate", [&component] { component.OnLateUpdate(); });
    });
}

void World::Doom(Object& object) { The().doomedObjects.push_back(&object); }
void World::Doom(Component& component) { The().doomedComponents.push_back(&component); }

void World::DeleteDestroyed() {
    State& state = The();
    // Both lists are looked at anew in each round, so what is doomed during a deletion goes in the
    // same call. Components go first.
    while (!state.doomedComponents.empty() || !state.doomedObjects.empty()) {
        if (!state.doomedComponents.empty()) {
            Component* component = state.doomedComponents.back();
            state.doomedComponents.pop_back();
            component->host->Detach(*component);
        } else {
            state.doomedObjects.front()->DestroyNow();  // takes itself off the list
        }
    }
}

// Called while the object's memory is still there.
void World::Forget(Object& object) {
    State& state = The();
    if (object.isDestroyed) std::erase(state.doomedObjects, &object);
    if (!object.parent) std::erase(state.roots, &object);
    if (state.sceneRoot == &object) state.sceneRoot = nullptr;
    if (state.persistentRoot == &object) state.persistentRoot = nullptr;
}

void World::Forget(Component& component) {
    State& state = The();
    if (component.isDestroyed) std::erase(state.doomedComponents, &component);
    if (!component.isListed) return;
    const ClassInfo& info = component.Info();
    // Forget may run in the middle of StepAll. Erasing there would shift the later entries and one
    // would miss its step, so a null takes the place. The class flags choose the same lists as in
    // QueueSteps.
    Component* const gap = nullptr;
    if (info.updates) std::ranges::replace(state.updates, &component, gap);
    if (info.updatesLate) std::ranges::replace(state.lateUpdates, &component, gap);
    if (info.updatesFixed) std::ranges::replace(state.fixedUpdates, &component, gap);
}

// Gathers the components before Tell calls any of them, so that a callback which adds objects does
// not disturb the visit.
std::vector<Component*> World::AllCreated() {
    std::vector<Component*> all;
    for (const Object* root : The().roots) {
        root->Visit(Search::All, [&all](const Object& object) {
            for (const auto& component : object.components) {
                if (component->isCreated) all.push_back(component.get());
            }
            return false;
        });
    }
    return all;
}

// The loop ends because each root takes itself off the list through Forget; roots made meanwhile
// go too. The version is not set back, so that a number remembered from the old world does not
// come up again at once.
void World::Clear() {
    State& state = The();
    while (!state.roots.empty()) state.roots.back()->DestroyNow();
    state.starts.clear();
    state.unsteppedTime = 0;
}
