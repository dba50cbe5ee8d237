/*
 * Keeps the chests that were won as debts in Owed and brings them to the screen one at a time. Win
 * fixes the contents and stores the debt, Show finds it by id and hands it to the dialog, and the
 * dialog calls Pay when the chest opens. This class holds no list of waiting chests, so each
 * request reads the open debts afresh. Chests for all stars are looked for whenever
 * ProcessQueuedRewards or ShowChestForAllStars runs.
 */
#include "play/chests/RewardChestManager.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/storage/Preferences.h"
#include "levels/MapArithmetic.h"
#include "play/chests/UIChestRewardDialog.h"
#include "play/videos/VideoOffers.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Offer.h"
#include "player/stats/StatsManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(RewardChestManager);

namespace {

std::string_view MilestoneOf(ChestType type) {
    switch (type) {
        case ChestType::forCollectingAllStars:
            return "island_reward";
        case ChestType::forWinningMultiplayerLevel:
            return "multiplayer";
        case ChestType::weeklyChallenge:
            return "weekly_challenge";
        case ChestType::fromDeepLink:
            return "deep_link";
        // Other kinds, such as gold, are reported under this name as well.
        default:
            return "daily_reward";
    }
}

// Keeps one entry per item: 50 coins and then 100 coins become 150 coins.
void AddPrize(std::vector<ChestPrizeData>& prizes, ChestPrizeData prize) {
    const auto same = std::ranges::find(prizes, prize.item, &ChestPrizeData::item);
    if (same == prizes.end()) {
        prizes.push_back(prize);
    } else {
        same->count += prize.count;
    }
}

// Islands whose stars are all collected, and not yet rewarded.
std::vector<int> IslandsFullOfStars() {
    std::vector<int> islands;
    const StatsManager* stats = StatsManager::Find();
    if (!stats) return islands;
    for (int island = 0; island < GameConstants::NUM_OF_ISLANDS; ++island) {
        if (stats->HasAlreadyGotAllStarsForIsland(island)) continue;
        const int most = 3 * MapArithmetic::GetNumberOfLevelsOnIsland(island);
        if (stats->NumOfStarsForIsland(island) >= most) islands.push_back(island);
    }
    return islands;
}

// Only a whole 1 switches it on.
bool IsOne(std::string_view key) { return RemoteValues::Get<int>("Ads", key) == 1; }

}  // namespace

// What waits for the player goes on waiting. What else an earlier run left is paid now.
void RewardChestManager::OnStart() {
    for (const Debt& debt : Owed::Open()) {
        if (!debt.isChest && !debt.waits) Owed::Pay(debt.id);
    }
}

bool RewardChestManager::Win(std::string id, RewardInfo chest, const std::function<void()>& alsoStore) {
    if (Owed::IsKnown(id)) return false;
    // Drawn now and stored with the debt, so what the chest holds stays the same however often it
    // is shown. It comes after the check of the id because a draw is also reported.
    if (chest.chest.prizes.empty()) chest.chest.prizes = {SelectChestPrize(chest.chestMaterial)};
    // Lives to the end of the function, so what alsoStore writes and the debt itself belong to one
    // transaction.
    Preferences::Transaction together;
    if (alsoStore) alsoStore();
    const std::string reason = Text(NameOf(chest.chestMaterial), " chest");
    return Owed::Add({.id = std::move(id), .reason = reason, .reward = std::move(chest), .isChest = true});
}

bool RewardChestManager::Show(std::string_view id, std::function<void()> then) {
    const std::vector<Debt> debts = Owed::Open();
    const auto chest = std::ranges::find(debts, id, &Debt::id);
    if (chest == debts.end()) return false;
    auto* dialog = GUIManager::ShowGUI<UIChestRewardDialog>(*screen);
    if (!dialog) return false;
    // The dialog takes a copy, as debts ends with this call.
    dialog->Init(*chest);
    dialog->onDialogClosed = std::move(then);
    return true;
}

bool RewardChestManager::ProcessQueuedRewards() {
    // Comes first, so that a newly completed island can be shown in this same call.
    WinChestForAllStars();
    const std::vector<Debt> debts = Owed::Open();
    const auto oldest = std::ranges::find(debts, true, &Debt::isChest);
    return oldest != debts.end() && Show(oldest->id);
}

