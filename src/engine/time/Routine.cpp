/*
 * Runs coroutines as tasks, each a chain of frames with the innermost routine as the current one.
 * Start makes a task, and Run resumes it until a wait gives it a ticket; the wait then stands in a
 * list until Step or EndFrame lets it go on through Run. A ticket marks a single wait, so entries
 * of tasks that have ended or moved on no longer match. Drop unlinks a task from its owner, and
 * Finish destroys its frames and frees it for reuse.
 */
#include "engine/time/Routine.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <new>

#include "engine/base/Log.h"
#include "engine/time/Clock.h"
#include "engine/time/RoutineRunner.h"

namespace {

// Memory of routine frames by size, kept for the next routine.
class FramePool {
  public:
    // Blocks are sorted by steps of 64 bytes: a request for 200 falls into slot 3 and gets 256
    // bytes, which later serve any size from 193 to 256. Above 4096 bytes the heap is used
    // directly. Give needs the same size to find the same slot.
    void* Take(std::size_t size) {
        const std::size_t slot = Slot(size);
        if (slot >= free.size()) return ::operator new(size);
        if (!free[slot]) return ::operator new((slot + 1) * grain);
        Node* node = free[slot];
        free[slot] = node->next;
        return node;
    }
    void Give(void* memory, std::size_t size) {
        const std::size_t slot = Slot(size);
        if (slot >= free.size()) return ::operator delete(memory);
        free[slot] = new (memory) Node{free[slot]};
    }

  private:
    struct Node {
        Node* next;
    };
    static constexpr std::size_t grain = 64;
    static std::size_t Slot(std::size_t size) { return (size - 1) / grain; }
    std::array<Node*, 64> free{};
};

FramePool& Frames() {
    static FramePool& pool = *new FramePool;  // static objects may still end routines while the process ends
    return pool;
}

// Call it only while an exception is being handled: the bare throw raises that one again to learn
// its type.
void LogFailure() {
    try {
        throw;
    } catch (const std::exception& error) {
        Log::Error("A routine failed: ", error.what());
    } catch (...) {
        Log::Error("A routine failed");
    }
}

}  // namespace

Routine::~Routine() {
    if (frame) frame.destroy();
}

void* Routine::promise_type::operator new(std::size_t size) { return Frames().Take(size); }
void Routine::promise_type::operator delete(void* memory, std::size_t size) { Frames().Give(memory, size); }

// Dropping the task also ends the routines that await this one; they never see the exception.
void Routine::promise_type::unhandled_exception() {
    LogFailure();
    task->isDropped = true;
}

void RoutineWait::await_suspend(Routine::Frame frame) noexcept {
    RoutineTask& task = *frame.promise().task;
    RoutineRunner& runner = *task.runner;
    task.ticket = runner.nextTicket++;

    double due = 0;
    if (runner.stepSeconds > 0) {
        // The small margin absorbs rounding: 0.2f / 0.05 lies slightly above 4 and would otherwise
        // take 5 steps.
        const double wholeSteps = std::ceil(seconds / runner.stepSeconds - 1e-4);
        due = static_cast<double>(runner.steps) + std::max(1.0, wholeSteps);
    } else if (kind == WaitKind::GameTime) {
        due = Clock::Now() + seconds;
    } else if (kind == WaitKind::RealTime) {
        due = Clock::RealNow() + seconds;
    }
    auto& list = kind == WaitKind::EndOfFrame ? runner.endOfFrameWaits : runner.waits;
    const long long now = runner.stepSeconds > 0 ? runner.steps : Clock::Frame();
    list.push_back({&task, task.ticket, this, test, due, now, kind});
}

// Only makes the inner routine the current one. As no ticket is set, Run's loop goes on and
// resumes it, so nested routines don't deepen the stack.
void InnerRoutine::await_suspend(Routine::Frame outer) noexcept {
    RoutineTask& task = *outer.promise().task;
    frame.promise().task = &task;
    frame.promise().outer = outer;
    task.current = frame;
}

bool RoutineId::IsRunning() const { return task && task->serial == serial && !task->isDropped; }

RoutineId RoutineOwner::Start(Routine routine) {
    RoutineTask& task = runner.NewTask(*this, routine.Release());
    // Taken before Run, because a routine that ends within its first stretch has its serial
    // cleared by then.
    const RoutineId id{&task, task.serial};
    runner.Run(task);
    return id;
}

void RoutineOwner::Stop(RoutineId id) {
    if (id.IsRunning() && id.task->owner == this) runner.Drop(*id.task);
}

void RoutineOwner::StopAll() {
    while (first) runner.Drop(*first);
}

RoutineRunner& RoutineRunner::Game() {
    static RoutineRunner& runner = *new RoutineRunner;
    return runner;
}

