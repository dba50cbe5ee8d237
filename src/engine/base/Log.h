// The engine log: one line a call, to stderr, and to whoever listens in.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Text.h"

enum class LogLevel { Info, Warning, Error };

namespace Log {

void Write(LogLevel level, const std::string& line);

template <class... Parts>
void Info(const Parts&... parts) {
    Write(LogLevel::Info, Text(parts...));
}
template <class... Parts>
void Warning(const Parts&... parts) {
    Write(LogLevel::Warning, Text(parts...));
}
template <class... Parts>
void Error(const Parts&... parts) {
    Write(LogLevel::Error, Text(parts...));
}

// Collects what is logged while it lives, and keeps it off stderr.
class Capture {
  public:
    Capture();
    ~Capture();
    Capture(const Capture&) = delete;
    Capture& operator=(const Capture&) = delete;

    const std::vector<std::string>& Lines() const { return lines; }
    bool Has(std::string_view part) const;

  private:
    friend void Write(LogLevel, const std::string&);
    std::vector<std::string> lines;
    Capture* outer;
};

}  // namespace Log
