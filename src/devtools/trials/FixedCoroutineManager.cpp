/*
 * Calls stored functions once per fixed step, each after its own count of waiting steps has run
 * out. Stop only notes an address, and OnFixedUpdate removes the noted entries before it runs the
 * rest, so a routine can stop itself while it is running. This relies on std::list, whose elements
 * keep their address while others are added or removed: Add hands out a reference and Stop
 * compares by it.
 */
#include "devtools/trials/FixedCoroutineManager.h"

#include <utility>

REGISTER(FixedCoroutineManager);

FixedCoroutine& FixedCoroutineManager::Add(FixedCoroutine routine) { return active.emplace_back(std::move(routine)); }
void FixedCoroutineManager::Stop(const FixedCoroutine& routine) { stopped.push_back(&routine); }

void FixedCoroutineManager::RunAfterDelay(std::function<void()> action, double seconds) {
    const auto runOnce = [this, action = std::move(action)](FixedCoroutine& self) {
        Stop(self);
        action();
    };
    // The division is cut to whole steps. A count of 3 lets three steps pass and acts on the
    // fourth; less than one step gives 0 and acts on the next.
    Add({runOnce, static_cast<int>(seconds / World::fixedStep)});
}

void FixedCoroutineManager::RunOnNextTick(std::function<void()> action) {
    Stop(Add({}));
    action();
}

// The latest goes first. What is added meanwhile waits for the next step.
void FixedCoroutineManager::OnFixedUpdate() {
    ++ticks;
    // The exchange empties the notes before the loop, so what is stopped during this step is kept
    // for the following one.
    for (const FixedCoroutine* done : std::exchange(stopped, {})) {
        active.remove_if([done](const FixedCoroutine& one) { return &one == done; });
    }
    for (auto next = active.end(); next != active.begin();) {
        FixedCoroutine& routine = *--next;
        if (routine.delayTicks > 0) {
            --routine.delayTicks;
        } else if (routine.run) {
            routine.run(routine);
        }
    }
}
