/*
 * Gives out one reporter for the whole program: the one set by Use, or else a built-in one that
 * writes to the log.
 */
#include "publisher_sdk/vendors/CrashReporter.h"

#include "engine/base/Log.h"

namespace Quorvane {
namespace {

struct LocalCrashReporter : CrashReporter {
    void Log(const std::string& line) override { ::Log::Info("For the next crash report: ", line); }
    void ReportError(const std::string& error) override { ::Log::Warning("Crash report: ", error); }
};

CrashReporter*& ChosenReporter() {
    static CrashReporter* chosen = nullptr;
    return chosen;
}

}  // namespace

CrashReporter& CrashReporter::Get() {
    static LocalCrashReporter ofTheDesk;
    return ChosenReporter() ? *ChosenReporter() : ofTheDesk;
}

// Only the pointer is kept, so the reporter must outlive its use here.
void CrashReporter::Use(CrashReporter* other) { ChosenReporter() = other; }

}  // namespace Quorvane
