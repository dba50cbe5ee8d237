/*
 * Keeps a short log of invitations in the preferences, as one string with day, total wins, turn
 * and name for each, oldest first. Remember reads it whole, appends and writes it back, and the
 * queries parse it anew at each call, so nothing is held in memory. The WindowsManager writes to
 * it when an invitation has come up, and reads it to choose the next.
 */
#include "play/features/CameByItself.h"

#include <algorithm>
#include <sstream>
#include <string>
#include <vector>

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PlayerDay.h"
#include "engine/base/Text.h"
#include "player/stats/StatsManager.h"

namespace {

constexpr const char* latelyKey = "CameByItselfLately";  // "20811 34 7 login,20812 37 6 CrewEventFeature"
constexpr std::size_t mostRemembered = 30;

struct Visit {
    int day = 0;
    int wins = 0;  // in all, by then
    int turn = 0;
    std::string name = {};
};

std::vector<Visit> Lately() {
    std::vector<Visit> all;
    for (const std::string& entry : RemoteValues::Split(QXPrefs::GetString(latelyKey))) {
        std::istringstream text(entry);
        Visit& one = all.emplace_back();
        // The name is the rest of the entry, spaces included; a comma in it would cut the entry in
        // two.
        text >> one.day >> one.wins >> one.turn >> std::ws;
        std::getline(text, one.name);
    }
    return all;
}

int Today() { return static_cast<int>(PlayerDay::Today().time_since_epoch().count()); }
int TotalWins() {
    const StatsManager* stats = StatsManager::Find();
    return stats ? stats->TotalWins() : 0;
}
int TurnOf(Urgency urgency) { return static_cast<int>(urgency == Urgency::Offer ? Urgency::Question : urgency); }

}  // namespace

void CameByItself::Remember(Urgency urgency, std::string_view name) {
    std::vector<Visit> all = Lately();
    all.push_back({Today(), TotalWins(), TurnOf(urgency), std::string(name)});
    std::string list;
    // With 31 visits the loop starts at 1 and so drops the oldest.
    for (std::size_t i = all.size() > mostRemembered ? all.size() - mostRemembered : 0; i < all.size(); ++i) {
        list += Text(list.empty() ? "" : ",", all[i].day, " ", all[i].wins, " ", all[i].turn, " ", all[i].name);
    }
    QXPrefs::SetString(latelyKey, list);
}

int CameByItself::WinsSince() { return TotalWins() - Lately().back().wins; }

int CameByItself::TimesToday(std::string_view name) {
    const auto isIt = [name, today = Today()](const Visit& one) { return one.day == today && one.name == name; };
    // News may be remembered without a name, and those must not count as repeats of each other.
    return name.empty() ? 0 : static_cast<int>(std::ranges::count_if(Lately(), isIt));
}

int CameByItself::LastTime(std::string_view name) {
    const std::vector<Visit> all = Lately();
    // Searched from the newest back: of three visits the newest gives 3, the oldest 1, and a name
    // that isn't found 0.
    const auto last = std::ranges::find(all.rbegin(), all.rend(), name, &Visit::name);
    return name.empty() ? 0 : static_cast<int>(all.rend() - last);
}

bool CameByItself::HadItsTurn(Urgency urgency) {
    // After an event, news and events have had their turn, but questions and offers, which share
    // one, have not.
    return urgency > Urgency::Advert && TurnOf(urgency) <= Lately().back().turn;
}
