// Coins that new stars save up and money buys out. They can't be spent while they lie there, and none is ever lost.
#pragma once

#include <chrono>
#include <optional>
#include <string>

// What can be done with the bank. It follows from what is stored, the levels won and the clock.
enum class PiggyBankState {
    UNBREAKABLE,
    BREAKABLE,
    FULL,
    FULL_DISCOUNT_1,  // cheaper for some time
    FULL_DISCOUNT_2   // may also be shaken, for a few coins
};

namespace PiggyBankData {

// The remote group "Piggy Bank".
bool Enabled();
int MinLevel();  // so many levels are won when it begins
int MinValue();  // from here on it can be broken
int MaxValue();
std::string Sku();
std::string DiscountSku();
std::string DiscountTag();
int ShakeCoinAmount();
int CoinsByTier(int starTier);  // what the first, second and third star of a level bring

bool IsUnlocked();  // switched on, and enough levels are won

int Bank();
void Fill(int coins);  // what doesn't fit is lost
int Empty();           // gives what was in it

// Asking begins the time of the discount, or ends it: the end is told once, then a new one begins.
PiggyBankState State();
std::optional<std::chrono::sys_seconds> DiscountEnd();  // in UTC, while it is cheaper

}  // namespace PiggyBankData
