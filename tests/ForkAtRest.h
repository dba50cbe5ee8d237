// For tests that kill games. A forked process has none of the other threads, but each lock that they held at that
// moment, and what they were to bring never comes. So they have to rest first: done, or waiting for others.
#pragma once

#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>

inline bool DoOtherThreadsRest() {
    const auto rests = [](const std::filesystem::directory_entry& thread) {
        std::string text;
        std::getline(std::ifstream(thread.path() / "stat"), text);
        const std::size_t afterName = text.rfind(") ");
        const bool isGone = afterName == std::string::npos;
        return isGone || text[afterName + 2] == 'S' || thread.path().filename() == std::to_string(gettid());
    };
    std::error_code ended;
    const std::filesystem::directory_iterator threads("/proc/self/task", ended);
    return std::all_of(begin(threads), end(threads), rests);
}

inline pid_t ForkAtRest() {
    while (!DoOtherThreadsRest()) usleep(100);
    return fork();
}
