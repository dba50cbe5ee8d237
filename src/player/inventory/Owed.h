// What the player has won, bought or been given and doesn't hold yet. It is stored before anything shows it, and struck
// out by the exchange that pays it: whoever comes first pays, once.
//
//     Owed::Add({.id = "purchase 331", .reason = "coins_3", .reward = {.chest = {{{Item::coins, 60}}}}});
//     ...
//     if (Owed::Pay("purchase 331")) ShowThanks();
//     if (Owed::IsPaid("purchase 331")) TellTheShop();
//
// What goes with a prize (an emptied chest, the mark of the week) is stored as it is owed, within one
// Preferences::Transaction: paying needs nothing but the debt.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ports/RewardChest.h"

struct Debt {
    std::string id;        // "purchase 331": what was owed once is never owed again
    std::string reason;    // "coins_3", for the log
    RewardInfo reward;     // the prizes, and the words that come with them; its action is not stored
    bool isChest = false;  // waits on the map until the player opens it
    bool waits = false;    // elsewhere, until the player comes for it; all others are paid at the next start
};

namespace Owed {

bool Add(const Debt& debt);        // stored at once; false: known already, open or paid
bool Pay(std::string_view id);     // one exchange; false: nothing is open under this id
void Cancel(std::string_view id);  // it turned out that nothing is owed; what is paid stays paid
// And this outlives a power cut: now the shop, the friend or the league can be told.
bool IsPaid(std::string_view id);
bool IsKnown(std::string_view id);  // open or paid
std::vector<Debt> Open();           // oldest first, also what an earlier run left

// A name that nothing else has had: "video #17".
std::string NewId(std::string_view kind);

}  // namespace Owed
