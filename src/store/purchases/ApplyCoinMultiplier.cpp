/*
 * Works out a new inventory's first coins and posts their number for others to hand out. OnBegin
 * waits for the wallet settings, FindInstallDate uses a known install date or has AskServer fetch
 * one, and both ways end in GiveCoins.
 */
#include "store/purchases/ApplyCoinMultiplier.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "player/inventory/InventoryManager.h"
#include "player/stats/PlaySessions.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "social/questions/InstallDate.h"

REGISTER(ApplyCoinMultiplier);

namespace {

constexpr const char* walletGroup = "Player Wallet";

struct Wallet {
    std::string appliedDate = RemoteValues::Get<std::string>(walletGroup, "AppliedDate");
    int coins = RemoteValues::Get<int>(walletGroup, "DefaultWallet");
    int multiplier = RemoteValues::Get<int>(walletGroup, "Multiplier");
};

// Against what held when the game first knew them: the answer about the date may take several starts.
bool HasChanged(const Wallet& wallet) {
    if (!QXPrefs::HasKey("WalletApplyDate")) {
        // Only the first key is looked for above, so the three must be written together: a lone
        // date would pass for a full record.
        const Preferences::Transaction together;
        QXPrefs::SetString("WalletApplyDate", wallet.appliedDate);
        QXPrefs::SetInt("WalletDefaultCoins", wallet.coins);
        QXPrefs::SetInt("WalletMultiplier", wallet.multiplier);
    }
    return QXPrefs::GetString("WalletApplyDate") != wallet.appliedDate ||
           QXPrefs::GetInt("WalletDefaultCoins") != wallet.coins ||
           QXPrefs::GetInt("WalletMultiplier") != wallet.multiplier;
}

}  // namespace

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
    // Called for what it stores, not for its result: the settings are recorded before the wait for
    // the server begins.
    HasChanged({});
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
    const Wallet wallet;
    const auto applied = ServerTime::ParseTime(wallet.appliedDate);
    const auto installed = PlaySessions::InstallDate();
    // Without both dates nothing is posted.
    if (!applied || !installed) return;
    const int held = InventoryManager::Instance()->GetItemCount(VorlandexInventoryItem::coins);
    // With a default of 500 and a multiplier of 3, an install after the date gets 500. An earlier
    // one, or one at that very moment, gets 1500 while the settings are as first recorded; once
    // they differ, a player who holds 800 gets 2400.
    const int coins =
        *installed > *applied ? wallet.coins : wallet.multiplier * (HasChanged(wallet) ? held : wallet.coins);
    NotificationCenter::Post(NotificationType::FirstLaunchCoinsApplierReady, coins);
}
