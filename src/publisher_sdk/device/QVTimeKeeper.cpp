/*
 * Learns how far the server's clock is from this device's and converts local times with that
 * difference. OnCreate takes over what an earlier run stored, and Fetch asks the server.
 * UpdateTimeDiff checks an answer, stores the difference and completes timeReady through Learn.
 * ResetSync forgets the difference and starts over.
 */
#include "publisher_sdk/device/QVTimeKeeper.h"

#include <chrono>
#include <cmath>
#include <limits>

#include "engine/net/Reachability.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/base/ApiRequest.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QVRecord.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"

namespace Quorvane {
namespace {

constexpr std::string_view TimeDiffKey = "time_diff";
constexpr std::string_view OutTimeKey = "out_time";
constexpr double unknown = std::numeric_limits<double>::quiet_NaN();

// An error page may hold a number, too. These are the years 2017 and 2100.
constexpr double earliest = 1.5e12;
// A time in seconds, such as 1.7e9, lies below this range and is refused, too.
constexpr double latest = 4.1e12;

}  // namespace

double QVTimeKeeper::Local() {
    return std::chrono::duration<double, std::milli>(Clock::Utc().time_since_epoch()).count();
}

long long QVTimeKeeper::LocalInt64() { return std::llrint(Local()); }

// NaN cannot be rounded to a whole number, so it is tested first. With a difference of 5000, a
// local 1000 becomes 6000.
long long QVTimeKeeper::LocalToServerInt64(long long localTime) {
    return std::isnan(timeDiff) ? localTime : std::llrint(static_cast<double>(localTime) + timeDiff);
}

void QVTimeKeeper::OnCreate() {
    living = this;
    timeDiff = unknown;
    timeReady = std::make_shared<Once<>>();
    ApiRequest::onServerTime = UpdateTimeDiff;
    if (const auto stored = NumberOf(Preferences::GetText(TimeDiffKey))) Learn(*stored);
}

void QVTimeKeeper::Learn(double diff) {
    timeDiff = diff;
    // ResetSync replaces timeReady, so this copy keeps the old one alive until Complete has
    // returned.
    const auto ready = timeReady;  // who hears of it may reset the clock
    ready->Complete();
}

void QVTimeKeeper::UpdateTimeDiff(std::string_view serverTime) {
    const double time = NumberOf(std::string(serverTime)).value_or(0);
    if (time < earliest || time > latest) return;
    const double diff = time - Local();
    Preferences::SetText(TimeDiffKey, TextOf(diff));
    Learn(diff);
}

void QVTimeKeeper::ResetSync() {
    timeDiff = unknown;
    timeReady = std::make_shared<Once<>>();
    // Otherwise OnCreate would take the old difference as known in the next run.
    Preferences::Delete(TimeDiffKey);
    if (living) living->Fetch();
}

void QVTimeKeeper::Fetch() {
    // A reset may come while an earlier routine still waits for the network; only one may go on
    // asking.
    Stop(fetching);
    fetching = Start(AskServer());
}

Routine QVTimeKeeper::AskServer() {
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    const std::string endpoint = config ? config->utcTimeEndpoint : "";
    if (endpoint.empty()) co_return;
    while (!Reachability::CanReach(endpoint)) co_await Seconds(RetryInterval);
    const auto answer = ApiRequest::Send(*this, {.url = endpoint});
    co_await Until([&answer] { return answer->Completed(); });
    answer->OnTrue([](const std::string& body) { UpdateTimeDiff(body); });
    answer->OnFalse([](const ApiError& error) {
        QVLogger::LogWarning("QVTimeKeeper was unable to retrieve UTC time: " + error.Message);
    });
}

void QVTimeKeeper::OnApplicationFocus(bool hasFocus) {
    if (!hasFocus) Preferences::SetText(OutTimeKey, TextOf(Local()));
}

}  // namespace Quorvane
