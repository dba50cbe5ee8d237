#include "store/purchases/ApplyCoinMultiplier.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "player/inventory/InventoryManager.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "social/questions/InstallDate.h"

static const Registered<ApplyCoinMultiplier> registered("ApplyCoinMultiplier");

namespace {

constexpr const char* group = "Player Wallet";
constexpr const char* installDateKey = "AppInstallDate";

void StoreInstallDate(Moment date) {
    QXPrefs::SetString(installDateKey, ServerTime::DateToString(date));
    QXPrefs::Save();
}

}  // namespace

// Whoever has never played has installed the game today. Only others need the server to know.
void ApplyCoinMultiplier::OnBegin() {
    if (!InventoryManager::IsFirstLaunchOfInventoryManager()) return;
    const StatsManager& stats = *StatsManager::Instance();
    if (!QXPrefs::HasKey(installDateKey) && stats.TotalPlays() == 0 && stats.NumOfLevelsCompleted() == 0) {
        StoreInstallDate(NowUtc());
    }
    RemoteValues::AddReader(SettingsTurn::UserWallet, *this, [this] { FindInstallDate(); });
}

void ApplyCoinMultiplier::FindInstallDate() {
    if (QXPrefs::HasKey(installDateKey)) return GiveCoins();
    Start(AskServer());
}

Routine ApplyCoinMultiplier::AskServer() {
    co_await Until([] { return !Port<SocialPort>::Get().ServerUserId().empty(); });
    Ask<Moment>(*this, InstallDate(Port<SocialPort>::Get().ServerUserId()), [this](std::optional<Moment> date) {
        if (!date) return;  // the next start asks again
        StoreInstallDate(*date);
        GiveCoins();
    });
}

void ApplyCoinMultiplier::GiveCoins() {
    const auto applied = ServerTime::ParseStoredTime(RemoteValues::Get<std::string>(group, "AppliedDate"));
    const auto installed = ServerTime::ParseStoredTime(QXPrefs::GetString(installDateKey));
    if (!applied || !installed) return;
    const int coins = RemoteValues::Get<int>(group, "DefaultWallet");
    const int times = *installed > *applied ? 1 : RemoteValues::Get<int>(group, "Multiplier");
    NotificationCenter::Post(NotificationType::FirstLaunchCoinsApplierReady, coins * times);
}
