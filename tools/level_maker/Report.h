// Shows a designer hard, unfair and dull places at a glance.
#pragma once

#include <span>

#include "Measuring.h"

struct ReportedLevel {
    bool isRead = false;
    Measured measured;
    char brokenRules[300] = {};
};

ReportedLevel ReportLevel(int levelIndex, const LevelTemplate& level);

// An island a line, then the levels that break a rule. True where none does.
bool PrintReport(std::span<const int> levelIndices, std::span<const ReportedLevel> reported);
