#include "player/inventory/FreeHeartsData.h"

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"

namespace {

constexpr const char* wonKey = "FreeHeartsEndDateString";

bool IsAhead(const std::string& end) {
    const auto moment = ServerTime::ParseTime(end);
    return moment && *moment > NowUtc();
}

// What was won and is over is forgotten: a clock that is set back doesn't bring it again.
std::string End() {
    const std::string won = QXPrefs::GetString(wonKey);
    if (IsAhead(won)) return won;
    if (!won.empty()) QXPrefs::DeleteKey(wonKey);
    const std::string forAll = RemoteValues::Get<std::string>("Free Hearts", "ends");
    return RemoteValues::Get<bool>("Free Hearts", "isEnabled") && IsAhead(forAll) ? forAll : "";
}

}  // namespace

std::string FreeHeartsData::Id() { return End(); }

bool FreeHeartsData::IsRunning() { return !End().empty(); }

long long FreeHeartsData::SecondsLeft() {
    const auto end = ServerTime::ParseTime(End());
    return end ? (*end - NowUtc()).count() : 0;
}

void FreeHeartsData::Activate(int hours) {
    const Moment end = NowUtc() + std::chrono::seconds(SecondsLeft()) + std::chrono::hours(hours);
    QXPrefs::SetString(wonKey, ServerTime::DateToString(end));
    QXPrefs::Save();
}
