/*
 * Turns notifications into dialogs that give power-ups. A new power-up and the present of a level
 * go through GiveAtRest, which shows them once the board is quiet or, if the level ends first,
 * hands them to the WindowsManager for the map. The comfort after two losses takes a way of its
 * own and opens above the results.
 */
#include "play/features/LevelGifts.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "play/board/LevelView.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/lessons/TutorialManager.h"
#include "play/powerups/PowerUpUse.h"
#include "play/powerups/UIFreePowerupDialog.h"
#include "play/powerups/UINewPowerupDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/SceneFader.h"

REGISTER(LevelGifts);

namespace {

using SRResources::CanvasScreens::GUI_FreePowerupDialog;

// None once it comes to its end.
const TilePuzzleController* RunningLevel() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    return level && !level->ending.HasBegun() ? level : nullptr;
}

// Neither tiles, nor a word, nor a power-up, nor a lesson are on their way.
bool IsAtRest(const TilePuzzleController& level) {
    return level.CurrentStateID() == TilePuzzleStateID::Idle && level.word.Letters().empty() &&
           !PowerUpUse::IsAnyRunning() && !TutorialManager::IsLevelWithTutorial() && SceneFader::IsSceneClear();
}

// Reads the mark and then overwrites it, so it may be called just once for each loss. Losing level
// 7 stores 7 and gives false, losing it again gives true, and a loss on 8 in between starts the
// count anew.
bool IsSecondLossInARow(int levelNumber) {
    constexpr const char* lastLevelLostKey = "lastLevelLost";
    const bool isIt = QXPrefs::GetInt(lastLevelLostKey) == levelNumber;
    QXPrefs::SetInt(lastLevelLostKey, levelNumber);
    QXPrefs::Save();
    return isIt;
}

Routine GiveLongestWord() {
    // The LevelMapManager opens the results on the same notification; a frame later they are there
    // to be covered.
    co_await NextFrame();  // above the results
    if (auto* dialog = GUIManager::ShowGUI<UIFreePowerupDialog>(GUI_FreePowerupDialog)) dialog->InitAsFreeLongestWord();
}

}  // namespace

void LevelGifts::OnBegin() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &LevelGifts::OnNewPowerup}, NewPowerup);
    NotificationCenter::AddListener({this, &LevelGifts::OfferPresent}, PlayerStartedPlaying);
    NotificationCenter::AddListener({this, &LevelGifts::OfferPresent}, FinishedTutorial);
    NotificationCenter::AddListener({this, &LevelGifts::OnBoardDoorClosed}, BoardDoorClosed);
}

void LevelGifts::OnNewPowerup(const Notification& note) {
    Start(GiveAtRest([item = note.Get<VorlandexInventoryItem>()] { return UINewPowerupDialog::Give(item); }));
}

// After the lesson, where there is one.
void LevelGifts::OfferPresent() {
    if (TutorialManager::IsLevelWithTutorial() || !UIFreePowerupDialog::hasToShowFreePowerupDialog()) return;
    Start(GiveAtRest([] {
        // Asked again, since time has passed. On the map no level is running, so this present
        // lapses there, while a new power-up is still handed over.
        if (!RunningLevel() || !UIFreePowerupDialog::hasToShowFreePowerupDialog()) return false;
        auto* dialog = GUIManager::ShowGUI<UIFreePowerupDialog>(GUI_FreePowerupDialog);
        if (dialog) dialog->InitAsFreePowerup();
        return dialog != nullptr;
    }));
}

// When the player has seen what came of a lesson. The level may have ended with it: then on the map.
Routine LevelGifts::GiveAtRest(std::function<bool()> show) {
    // True without a level as well, or the wait would not end when the level does.
    const auto isTimeForIt = [] { return !RunningLevel() || IsAtRest(*RunningLevel()); };
    while (RunningLevel()) {
        co_await Until(isTimeForIt);
        co_await Seconds(0.5);
        // The player may have begun a word in this half second. Then the wait starts anew, or the
        // loop ends if the level is over.
        if (!RunningLevel() || !IsAtRest(*RunningLevel())) continue;
        show();
        co_return;
    }
    if (WindowsManager* windows = WindowsManager::Find()) windows->AddStepAfterLevel(std::move(show));
}

// Once in the life of the game.
void LevelGifts::OnBoardDoorClosed() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher || !launcher->LastPlay() || launcher->LastPlay()->result.won) return;
    constexpr const char* group = "Free Longest Word on Double Fail";
    const int levelNumber = launcher->LastPlay()->levelIndex + 1;
    // With the default of 5, level 6 is the first that can bring it.
    const bool isOn = RemoteValues::Get<bool>(group, "isEnabled", false) &&
                      levelNumber > RemoteValues::Get<int>(group, "levelNumberAfterWhichWeGiveIt", 5);
    // Called before isOn is looked at, so that a loss is noted even while the setting is off.
    const bool isSecondLoss = IsSecondLossInARow(levelNumber);
    if (isOn && isSecondLoss && !UIFreePowerupDialog::HasGivenLongestWord()) Start(GiveLongestWord());
}
