// Timed steps as coroutines. A routine belongs to an owner and ends with it; its first stretch runs inside
// the call that starts it.
//
//     Routine ScorePopup::Rise() {
//         co_await Seconds(0.2f);
//         while (label.Alpha() > 0) {
//             label.Fade(Clock::Delta() * fadeSpeed);
//             co_await NextFrame();
//         }
//         Destroy();
//     }
//
// Parameters of a routine are values, never references or views: they must outlive the waits.
#pragma once

#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <type_traits>
#include <utility>

class RoutineRunner;
struct RoutineTask;

class [[nodiscard]] Routine {
  public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, {})) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine();

    // Awaiting a routine runs it inside the waiting one.
    auto operator co_await() &&;

  private:
    friend class RoutineOwner;
    explicit Routine(Frame newFrame) : frame(newFrame) {}
    Frame Release() { return std::exchange(frame, {}); }

    Frame frame;
};

struct Routine::promise_type {
    RoutineTask* task = nullptr;
    Frame outer;  // the routine that awaits this one

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    static void* operator new(std::size_t size);
    static void operator delete(void* memory, std::size_t size);
};

enum class WaitKind : std::uint8_t { Frame, GameTime, RealTime, Condition, EndOfFrame };

// The base of all waits. It has a constructor and nothing to destroy, because g++ 12 destroys some
// temporaries of a co_await expression twice.
class RoutineWait {
  public:
    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Frame frame) noexcept;
    void await_resume() const noexcept {}

  protected:
    using Test = bool (*)(const void* condition);
    explicit RoutineWait(WaitKind waitKind, double waitSeconds = 0, Test waitTest = nullptr)
        : kind(waitKind), seconds(waitSeconds), test(waitTest) {}

  private:
    WaitKind kind;
    double seconds;
    Test test;
};

struct NextFrame : RoutineWait {
    NextFrame() : RoutineWait(WaitKind::Frame) {}
};

// Game time; zero still costs a frame.
struct Seconds : RoutineWait {
    explicit Seconds(double length) : RoutineWait(WaitKind::GameTime, length) {}
};

struct RealSeconds : RoutineWait {
    explicit RealSeconds(double length) : RoutineWait(WaitKind::RealTime, length) {}
};

// After all per-frame steps, layout and drawing of this frame.
struct EndOfFrame : RoutineWait {
    EndOfFrame() : RoutineWait(WaitKind::EndOfFrame) {}
};

// Goes on in the first frame in which the condition holds; tested once a frame, never at once.
// Capture by reference: co_await Until([&] { return door.IsOpen(); });
template <class Condition>
class Until : public RoutineWait {
    static_assert(std::is_trivially_destructible_v<Condition>, "capture by reference, see RoutineWait");

  public:
    explicit Until(Condition waitCondition)
        : RoutineWait(WaitKind::Condition, 0,
                      [](const void* wait) {
                          return static_cast<const Until*>(static_cast<const RoutineWait*>(wait))->condition();
                      }),
          condition(waitCondition) {}

  private:
    Condition condition;
};

struct InnerRoutine {
    explicit InnerRoutine(Routine::Frame innerFrame) : frame(innerFrame) {}
    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Frame outer) noexcept;
    void await_resume() const noexcept {}

    Routine::Frame frame;
};

inline auto Routine::operator co_await() && { return InnerRoutine(Release()); }

// Names a started routine; reads as not running once it has ended.
struct RoutineId {
    RoutineTask* task = nullptr;
    std::uint64_t serial = 0;

    bool IsRunning() const;
};

// What routines belong to: each component has one, a running level has one.
class RoutineOwner {
  public:
    explicit RoutineOwner(RoutineRunner& ownRunner) : runner(ownRunner) {}
    ~RoutineOwner() { StopAll(); }
    RoutineOwner(const RoutineOwner&) = delete;
    RoutineOwner& operator=(const RoutineOwner&) = delete;

    RoutineId Start(Routine routine);
    void Stop(RoutineId id);
    void StopAll();

  private:
    friend class RoutineRunner;
    RoutineRunner& runner;
    RoutineTask* first = nullptr;
};
