/*
 * Collects what the log's listener passes on and hands out copies, so that readers hold no lock
 * while they use them. Writing, reading and clearing take the same mutex.
 */
#include "devtools/Logger.h"

#include <algorithm>
#include <iterator>

void Logger::Keep(LogLevel level, const std::string& text) {
    const std::scoped_lock lock(mutex);
    // Raised under the lock: whoever sees the new number and then calls Lines has to wait until
    // the line is in.
    ++version;
    lines.push_front({level, text});
    if (lines.size() > mostLines) lines.pop_back();
    if (level != LogLevel::Error) return;
    constexpr std::size_t withWhatCameBefore = 4;
    const auto count = static_cast<std::ptrdiff_t>(std::min(lines.size(), withWhatCameBefore));
    // The error and up to three lines before it. Being copies, they outlast their place among the
    // 2000.
    lastError.assign(lines.begin(), lines.begin() + count);
}

std::vector<Logger::Line> Logger::Lines(LogLevel atLeast) const {
    const std::scoped_lock lock(mutex);
    std::vector<Line> wanted;
    std::ranges::copy_if(lines, std::back_inserter(wanted),
                         [atLeast](const Line& line) { return line.level >= atLeast; });
    return wanted;
}

std::vector<Logger::Line> Logger::LastError() const {
    const std::scoped_lock lock(mutex);
    return lastError;
}

void Logger::Clear() {
    const std::scoped_lock lock(mutex);
    ++version;
    lines.clear();
    lastError.clear();
}
