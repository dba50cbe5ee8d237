// Finds out what a game does that runs out of memory. Once the phone has warned, the lines of the log are counted; when
// one has come more than ten times, all counts go to the crash reporter. Nobody's work ends with it.
#pragma once

#include <atomic>
#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "core/SingleInstance.h"
#include "engine/base/LogListener.h"

class LowMemoryTrigger : public SingleInstance<LowMemoryTrigger> {
  public:
    static constexpr int mostOfOneLine = 10;
    static constexpr std::size_t mostLines = 500;  // memory is short

    void CheckLogCrashReport(const std::string& line);         // on any thread
    static void ThrowLogCrashReport(const std::string& line);  // at once

    void OnUpdate() override;
    void OnLowMemory() override;

  private:
    std::mutex counting;
    std::map<std::string, int> logs;
    std::atomic<bool> isDue = false;  // the summary
    bool hasWarned = false;
    std::optional<Log::Listener> listener;  // ends before what it fills
};
