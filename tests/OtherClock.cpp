// Preloaded into a program and all that it starts, lets them see the time that is SECONDS_AHEAD of the real one, and
// pass as fast: `on_day` uses it. Has no lock and shares no memory, so that nobody can get stuck in it.
#include <pthread.h>
#include <semaphore.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <unistd.h>

#include <atomic>
#include <climits>
#include <cstdlib>
#include <ctime>

namespace {

long SecondsAhead() {
    static std::atomic<long> ahead = LONG_MIN;  // others may ask before this library begins
    if (ahead == LONG_MIN) {
        const char* text = std::getenv("SECONDS_AHEAD");
        ahead = text ? std::atol(text) : 0;
    }
    return ahead;
}

timespec Now() {
    timespec now;
    clock_gettime(CLOCK_REALTIME, &now);
    return now;
}

timespec Real(timespec moment) {
    moment.tv_sec -= SecondsAhead();
    return moment;
}

}  // namespace

extern "C" {

int clock_gettime(clockid_t clock, timespec* now) noexcept {
    const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, now));
    if (result == 0 && (clock == CLOCK_REALTIME || clock == CLOCK_REALTIME_COARSE)) now->tv_sec += SecondsAhead();
    return result;
}

int timespec_get(timespec* now, int base) noexcept {
    if (base != TIME_UTC) return 0;
    *now = Now();
    return base;
}

int gettimeofday(timeval* now, void*) noexcept {
    const timespec precise = Now();
    *now = {precise.tv_sec, precise.tv_nsec / 1000};
    return 0;
}

time_t time(time_t* now) noexcept {
    const time_t seconds = Now().tv_sec;
    if (now) *now = seconds;
    return seconds;
}

// Who waits until a moment took it from the clock above.
int sem_timedwait(sem_t* semaphore, const timespec* until) {
    const timespec real = Real(*until);
    return sem_clockwait(semaphore, CLOCK_REALTIME, &real);
}

int pthread_cond_timedwait(pthread_cond_t* condition, pthread_mutex_t* mutex, const timespec* until) {
    // A condition may go by the time since the computer began instead, which is never that long.
    constexpr time_t thirtyYears = 1'000'000'000;
    if (until->tv_sec < thirtyYears) return pthread_cond_clockwait(condition, mutex, CLOCK_MONOTONIC, until);
    const timespec real = Real(*until);
    return pthread_cond_clockwait(condition, mutex, CLOCK_REALTIME, &real);
}

}  // extern "C"
