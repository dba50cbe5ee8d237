/*
 * Listens for the notifications about friends and opens the dialog or sends the request that
 * belongs to each. News of passed friends takes several steps: a win sets hasJustWon, the next
 * scores use it up, and the dialog is queued with WindowsManager as a step after the level. A new
 * game clears the flag, so scores that come later aren't taken for those of the earlier win.
 */
#include "social/friends/FriendsDoor.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/time/PlayerPrefsUtils.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "social/friends/FriendsBeatenDialog.h"
#include "social/friends/FriendsJoinedDialog.h"
#include "social/friends/Invitations.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(FriendsDoor);

namespace {

constexpr const char* beatenCounter = "FriendsBeaten";
constexpr int beatenADay = 3;  // who plays much, passes many

}  // namespace

void FriendsDoor::OnBegin() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &FriendsDoor::OnGameWon}, GameWon);
    NotificationCenter::AddListener({this, &FriendsDoor::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &FriendsDoor::OnScores}, ReceivedLeaderboardScores);
    NotificationCenter::AddListener({this, &FriendsDoor::OnFriendsJoined}, ShowNewFriendsJoinedReward);
    NotificationCenter::AddListener({this, &FriendsDoor::AskForLives}, ShowFacebookRequestLivesDialog);
    NotificationCenter::AddListener({this, &FriendsDoor::Invite}, ShowFacebookInviteDialog);
}

void FriendsDoor::AskForLives() { GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_FriendsSelectorDialog); }
void FriendsDoor::Invite() { Invitations::Send(); }

void FriendsDoor::OnFriendsJoined(const Notification& note) {
    FriendsJoinedDialog::Welcome(note.Get<std::vector<std::string>>());
}

// The first scores after a win are those below its result.
void FriendsDoor::OnScores(const Notification& note) {
    // Read and cleared in one go: a second set of scores after the same win is ignored, even if
    // the first one had nobody to tell of.
    if (!std::exchange(hasJustWon, false)) return;
    const std::vector<Score> passed = FriendsBeatenDialog::PassedByLastLevel(note.Get<std::vector<Score>>());
    if (passed.empty() || PlayerPrefsUtils::GetTimesDoneTodayForItem(beatenCounter) >= beatenADay) return;
    const auto tell = [passed] {
        if (!LevelLauncher::Instance()->LastPlay()) return false;  // the next level runs already
        // Counted when the dialog is about to open, not when it is queued. A step that finds no
        // last play returns false before this and uses up none of the day's three.
        PlayerPrefsUtils::IncrementTimesDoneTodayForItem(beatenCounter);
        FriendsBeatenDialog::Tell(passed);
        return true;
    };
    WindowsManager::Instance()->AddStepAfterLevel(tell);
}
