/*
 * Keeps a list of callbacks and runs them on fixed steps once their delays have counted down. Stop
 * only notes an address, and the next step erases the noted routines before running the rest, so a
 * callback can stop itself while its own function is still executing.
 */
#include "core/utils/FixedCoroutineManager.h"

#include <algorithm>
#include <utility>

static const Registered<FixedCoroutineManager> registered("FixedCoroutineManager");

FixedCoroutine& FixedCoroutineManager::Run(std::function<void(FixedCoroutine&)> run, int delayTicks) {
    active.push_back(std::make_unique<FixedCoroutine>(FixedCoroutine{std::move(run), delayTicks}));
    return *active.back();
}

void FixedCoroutineManager::Stop(const FixedCoroutine& routine) { stopped.push_back(&routine); }

void FixedCoroutineManager::RunAfterDelay(std::function<void()> action, float seconds) {
    const auto once = [this, action = std::move(action)](FixedCoroutine& self) {
        Stop(self);
        action();
    };
    // The cast drops fractions of a step. With a delay of 2, two steps count down and the third
    // runs the action.
    Run(once, static_cast<int>(seconds / World::fixedStep));
}

void FixedCoroutineManager::RunOnNextTick(const std::function<void()>& action) { action(); }

void FixedCoroutineManager::OnFixedUpdate() {
    ++ticks;
    const auto isStopped = [this](const auto& routine) { return std::ranges::count(stopped, routine.get()) > 0; };
    std::erase_if(active, isStopped);
    stopped.clear();
    // The index starts from the size before any callback runs, so routines added meanwhile wait
    // for the next step. Growth of the vector leaves `routine` valid, because the vector holds
    // pointers.
    for (std::size_t i = active.size(); i-- > 0;) {
        FixedCoroutine& routine = *active[i];
        routine.delayTicks > 0 ? void(--routine.delayTicks) : routine.run(routine);
    }
}
