#include "store/purchases/ApplyCoinMultiplier.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "player/inventory/InventoryManager.h"
#include "player/stats/PlaySessions.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "social/questions/InstallDate.h"

static const Registered<ApplyCoinMultiplier> registered("ApplyCoinMultiplier");

static constexpr const char* group = "Player Wallet";

// Whoever has never played has installed the game today. Only others need the server to know.
void ApplyCoinMultiplier::OnBegin() {
    if (!InventoryManager::IsFirstLaunchOfInventoryManager()) return;
    const StatsManager& stats = *StatsManager::Instance();
    if (!PlaySessions::InstallDate() && stats.TotalPlays() == 0 && stats.NumOfLevelsCompleted() == 0) {
        PlaySessions::SetInstallDate(NowUtc());
    }
    RemoteValues::AddReader(SettingsTurn::UserWallet, *this, [this] { FindInstallDate(); });
}

void ApplyCoinMultiplier::FindInstallDate() {
    if (PlaySessions::InstallDate()) return GiveCoins();
    Start(AskServer());
}

Routine ApplyCoinMultiplier::AskServer() {
    co_await Until([] { return !Port<SocialPort>::Get().ServerUserId().empty(); });
    Ask<Moment>(*this, InstallDate(Port<SocialPort>::Get().ServerUserId()), [this](std::optional<Moment> date) {
        if (!date) return;  // the next start asks again
        PlaySessions::SetInstallDate(*date);
        GiveCoins();
    });
}

void ApplyCoinMultiplier::GiveCoins() {
    const auto applied = ServerTime::ParseStoredTime(RemoteValues::Get<std::string>(group, "AppliedDate"));
    const auto installed = PlaySessions::InstallDate();
    if (!applied || !installed) return;
    const int coins = RemoteValues::Get<int>(group, "DefaultWallet");
    const int times = *installed > *applied ? 1 : RemoteValues::Get<int>(group, "Multiplier");
    NotificationCenter::Post(NotificationType::FirstLaunchCoinsApplierReady, coins * times);
}
