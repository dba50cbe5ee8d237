/*
 * Hands a log line to the living listeners first, then either to the innermost Capture or to
 * stderr. One mutex guards both the listener list and the chain of captures, as workers may write
 * while these come and go.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

#include "engine/base/LogListener.h"

namespace Log {
namespace {

std::mutex writing;  // workers may report too
Capture* innermost = nullptr;
std::vector<Listener*> listeners;

}  // namespace

// The mutex is held while listeners run and is not recursive, so what they call must not lock it
// again.
void Write(LogLevel level, const std::string& line) {
    const std::scoped_lock lock(writing);
    for (const Listener* listener : listeners) listener->hear(level, line);
    if (innermost) {
        innermost->lines.push_back(line);
        return;
    }
    constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%s\n", prefixes[static_cast<int>(level)], line.c_str());
}

Listener::Listener(Hear newHear) : hear(std::move(newHear)) {
    const std::scoped_lock lock(writing);
    listeners.push_back(this);
}

Listener::~Listener() {
    const std::scoped_lock lock(writing);
    std::erase(listeners, this);
}

Capture::Capture() {
    const std::scoped_lock lock(writing);
    outer = std::exchange(innermost, this);
}

Capture::~Capture() {
    const std::scoped_lock lock(writing);
    // Puts back what was innermost before, so captures have to end in the reverse order of their
    // creation.
    innermost = outer;
}

bool Capture::Has(std::string_view part) const {
    return std::any_of(lines.begin(), lines.end(),
                       [part](const std::string& line) { return line.find(part) != std::string::npos; });
}

}  // namespace Log
