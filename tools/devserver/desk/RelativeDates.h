// Dates that count from today, so that what is on stays on. tools/devserver/demo/README.md tells how they are written.
#pragma once

#include <chrono>
#include <string>

// `now` is UTC, `today` the last midnight on the wall clock of the desk.
struct DeskTime {
    std::chrono::sys_seconds now;
    std::chrono::sys_seconds today;
    static DeskTime Read();

    static inline std::chrono::days ahead{};  // to try out other days
    static std::chrono::system_clock::time_point Now() { return std::chrono::system_clock::now() + ahead; }
};

// "2026-12-24T00:00:00", as the game reads them.
std::string DateText(std::chrono::sys_seconds date);

std::string FillInDates(const std::string& text, const DeskTime& time);