bool RewardChestManager::ShowChestForAllStars() {
    WinChestForAllStars();
    for (const Debt& debt : Owed::Open()) {
        // This may also be a chest that was won earlier and not opened yet.
        if (debt.isChest && debt.reward.chestMaterial == ChestType::forCollectingAllStars) return Show(debt.id);
    }
    return false;
}

void RewardChestManager::WinChestForAllStars() {
    const std::vector<int> islands = IslandsFullOfStars();
    if (islands.empty()) return;
    RewardInfo chest{.chestMaterial = ChestType::forCollectingAllStars};
    for (std::size_t i = 0; i < islands.size(); ++i) {
        // One draw for each island; equal items are added up in one entry.
        AddPrize(chest.chest.prizes, SelectChestPrize(ChestType::forCollectingAllStars));
    }
    // Takes a new id, since Win refuses a known one. What keeps an island from bringing a second
    // chest is its mark, stored together with the debt.
    Win(Owed::NewId("all stars"), std::move(chest), [&] {
        for (const int island : islands) StatsManager::Instance()->GotAllStarsForIsland(island);
    });
}

void RewardChestManager::Pay(const Debt& chest) {
    // Only a payment that went through is announced.
    if (!Owed::Pay(chest.id)) return;
    if (chest.reward.chestMaterial == ChestType::bronzeDailyReward) {
        NotificationCenter::Post(NotificationType::CollectedReward);
    }
}

// Draws by weight, reports the prize and posts a notification, so call it only for a prize that is
// really given. Where a kind has no loot, the prize is a default one.
ChestPrizeData RewardChestManager::SelectChestPrize(ChestType type) {
    const std::vector<ChestLoot> loot = GameplaySettings::Instance()->GetChestLoot(type);
    const ChestPrizeData prize = loot.empty() ? ChestPrizeData{} : loot[GetRandomLootIndex(loot)].prize;
    Analytics::Get().TrackMilestone({.type = std::string(MilestoneOf(type)), .change = ToEconomyChange({prize})});
    NotificationCenter::Post(NotificationType::ChestPrizeSelected, type);
    return prize;
}

std::size_t RewardChestManager::GetRandomLootIndex(std::span<const ChestLoot> loot) {
    std::vector<int> weights;
    // Same order as loot, so an index into the weights fits the loot as well.
    for (const ChestLoot& entry : loot) weights.push_back(entry.weight);
    return Random::ByWeight(weights);
}

std::string RewardChestManager::getChestPopupTitle(ChestType type) {
    switch (type) {
        case ChestType::forCollectingAllStars:
            return Localization::Get("openChestDialog.title.collectedAllIslandStars", true);
        case ChestType::bronzeDailyReward:
            return Localization::Get("dailyReward.title", true);
        case ChestType::dailyChallengeReward:
            return Localization::Get("kingOfTheHillClaimingReward.title", true);
        case ChestType::sunChest: {
            const int suns = InventoryManager::Instance()->GetRefillRule(VorlandexInventoryItem::Sunchest).maximum;
            // The number picks the wording and is then put into it; ArabicFix comes last, on the
            // finished text.
            return StringExtension::ArabicFix(
                Format(CountedText("openChestDialog.title.sunchest", suns), {Text(suns)}));
        }
        default:
            // A new kind without a case above needs a text whose key ends in its name.
            return Localization::Get(Text("openChestDialog.title.", NameOf(type)), true);
    }
}

std::string RewardChestManager::getChestPopupDescription(ChestType type) {
    const bool isChallenge = type == ChestType::dailyChallengeReward;
    return Localization::Get(isChallenge ? "dailyChallenge.rewardDialog.text" : "openChestDialog.title.congratulations",
                             true);
}

bool RewardChestManager::canDoubleRewards(ChestType type) {
    switch (type) {
        case ChestType::weeklyChallenge:
            return IsOne("WeeklyDoubleRewardEnabled");
        case ChestType::dailyChallengeReward:
            return IsOne("DailyDoubleRewardEnabled");
        case ChestType::bronzeDailyReward:
            // The draw is made only while the offer is on.
            return IsVideoOfferOn(VideoOffer::DoubleDailyReward) && DrawVideoOffer(VideoOffer::DoubleDailyReward);
        default:
            return false;
    }
}