RoutineRunner::~RoutineRunner() {
    for (RoutineTask& task : tasks) {
        if (task.serial && !task.isDropped) Drop(task);
    }
}

void RoutineRunner::Step() {
    ++steps;
    ResumeDue(waits, false);
}

void RoutineRunner::EndFrame() { ResumeDue(endOfFrameWaits, true); }

bool RoutineRunner::Holds(const Wait& wait) {
    try {
        return wait.test(wait.condition);
    } catch (...) {
        LogFailure();
        // The task isn't running here, so its frames are destroyed at once, this wait's condition
        // included. Its ticket is cleared too, which keeps ResumeDue from running it.
        Drop(*wait.task);
        return true;  // nothing is left to wait for
    }
}

bool RoutineRunner::IsDue(const Wait& wait) {
    if (stepSeconds > 0) return static_cast<double>(steps) >= wait.due && (!wait.test || Holds(wait));
    // Without this, a wait of zero seconds could go on in the very frame in which it began.
    if (wait.began >= Clock::Frame()) return false;
    switch (wait.kind) {
        case WaitKind::GameTime:
            return Clock::Now() >= wait.due;
        case WaitKind::RealTime:
            return Clock::RealNow() >= wait.due;
        case WaitKind::Condition:
            return Holds(wait);
        case WaitKind::Frame:
        case WaitKind::EndOfFrame:
            break;
    }
    return true;
}

// Waits that begin while this runs are appended and stay for the next time.
void RoutineRunner::ResumeDue(std::vector<Wait>& list, bool all) {
    const std::size_t count = list.size();
    std::size_t kept = 0;
    for (std::size_t i = 0; i < count; ++i) {
        // A copy, since Run may append to the list and move its elements.
        const Wait wait = list[i];
        // The condition lies in the routine's frame, which may be gone, so a stale ticket must be
        // noticed before the test. Stale timed waits touch no frame and just stay until they are
        // due.
        if (wait.test && wait.task->ticket != wait.ticket) continue;
        if (!all && !IsDue(wait)) {
            list[kept++] = wait;
            continue;
        }
        if (wait.task->ticket == wait.ticket) Run(*wait.task);
    }
    // Removes only from the part walked here: if one of 3 waits was resumed, 2 are kept, index 2
    // goes, and a wait appended at index 3 moves up.
    list.erase(list.begin() + static_cast<std::ptrdiff_t>(kept), list.begin() + static_cast<std::ptrdiff_t>(count));
}

RoutineTask& RoutineRunner::NewTask(RoutineOwner& owner, Routine::Frame frame) {
    if (freeTasks.empty()) freeTasks.push_back(&tasks.emplace_back());
    RoutineTask& task = *freeTasks.back();
    freeTasks.pop_back();
    // Serials and tickets come from one counter that starts at 1, so 0 stays free to mean unused
    // or not waiting.
    task = {.runner = this, .owner = &owner, .next = owner.first, .current = frame, .serial = nextTicket++};
    if (owner.first) owner.first->previous = &task;
    owner.first = &task;
    frame.promise().task = &task;
    return task;
}

// Runs until the innermost routine waits for something or all have ended.
void RoutineRunner::Run(RoutineTask& task) {
    task.ticket = 0;
    // While this is set, Drop leaves the frames to the end of this method, as one of them is
    // executing.
    task.isRunning = true;
    while (task.current && !task.ticket) {
        const Routine::Frame frame = task.current;
        frame.resume();
        if (task.isDropped) break;
        if (frame.done()) {
            task.current = frame.promise().outer;
            frame.destroy();
        }
    }
    task.isRunning = false;
    if (task.isDropped || !task.current) Finish(task);
}

// The running stretch goes on to its next wait and ends there.
void RoutineRunner::Drop(RoutineTask& task) {
    task.isDropped = true;
    if (task.previous) task.previous->next = task.next;
    if (task.next) task.next->previous = task.previous;
    if (task.owner && task.owner->first == &task) task.owner->first = task.next;
    task.owner = nullptr;
    task.previous = task.next = nullptr;
    if (!task.isRunning) Finish(task);
}

void RoutineRunner::Finish(RoutineTask& task) {
    if (task.owner) {
        task.isRunning = true;  // only unlink here
        Drop(task);
    }
    // The innermost frame goes first: it may refer to what the outer ones hold.
    while (task.current) {
        const Routine::Frame outer = task.current.promise().outer;
        task.current.destroy();
        task.current = outer;
    }
    task.serial = 0;
    task.ticket = 0;
    // Comes last, so that a routine started by a destructor in those frames can't be given this
    // task.
    freeTasks.push_back(&task);
}
