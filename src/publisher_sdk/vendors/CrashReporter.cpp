#include "publisher_sdk/vendors/CrashReporter.h"

#include "engine/base/Log.h"

namespace Quorvane {
namespace {

struct LocalCrashReporter : CrashReporter {
    void Log(const std::string& line) override { ::Log::Info("For the next crash report: ", line); }
    void ReportError(const std::string& error) override { ::Log::Warning("Crash report: ", error); }
};

CrashReporter*& Chosen() {
    static CrashReporter* chosen = nullptr;
    return chosen;
}

}  // namespace

CrashReporter& CrashReporter::Get() {
    static LocalCrashReporter ofTheDesk;
    return Chosen() ? *Chosen() : ofTheDesk;
}

void CrashReporter::Use(CrashReporter* other) { Chosen() = other; }

}  // namespace Quorvane
