// A crew comes, collects and gives; its screens open at once.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "devtools/tools/EventSettings.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "events/crew/CrewEventManager.h"
#include "events/crew/CrewMessages.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

using namespace SRResources::CanvasScreens;
using namespace EventSettings;
using std::chrono::days;
using std::chrono::seconds;

// Dereferenced without a test, so a crew event manager must exist. CrewTools offers the tools that
// call this only after it has found an active one.
CrewEventManager& Crew() { return *CrewEventManager::Instance(); }

// The first one of a calendar that knows no other. It wears the theme of that number.
void BeginCrew(seconds left, int theme = 0) {
    // What is stored of earlier crews goes first, so that the new one doesn't take over their
    // state.
    for (const char* prefix : {"CrewEvent", "paid crew "}) Forget(prefix);
    // The start is reckoned back from the wanted end: with a duration of 7 days and 4 days left, 3
    // days have passed.
    const seconds passed = days(RemoteValues::Get<int>("Crew Event", "event_duration")) - left;
    // Keeps the cast within the known letters: a theme of -1 becomes 0, and one that is too high
    // becomes stpatrick.
    const auto letter = static_cast<EventLetter>(std::clamp(theme, 0, static_cast<int>(EventLetter::stpatrick)));
    // The extra second puts the start in the past even when nothing has passed yet. Only the start
    // depends on the time left; the end date is 30 days ahead in either case.
    const auto row = [&](const char* type, EventLetter id) {
        return Json{{"initial_date", OnTheWall(-passed - seconds(1))},
                    {"end_date", OnTheWall(days(30))},
                    {"type", type},
                    {"id", std::string(NameOf(id))}};
    };
    // Both rows cover the same dates, and only the specific one carries the theme. The calendar
    // goes into the settings as text, not as nested values.
    const Json calendar = {{"DataTables", {row("regular", EventLetter::regular), row("specific", letter)}}};
    Change(SettingsTurn::CrewEvent, "Crew Event",
           {{"enabled", true}, {"dates_table", JsonText(calendar)}, {"min_level", 0}});
}

void Say() {
    CheatsManager::Instance()->Say("Crew: ", Crew().TotalTilesWin(), " letters of yours, ",
                                   Crew().getTotalLetterScore(), " of all, ", Crew().TotalBadgesWin(), " medals");
}

// A negative count takes letters away; "No letters" passes the whole total negated. AddMedals
// works alike.
void AddLetters(int count) {
    Crew().AddTiles(count);
    Say();
}

void AddMedals(int count) {
    Crew().AddBadges(count);
    Say();
}

// Changes what is stored of the crew-mates, and lets the crew read it.
void AddLettersOfMates(int count) {
    // The key ends in the number of the current window, so the crew-mates of other windows stay as
    // they are.
    const std::string stored = Text("CrewEventBots_", Crew().Window().number);
    Json crew = ReadJson(QXPrefs::GetString(stored));
    // Without a stored crew there is nobody to change, and nothing is written.
    if (!crew.is_object()) return;
    // A missing amount counts as 0 and none falls below 0: 3 letters and -100000 give 0, which is
    // how "no letters" works.
    for (Json& mate : crew["bots"]) mate["amount_letters"] = std::max(0, mate.value("amount_letters", 0) + count);
    // Stored before the settings are read again, or the crew would still find the old amounts.
    QXPrefs::SetString(stored, JsonText(crew));
    RemoteValues::LetReadAgain(SettingsTurn::CrewEvent);
    Say();
}

// The prefix has no number, so the stored crew-mates of each window go, not just those of the
// current one.
void ChangeMates() {
    Forget("CrewEventBots_");
    RemoteValues::LetReadAgain(SettingsTurn::CrewEvent);
}

// Narrower than the clearing in BeginCrew: the stored crew-mates stay.
void CloseChests() {
    for (const char* prefix : {"CrewEventReward", "CrewEventBadge_", "paid crew "}) Forget(prefix);
}

void ThankForMedals(std::size_t givers) {
    std::vector<std::string> names;
    for (const CrewEventBot& mate : Crew().CurrentBots()) names.push_back(mate.name);
    // Cuts the list or fills it up to exactly this size: of 5 mates the first 2 remain, while a
    // single mate is followed by an empty name.
    names.resize(givers);
    auto* message = GUIManager::ShowGUI<UICrewRewardDialog>(GUI_CrewRewardDialog);
    if (message) message->InitAsBadgeReceived(names);
}

}  // namespace

std::vector<DevTool> DevTools::CrewTools() {
    std::vector<DevTool> tools = {
        {"Crew begins", [] { BeginCrew(days(4)); }, "crewSign"},
        {"Crew: theme by number", [] { BeginCrew(days(4), CheatsManager::Instance()->Number().value_or(1)); },
         "crewSign"},
        {"Crew: 10 s left", [] { BeginCrew(seconds(10)); }, "iconClock"},
    };
    // Find is used here and its result tested, since there may be no crew yet. The tools that
    // begin one are offered in any case; the others join once the list is built with an active
    // crew.
    const CrewEventManager* crew = CrewEventManager::Find();
    if (!crew || !crew->Is_active()) return tools;
    const DevTool ofTheCrew[] = {
        {"Crew invites", [] { GUIManager::ShowGUI(GUI_CrewInfoDialog); }, "crewSign"},
        {"Letters for a first try", [] { GUIManager::ShowGUI(GUI_CrewBonusDialog); }, "crewSign"},
        {"One letter more", [] { AddLetters(1); }, "letterTileGold"},
        {"Letters by number", [] { AddLetters(CheatsManager::Instance()->Number().value_or(50)); }, "letterTileGold"},
        {"No letters", [] { AddLetters(-Crew().TotalTilesWin()); }, "letterTileGold"},
        {"One medal more", [] { AddMedals(1); }, "dailyChallengeClosed"},
        {"Enough medals", [] { AddMedals(Crew().Data().max_badges + 1); }, "dailyChallengeOpened"},
        {"No medals", [] { AddMedals(-Crew().TotalBadgesWin()); }, "dailyChallengeClosed"},
        {"First medal", [] { ThankForMedals(1); }, "dailyChallengeClosed"},
        {"First two medals", [] { ThankForMedals(2); }, "dailyChallengeClosed"},
        {"Chests closed again", CloseChests, "silverChestIcon"},
        {"Crew-mates: one letter more", [] { AddLettersOfMates(1); }, "letterTileGold"},
        {"Crew-mates: no letters", [] { AddLettersOfMates(-100000); }, "letterTileGold"},
        {"Other crew-mates", ChangeMates, "iconFriends"},
    };
    tools.insert(tools.end(), std::begin(ofTheCrew), std::end(ofTheCrew));
    return tools;
}
