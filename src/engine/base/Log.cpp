#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace Log {
namespace {

std::mutex writing;  // workers may report too
Capture* innermost = nullptr;
std::function<void(const std::string&)> listener;

}  // namespace

void Write(LogLevel level, const std::string& line) {
    const std::scoped_lock lock(writing);
    if (listener) listener(line);
    if (innermost) {
        innermost->lines.push_back(line);
        return;
    }
    constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%s\n", prefixes[static_cast<int>(level)], line.c_str());
}

void SetListener(std::function<void(const std::string&)> heard) {
    const std::scoped_lock lock(writing);
    listener = std::move(heard);
}

Capture::Capture() {
    const std::scoped_lock lock(writing);
    outer = std::exchange(innermost, this);
}

Capture::~Capture() {
    const std::scoped_lock lock(writing);
    innermost = outer;
}

bool Capture::Has(std::string_view part) const {
    return std::any_of(lines.begin(), lines.end(),
                       [part](const std::string& line) { return line.find(part) != std::string::npos; });
}

}  // namespace Log
