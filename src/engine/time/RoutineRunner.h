#pragma once

#include <deque>
#include <vector>

#include "engine/time/Routine.h"

// A started routine with all that it awaits.
struct RoutineTask {
    RoutineRunner* runner = nullptr;
    RoutineOwner* owner = nullptr;
    RoutineTask* previous = nullptr;
    RoutineTask* next = nullptr;
    Routine::Frame current;    // the innermost routine
    std::uint64_t serial = 0;  // 0: not in use
    std::uint64_t ticket = 0;  // of the wait that it stands in
    bool isRunning = false;
    bool isDropped = false;
};

// Resumes waiting routines, all owners together, in the order in which they began to wait.
class RoutineRunner {
  public:
    // Follows the game's clocks, one step a frame.
    RoutineRunner() = default;
    // Counts steps of this length instead: every wait is a whole number of them, at least one.
    explicit RoutineRunner(double fixedStepSeconds) : stepSeconds(fixedStepSeconds) {}
    ~RoutineRunner();
    RoutineRunner(const RoutineRunner&) = delete;
    RoutineRunner& operator=(const RoutineRunner&) = delete;

    void Step();
    void EndFrame();

    static RoutineRunner& Game();  // the one of all components

  private:
    friend class RoutineOwner;
    friend class RoutineWait;
    friend struct InnerRoutine;

    struct Wait {
        RoutineTask* task;
        std::uint64_t ticket;
        const RoutineWait* condition;
        bool (*test)(const void*);
        double due;
        long long began;
        WaitKind kind;
    };

    RoutineTask& NewTask(RoutineOwner& owner, Routine::Frame frame);
    void Run(RoutineTask& task);
    void Drop(RoutineTask& task);
    void Finish(RoutineTask& task);
    bool IsDue(const Wait& wait);
    bool Holds(const Wait& wait);  // of its condition
    void ResumeDue(std::vector<Wait>& list, bool all);

    double stepSeconds = 0;
    long long steps = 0;
    std::uint64_t nextTicket = 1;
    std::vector<Wait> waits;
    std::vector<Wait> endOfFrameWaits;
    std::deque<RoutineTask> tasks;  // stable addresses; ended ones are used again
    std::vector<RoutineTask*> freeTasks;
};
