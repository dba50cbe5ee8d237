/*
 * Decides at the start of a level whether balloons may come, then releases one when the moves left
 * hit a threshold. A tap opens the offer and holds the game; accepting, dismissing or a dialog
 * that fails to open all end in EndOffer, which lets the game go on. The reward is picked when the
 * balloon is made and stays in assignedPowerup for the dialog, the video, the reports and the
 * payout.
 */
#include "play/powerups/InGameAdPlacementManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/launch/GamePause.h"
#include "play/launch/LevelLauncher.h"
#include "play/lessons/TutorialManager.h"
#include "play/powerups/UIBallonAdDialog.h"
#include "play/videos/RewardedVideo.h"
#include "player/inventory/Items.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(InGameAdPlacementManager);

namespace {

constexpr const char* group = "InLevelAdPlacement";
constexpr const char* gamesPlayedKey = "InGameAd_games_played";  // since the last level with balloons
constexpr std::string_view balloonPause = "balloon";

// Null without a level and in endless mode, which keeps balloons out of both.
const LevelTemplate* RunningLevel() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    return level && !level->start.isEndless ? &level->levelTemplate : nullptr;
}

// Those of the settings that have a button in this level, and can be used right now: a lesson hides the others. People
// write the list: blanks and capitals don't matter.
std::vector<VorlandexInventoryItem> UsefulRewards(const LevelTemplate& level) {
    std::string list = RemoteValues::Get<std::string>(group, "reward");
    std::erase(list, ' ');
    std::vector<VorlandexInventoryItem> rewards;
    for (const std::string& name : RemoteValues::Split(list)) {
        // A name that the settings list twice is added twice, and so has twice the chance in the
        // draw.
        for (const auto item : level.inGamePowerUps) {
            if (ToLower(name) == ToLower(NameOf(item)) && TutorialManager::CanUse(item)) rewards.push_back(item);
        }
    }
    return rewards;
}

}  // namespace

void InGameAdPlacementManager::OnCreate() {
    using enum NotificationType;
    using Manager = InGameAdPlacementManager;
    NotificationCenter::AddListener({this, &Manager::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &Manager::OnMovesUpdated}, UpdateMovesConstraintHUD);
    NotificationCenter::AddListener({this, &Manager::OnGamePause}, GamePause);
    NotificationCenter::AddListener({this, &Manager::OnGameResume}, GameResume);
    for (const auto end : {GameWon, GameLost, ObjectivesMet, KillLevel}) {
        NotificationCenter::AddListener({this, &Manager::OnLevelFinished}, end);
    }
}

// A hold left behind by an open offer would otherwise outlive this component.
void InGameAdPlacementManager::OnDestroy() { GamePause::Release(balloonPause); }

// ---- when one comes

void InGameAdPlacementManager::OnGameStart() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Closed first, so that each early return leaves the level without balloons. Those returns
    // don't count the game as played either.
    isValidLevel = false;
    if (!RemoteValues::Get<bool>(group, "enabled") || !launcher || !RunningLevel()) return;
    movesThreshold = Items::ParseFloats(RemoteValues::Get<std::string>(group, "moves_threshold_array"));
    // Moves left count down, so the largest share is reached first.
    std::ranges::sort(movesThreshold, std::greater());
    nextThreshold = 0;
    const int gamesPlayed = QXPrefs::GetInt(gamesPlayedKey) + 1;
    // With a gap of 2, the counts 1 and 2 after a balloon level are too few and the third level
    // qualifies: two lie between.
    isValidLevel = launcher->CurrentLevelIndex() + 1 >= RemoteValues::Get<int>(group, "min_level") &&
                   gamesPlayed > RemoteValues::Get<int>(group, "levels_gap");
    // Starts again as soon as a level qualifies, whether or not a balloon really appears in it.
    QXPrefs::SetInt(gamesPlayedKey, isValidLevel ? 0 : gamesPlayed);
}

int InGameAdPlacementManager::movesLeftTrigger() const {
    const LevelTemplate* level = RunningLevel();
    if (!level || nextThreshold >= movesThreshold.size()) return -1;
    // Rounds down: a share of 0.5 in a level of 25 moves triggers at 12.
    return static_cast<int>(movesThreshold[nextThreshold] * static_cast<float>(level->numOfMoves));
}

