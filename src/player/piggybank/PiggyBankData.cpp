/*
 * Keeps a bank of coins in the preferences and derives its state from them, the remote values and
 * the number of levels won. Fill and Empty both write through Store, which notes when the bank
 * became full and at how many levels. State counts from that note to move from full to the first
 * discount and on to the second, and it alone starts or clears the discount that DiscountEnd
 * reports.
 */
#include "player/piggybank/PiggyBankData.h"

#include <algorithm>

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PersonalEnd.h"
#include "engine/base/Text.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"

namespace {

constexpr const char* group = "Piggy Bank";
constexpr const char* bankKey = "piggybank_bank";
constexpr const char* fullSinceKey = "piggybank_fullpbtimestamp";
constexpr const char* levelFromFullKey = "piggybank_levelfromfull";
constexpr const char* discountKey = "piggybank_discount1pbtimestamp";

// Only crossing the maximum changes the notes. With a maximum of 1000, going from 990 to 1000 sets
// them, storing 1000 again leaves the first time and level in place, and falling below clears
// them.
void Store(int coins) {
    const Preferences::Transaction together;
    QXPrefs::SetString(bankKey, Text(coins));
    const bool wasFull = QXPrefs::HasKey(fullSinceKey);
    const bool isFull = coins >= PiggyBankData::MaxValue();
    if (isFull && !wasFull) {
        QXPrefs::SetString(fullSinceKey, ServerTime::DateToString(NowOnTheWall()));
        QXPrefs::SetString(levelFromFullKey, Text(StatsManager::NumOfLevelsCompleted()));
    } else if (!isFull && wasFull) {
        QXPrefs::DeleteKey(fullSinceKey);
        QXPrefs::SetString(levelFromFullKey, "-1");
    }
}

// Without a readable note -1 stands in, and the result is one more than the levels won.
int LevelsSinceFull() {
    return StatsManager::NumOfLevelsCompleted() -
           RemoteValues::Parse<int>(QXPrefs::GetString(levelFromFullKey)).value_or(-1);
}

PersonalEnd EndOfDiscount() {
    const std::chrono::hours length(RemoteValues::Get<int>(group, "discount_duration"));
    return {.key = discountKey, .length = length, .isStoredOnTheWall = true};
}

TimeWindow Discount() { return EndOfDiscount().Window(NowUtc()); }

}  // namespace

bool PiggyBankData::Enabled() { return RemoteValues::Get<bool>(group, "enabled"); }
int PiggyBankData::MinLevel() { return RemoteValues::Get<int>(group, "starting_level"); }
int PiggyBankData::MinValue() { return RemoteValues::Get<int>(group, "min_coins"); }
int PiggyBankData::MaxValue() { return RemoteValues::Get<int>(group, "max_coins"); }
std::string PiggyBankData::Sku() { return RemoteValues::Get<std::string>(group, "sku"); }
std::string PiggyBankData::DiscountSku() { return RemoteValues::Get<std::string>(group, "discount_sku"); }
std::string PiggyBankData::DiscountTag() { return RemoteValues::Get<std::string>(group, "discount_tag"); }
int PiggyBankData::ShakeCoinAmount() { return Items::GiftOf(RemoteValues::Get<int>(group, "shake_coin_amount")); }

// Tiers count from 0. A tier outside the list, or an entry that is no number, brings nothing.
int PiggyBankData::CoinsByTier(int starTier) {
    const auto coins = RemoteValues::Split(RemoteValues::Get<std::string>(group, "sun_coins_ratio"));
    if (starTier < 0 || starTier >= std::ssize(coins)) return 0;
    return RemoteValues::Parse<int>(coins[static_cast<std::size_t>(starTier)]).value_or(0);
}

bool PiggyBankData::IsUnlocked() { return Enabled() && StatsManager::NumOfLevelsCompleted() >= MinLevel(); }

int PiggyBankData::Bank() { return std::max(0, RemoteValues::Parse<int>(QXPrefs::GetString(bankKey)).value_or(0)); }

// A bank that has become smaller keeps what it holds.
void PiggyBankData::Fill(int coins) {
    // With 990 of 1000 in the bank, 25 coins add 10. If the maximum drops to 800, the room is -190
    // and nothing is stored.
    const int fitting = std::min(coins, MaxValue() - Bank());
    if (fitting > 0) Store(Bank() + fitting);
}

int PiggyBankData::Empty() {
    const int coins = Bank();
    Store(0);
    return coins;
}

// The tests go from the emptiest bank upwards, so the discounts are looked at only when it is
// full. If the discount has run out 25 levels after filling, this call deletes its key and gives
// FULL_DISCOUNT_2; the next call finds no key and starts a new discount. From 40 levels on it
// stays at FULL_DISCOUNT_2.
PiggyBankState PiggyBankData::State() {
    constexpr int levelsUntilDiscount = 20, levelsUntilShake = 40;
    if (Bank() < MinValue()) return PiggyBankState::UNBREAKABLE;
    if (Bank() < MaxValue()) return PiggyBankState::BREAKABLE;
    const bool hasBegun = QXPrefs::HasKey(discountKey);
    if (LevelsSinceFull() >= levelsUntilShake || (hasBegun && !Discount().isOn)) {
        QXPrefs::DeleteKey(discountKey);
        return PiggyBankState::FULL_DISCOUNT_2;
    }
    if (LevelsSinceFull() < levelsUntilDiscount) return PiggyBankState::FULL;
    // Set only where none has begun, or each call would push the end further away.
    if (!hasBegun) EndOfDiscount().Set(NowUtc() + EndOfDiscount().length);
    return PiggyBankState::FULL_DISCOUNT_1;
}

std::optional<Moment> PiggyBankData::DiscountEnd() {
    const TimeWindow discount = Discount();
    return discount.isOn ? std::optional(discount.end) : std::nullopt;
}
