/*
 * Gathers actions from any thread in a queue behind a mutex and runs them when the component
 * updates. Enqueue doesn't make the component; until Instance or a scene has provided one, actions
 * just wait.
 */
#include "publisher_sdk/base/QVMainThreadDispatcher.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/object/World.h"

namespace Quorvane {
namespace {

std::mutex queueing;
std::vector<std::function<void()>> queue;

std::vector<std::function<void()>> TakeAll() {
    const std::scoped_lock lock(queueing);
    return std::exchange(queue, {});
}

}  // namespace

QVMainThreadDispatcher& QVMainThreadDispatcher::Instance() {
    static Handle<QVMainThreadDispatcher> instance;
    // Searched again when the former one is gone.
    if (!instance) instance = World::FindFirst<QVMainThreadDispatcher>();
    if (!instance) {
        instance = Object::Create("QVMainThreadDispatcher", &World::PersistentRoot()).Add<QVMainThreadDispatcher>();
    }
    return *instance;
}

void QVMainThreadDispatcher::Enqueue(std::function<void()> action) {
    const std::scoped_lock lock(queueing);
    queue.push_back(std::move(action));
}

// Actions run without the lock, so that they may hand in more.
void QVMainThreadDispatcher::OnUpdate() {
    // Goes round until the queue is empty, so what an action hands in runs in the same update.
    for (auto actions = TakeAll(); !actions.empty(); actions = TakeAll()) {
        for (const auto& action : actions) Guarded(*this, "action", action);
    }
}

}  // namespace Quorvane
