// A match of two games on this desk. Both ask the same game server; the second one looks for what the first one opens.
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "engine/object/Object.h"
#include "levels/Letters.h"
#include "play/launch/LevelLauncher.h"
#include "social/account/SocialManager.h"
#include "social/match/MultiplayerManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

// The game itself makes none.
MultiplayerManager& TheMatch() {
    // A match that is already there is taken again, so the buttons of this list work on one and
    // the same. Only when Find gives null is an object made for it, under the persistent root.
    if (MultiplayerManager* match = MultiplayerManager::Find()) return *match;
    return Object::Create("MultiplayerManager", &World::PersistentRoot()).Add<MultiplayerManager>();
}

template <class... Parts>
void Say(const Parts&... parts) {
    CheatsManager::Instance()->Say(parts...);
}

// Stops before TheMatch() if the game server may not be asked, so a refusal doesn't even make a
// manager. CreateRoom gives the room's name back, and an empty one means that there is no room.
void ChallengePlayer(const std::string& player) {
    if (!CheatsManager::Instance()->MayAskGameServer()) return;
    const std::string room = TheMatch().CreateRoom({.opponent = player,
                                                    .self = SocialManager::ServerUserId(),
                                                    .levelIndex = LevelLauncher::Instance()->CurrentLevelIndex()});
    Say(room.empty() ? "No room: nobody to play with, or another match runs" : "Room " + room);
}

// The player comes through the callback, which hands the id on to ChallengePlayer. That one asks
// for leave again, since it also has a button of its own.
void ChallengeAnybody() {
    if (!CheatsManager::Instance()->MayAskGameServer()) return;
    TheMatch().GetRandomOnlinePlayer([](const std::optional<OnlinePlayer>& player) {
        // Both sides of the choice return nothing, which is what lets it stand as a statement. An
        // empty optional means that nobody was found.
        player ? ChallengePlayer(player->id) : Say("Nobody else plays right now");
    });
}

void LookForChallenges() {
    if (CheatsManager::Instance()->MayAskGameServer()) TheMatch().LookForChallenges();
}

// As the rules know it.
std::string TypedWord() {
    // The order counts: the whole text goes to upper case, the alphabet of the current language
    // picks its own letters from that, and only then is the result lowered.
    const std::string typed = StringExtension::ToUpper(CheatsManager::Instance()->text);
    std::string word = Letters::Of(Localization::Language()).GetWordFromProperCharacters(typed);
    for (char& letter : word) letter = LowerLetter(letter);
    return word;
}

void SendWord() { Say(TheMatch().SendWord(TypedWord()) ? "On its way" : "Not your turn, or no such word"); }
void Decipher() { Say(TheMatch().Decipher(TypedWord()) ? "That's it. Your turn!" : "That's not it"); }

}  // namespace

// An entry with nothing but a name has no action and serves as a heading for those below it. The
// others read the typed text when they are pressed, not when the list is made.
std::vector<DevTool> DevTools::MatchTools() {
    return {
        {"Two games meet"},
        {"Challenge player (text)", [] { ChallengePlayer(CheatsManager::Instance()->text); }, "iconFriends"},
        {"Challenge whoever plays", ChallengeAnybody, "iconFriends"},
        {"Look for a challenge", LookForChallenges, "iconMail"},
        {"Lose the line", [] { TheMatch().LoseConnection(); }, "iconGlobe"},
        {"They play"},
        {"Send word (text)", SendWord, "iconShare"},
        {"Decipher as (text)", Decipher, "iconPencil"},
        {"I have won", [] { TheMatch().Win(); }, "iconTrophy"},
        {"I give up", [] { TheMatch().Forfeit(); }, "iconCross"},
    };
}
