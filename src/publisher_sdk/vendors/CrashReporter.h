// Where the makers learn why a game has ended on somebody's phone. On a desk it all stands in the log.
#pragma once

#include <string>

namespace Quorvane {

class CrashReporter {
  public:
    static CrashReporter& Get();
    static void Use(CrashReporter* other);  // null: that of the desk

    virtual ~CrashReporter() = default;
    virtual void Log(const std::string& line) = 0;           // travels with the next report
    virtual void ReportError(const std::string& error) = 0;  // the game goes on
};

}  // namespace Quorvane
