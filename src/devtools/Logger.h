// What the game has written to its log lately, and the last error with what came before it.
#pragma once

#include <atomic>
#include <deque>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/LogListener.h"

class Logger {
  public:
    static constexpr std::size_t mostLines = 2000;

    struct Line {
        LogLevel level = LogLevel::Info;
        std::string text;
    };
    std::vector<Line> Lines(LogLevel atLeast) const;  // the newest first
    std::vector<Line> LastError() const;              // the error first; empty: all is well
    void Clear();

    unsigned Version() const { return version; }  // another one after each change

  private:
    void Keep(LogLevel level, const std::string& text);

    mutable std::mutex mutex;  // workers write, too
    std::deque<Line> lines;    // the newest first
    std::vector<Line> lastError;
    std::atomic<unsigned> version = 0;
    Log::Listener listener{[this](LogLevel level, const std::string& text) { Keep(level, text); }};
};
