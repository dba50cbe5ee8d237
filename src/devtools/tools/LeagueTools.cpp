// The letter rush at any point: letters, places, and the end of a league.
#include <nlohmann/json.hpp>

#include "core/prefs/QXPrefs.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "devtools/tools/EventSettings.h"
#include "events/letterrush/LetterRushManager.h"

namespace {

// Called inside the actions, so it takes the number as it is at the tap, and the usual one when
// there is none.
int NumberOr(int usual) { return CheatsManager::Instance()->Number().value_or(usual); }

void Say() {
    LetterRushManager& rush = *LetterRushManager::Instance();
    CheatsManager::Instance()->Say("Letter rush: ", NameOf(rush.Seat().CurrentLeague()), ", ",
                                   rush.EngagementPhaseProgress(), "/", rush.Data().NumLettersForEngagement,
                                   " letters for a seat");
}

// Periods are counted from the first one, so this begins one that nobody knows yet.
void Begin() {
    // The empty duration makes the start this very moment.
    EventSettings::Change(SettingsTurn::LetterRush, "Letter Rush",
                          {{"isEnabled", true}, {"dateStart", EventSettings::InUtc({})}});
    Say();
}

void SpellLetters() {
    LetterRushManager::Instance()->TakeLetters(NumberOr(10));
    Say();
}

// Begins a new period first, so that the rank is taken in that one and not in a period already
// under way. Say runs twice; the second message tells how things stand after the rank.
void End(int place) {
    Begin();
    LetterRushManager::Instance()->TakeRank(place);
    Say();
}

// Changes only the stored earlier position. It begins no period and takes no rank, unlike End.
void StandAt(int place) { QXPrefs::SetInt(LetterRushManager::previousPositionKey, place); }

}  // namespace

std::vector<DevTool> DevTools::LeagueTools() {
    return {
        {"Letter rush begins", Begin, "leagueSign"},
        {"Letters by number", SpellLetters, "leagueSign"},
        {"Ends: first place", [] { End(1); }, "goldChestIcon"},
        {"Ends: place by number", [] { End(NumberOr(10)); }, "placementChestIcon"},
        {"Ends: last place", [] { End(30); }, "leagueCopper"},
        {"Was at place by number", [] { StandAt(NumberOr(10)); }, "leagueSilver"},
    };
}
