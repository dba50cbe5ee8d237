// What players are asked and told about each other. Faces come with a login: see "Test shop".
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "engine/base/Random.h"
#include "play/launch/LevelLauncher.h"
#include "social/account/JourneysDialog.h"
#include "social/friends/FriendsBeatenDialog.h"
#include "social/friends/FriendsJoinedDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using namespace SRResources::CanvasScreens;

namespace {

// Somebody new is among them each time: the same ones join once.
void LetFriendsJoin() {
    // The third id is put together at random, such as "new48213", while the first two stay the
    // same.
    FriendsJoinedDialog::Welcome({"1001", "1002", Text("new", Random::Below(1'000'000))}, Urgency::Asked);
}

void PassFriends() {
    // The dialog is about a level just played, so without a last play there is only a message.
    if (!LevelLauncher::Instance()->LastPlay()) return CheatsManager::Instance()->Say("Win a level first");
    std::vector<Score> passed;
    // The same two ids as in LetFriendsJoin, with the higher score first. Only id and score are
    // set; the rest of each entry keeps its defaults.
    for (const auto& [id, score] : {std::pair("1001", 900), std::pair("1002", 700)}) {
        Score one;
        one.user.id = id;
        one.score = score;
        passed.push_back(one);
    }
    FriendsBeatenDialog::Tell(passed);
}

}  // namespace

// Most questions just open their dialog by its id. The journeys need values to compare, and the
// news need friends, so these go through functions that make them up.
std::vector<DevTool> DevTools::FriendTools() {
    return {
        {"Questions"},
        {"Log in, or play as a guest?", [] { GUIManager::ShowGUI(GUI_LoginOrGuestDialog); }, "iconFriends"},
        {"Which journey?",
         [] {
             // The answer is thrown away: the question can be looked at, but this callback changes
             // nothing whichever journey is chosen.
             JourneysDialog::Ask({31, 74}, {8, 18}, [](bool) {});
         },
         "iconMap"},
        {"Follow us?", [] { GUIManager::ShowGUI(GUI_FollowUsDialog); }, "hud_starOn"},
        {"Leave an address?", [] { GUIManager::ShowGUI(GUI_RegisterEmailDialog); }, "iconMail"},
        {"Your name?", [] { GUIManager::ShowGUI(GUI_SetNameForLeaderboardDialog); }, "iconPencil"},
        {"Hearts from friends?", [] { GUIManager::ShowGUI(GUI_FriendsSelectorDialog); }, "powerUpIcon_lives"},
        {"News"},
        {"Friends have joined", LetFriendsJoin, "iconFriends", {}, true},
        {"Friends were passed", PassFriends, "iconTrophy"},
    };
}
