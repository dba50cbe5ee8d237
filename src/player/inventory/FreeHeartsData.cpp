#include "player/inventory/FreeHeartsData.h"

#include <algorithm>

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "player/inventory/InventoryManager.h"

namespace {

constexpr const char* group = "Free Hearts";

// The wall clock may be wrong for a while. So what was won is counted as time that is left.
constexpr const char* endKey = "FreeHeartsEndDateString";  // as the wall clock showed it when they were won: their name
constexpr const char* leftKey = "FreeHeartsLeft";          // seconds, at that moment:
constexpr const char* momentKey = "FreeHeartsLeftAt";

constexpr long long betweenNotes = 600;
constexpr long long longestAbsence = 365 * 24 * 3600;  // longer ago is a clock that was wrong when the device started

long long Now() { return InventoryManager::Instance()->RefillTime().time_since_epoch().count(); }

void Note(long long left) {
    const Preferences::Transaction together;
    if (left > 0) {
        QXPrefs::SetInt(leftKey, static_cast<int>(left));
        QXPrefs::SetString(momentKey, Text(Now()));
    } else {
        for (const char* key : {endKey, leftKey, momentKey}) QXPrefs::DeleteKey(key);
    }
}

long long SecondsUntil(const std::optional<Moment>& end, Moment now = NowUtc()) {
    return end ? std::max<long long>(0, (*end - now).count()) : 0;
}

long long LeftOfWon() {
    if (!QXPrefs::HasKey(endKey)) return 0;
    // By an earlier version.
    if (!QXPrefs::HasKey(leftKey)) Note(SecondsUntil(ServerTime::ParseTime(QXPrefs::GetString(endKey))));
    const long long noted = QXPrefs::GetInt(leftKey);
    const auto moment = static_cast<long long>(RemoteValues::Parse<double>(QXPrefs::GetString(momentKey)).value_or(0));
    const long long passed = Now() - moment;
    const bool isBelievable = passed >= 0 && passed < longestAbsence;
    const long long left = isBelievable ? std::max(0LL, noted - passed) : noted;
    if (!isBelievable || passed >= betweenNotes || left == 0) Note(left);
    return left;
}

std::string EndForAll() { return RemoteValues::Get<std::string>(group, "ends"); }

long long LeftForAll(Moment now = NowUtc()) {
    const bool isOn = RemoteValues::Get<bool>(group, "isEnabled");
    return isOn ? SecondsUntil(RemoteValues::ParseDate(group, EndForAll()), now) : 0;
}

}  // namespace

std::string FreeHeartsData::Id() {
    if (LeftOfWon() > 0) return QXPrefs::GetString(endKey);
    return LeftForAll() > 0 ? EndForAll() : "";
}

bool FreeHeartsData::IsRunning() { return SecondsLeft() > 0; }

long long FreeHeartsData::SecondsLeft() {
    const long long won = LeftOfWon();
    return won > 0 ? won : LeftForAll();
}

void FreeHeartsData::Activate(int hours) {
    const Preferences::Transaction together;
    // What is for all is won with them, but not the years by which the wall clock may have been put back.
    const long long won = LeftOfWon();
    const long long before =
        won > 0 ? won : std::min(LeftForAll(), LeftForAll(InventoryManager::Instance()->RefillTime()));
    const long long left = before + std::chrono::seconds(std::chrono::hours(hours)).count();
    QXPrefs::SetString(endKey, ServerTime::DateToString(NowUtc() + std::chrono::seconds(left)));
    Note(left);
}
