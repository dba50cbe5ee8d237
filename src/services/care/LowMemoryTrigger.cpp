/*
 * Reports the first low memory warning at once and then listens to the log, counting equal lines.
 * The listener only raises a flag; the next OnUpdate ends the listening and sends the counts as a
 * second report.
 */
#include "services/care/LowMemoryTrigger.h"

#include <utility>

#include "core/net/ConnectivityPollManager.h"
#include "engine/base/Text.h"
#include "publisher_sdk/vendors/CrashReporter.h"

REGISTER(LowMemoryTrigger);

using Quorvane::CrashReporter;

void LowMemoryTrigger::OnLowMemory() {
    // Later warnings do nothing, so there is one round of counting at most.
    if (std::exchange(hasWarned, true)) return;
    const bool isOnline = ConnectivityPollManager::HasInternet();
    ThrowLogCrashReport(Text("Low Memory Warning!!! Internet:", isOnline ? "True" : "False"));
    listener.emplace([this](LogLevel, const std::string& line) { CheckLogCrashReport(line); });
}

void LowMemoryTrigger::CheckLogCrashReport(const std::string& line) {
    const std::scoped_lock lock(counting);
    // Once 500 different lines are held, new ones are passed over while known ones go on counting.
    // The eleventh arrival of a line makes the summary due.
    if (isDue || (logs.size() >= mostLines && !logs.contains(line))) return;
    isDue = ++logs[line] > mostOfOneLine;
}

// In a frame of its own: whoever wrote the last line goes on.
void LowMemoryTrigger::OnUpdate() {
    if (!isDue) return;
    // Listening ends first, because the counts are then taken without the lock.
    listener.reset();
    isDue = false;
    for (const auto& [line, count] : std::exchange(logs, {})) {
        CrashReporter::Get().Log(Text(line, " -- NUMBER OF TIMES: ", count));
    }
    CrashReporter::Get().ReportError("Crash report: low memory");
}

void LowMemoryTrigger::ThrowLogCrashReport(const std::string& line) {
    CrashReporter::Get().Log(line);
    CrashReporter::Get().ReportError("Crash report: low memory");
}
