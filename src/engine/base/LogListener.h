// Hears each line of the log while it lives, on whatever thread it was written. It must not log itself.
//
//     Log::Listener listener{[this](LogLevel level, const std::string& line) { Keep(level, line); }};
#pragma once

#include <functional>
#include <string>

#include "engine/base/Log.h"

namespace Log {

class Listener {
  public:
    using Hear = std::function<void(LogLevel level, const std::string& line)>;
    explicit Listener(Hear hear);
    ~Listener();
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

  private:
    friend void Write(LogLevel, const std::string&);
    Hear hear;
};

}  // namespace Log