void InGameAdPlacementManager::OnMovesUpdated(const Notification& note) {
    if (!isValidLevel || note.Get<int>() != movesLeftTrigger()) return;
    // Used up even if ShowBalloon then refuses, so a refused balloon isn't tried again at the same
    // threshold.
    ++nextThreshold;
    ShowBalloon();
}

// One at a time: a finger may be on its way to the one in the air.
void InGameAdPlacementManager::ShowBalloon() {
    if (balloon || !CanWatchVideo() || TutorialManager::IsInTutorial()) return;
    const std::vector<VorlandexInventoryItem> rewards = UsefulRewards(*RunningLevel());
    Object* made = rewards.empty() ? nullptr : Template::Make("play/adBalloon", &Host());
    if (!made) return;
    // Each entry is equally likely; the list isn't empty here, since nothing is made without
    // rewards.
    assignedPowerup = rewards[static_cast<std::size_t>(Random::Below(static_cast<int>(rewards.size())))];
    made->SetActive(true);
    balloon = made->Get<InGameAdBalloon>();
    balloon->Rise(assignedPowerup, [this] { showBalloonDialog(); });
    Report("balloon_appeared");
}

void InGameAdPlacementManager::Report(const char* action) const {
    Analytics::Get().SendEvent("in_level_ad", {{"action", action}, {"reward", std::string(NameOf(assignedPowerup))}});
}

// ---- the offer

void InGameAdPlacementManager::showBalloonDialog() {
    auto* dialog = GUIManager::ShowGUI<UIBallonAdDialog>(SRResources::CanvasScreens::GUI_BalloonAdPopup);
    // Without a dialog nobody could answer, so the offer ends as declined and the balloon flies
    // off.
    if (!dialog) return EndOffer(false);
    // Set before the hold, so that a GamePause message from then on doesn't hide the balloon.
    isOffering = true;
    GamePause::Hold(balloonPause);
    dialog->Init(assignedPowerup, *this);
    Report("balloon_tapped");
}

void InGameAdPlacementManager::ShowVideoAD() {
    Report("popup_accepted");
    // The video may outlast this component. The handle is tested first, where a bare pointer would
    // dangle.
    const auto then = [self = Handle<InGameAdPlacementManager>(*this)](bool hasPaid) {
        if (self) self->EndOffer(hasPaid);
    };
    WatchVideo("InGamePowerUpBalloon", {.reason = "balloon", .contents = {{assignedPowerup, 1}}}, then);
}

void InGameAdPlacementManager::CancelVideoAD() {
    Report("popup_dismissed");
    EndOffer(false);
}

// However it ends, the game goes on.
void InGameAdPlacementManager::EndOffer(bool hasPaid) {
    GamePause::Release(balloonPause);
    // Cleared only after the release: a GameResume that arrives during it still belongs to the
    // offer and must not close the level to balloons.
    isOffering = false;
    if (balloon) hasPaid ? balloon->Pop() : balloon->FlyOff();
    if (hasPaid) NotificationCenter::Post(NotificationType::BalloonADRewarded, assignedPowerup);
}

// ---- what else happens in the level

void InGameAdPlacementManager::OnGamePause() {
    // Hidden, not destroyed, so that it can come back after the pause.
    if (balloon && !isOffering) balloon->Host().SetActive(false);
}

// Who comes back from a pause is left in peace.
void InGameAdPlacementManager::OnGameResume() {
    if (isOffering) return;
    // No new balloon comes in this level after a pause; only one that was already in the air
    // returns.
    isValidLevel = false;
    if (balloon) Start(ShowAgainSoon());
}

Routine InGameAdPlacementManager::ShowAgainSoon() {
    co_await Seconds(0.3);
    // Asked again because the level may have ended, and the balloon with it, during the wait.
    if (balloon) balloon->Host().SetActive(true);
}

void InGameAdPlacementManager::OnLevelFinished() {
    isValidLevel = false;
    if (balloon) balloon->Host().Destroy();
}
