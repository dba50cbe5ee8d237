/*
 * Answers the screen flow by passing its calls on to the managers of levels, map, statistics,
 * lives and words. It enters itself as the FlowStage port when created and takes itself out when
 * destroyed. Its own part is small: it turns their results into the flow's terms, opens the
 * dialogs, and swaps the backdrop with the map.
 */
#include "app/flow/GameStage.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "levels/LevelValidation.h"
#include "map/MapViewManager.h"
#include "play/board/LevelView.h"
#include "play/dialogs/UILevelInfoDialog.h"
#include "play/launch/LevelLauncher.h"
#include "play/launch/LevelMapManager.h"
#include "play/launch/LevelReport.h"
#include "play/powerups/UIFreePowerupDialog.h"
#include "player/inventory/LiveManager.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/ModalDialogInfo.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/utils/Timers.h"

static const Registered<GameStage> registered("GameStage");

void GameStage::Describe(Class<GameStage>& c) { c.Field("backdrop", &GameStage::backdrop); }

void GameStage::OnCreate() { Port<FlowStage>::Register(this); }

// Clears the port, so that no later call through Stage() reaches a destroyed object.
void GameStage::OnDestroy() { Port<FlowStage>::Register(nullptr); }

int GameStage::LevelIndex() { return LevelLauncher::Instance()->CurrentLevelIndex(); }
int GameStage::NumOfLevelsCompleted() { return StatsManager::Instance()->NumOfLevelsCompleted(); }
void GameStage::IncrementLostLevel(int index) { StatsManager::Instance()->IncrementLostLevel(index); }
void GameStage::ClearMoveToNextLevel() { LevelMapManager::Instance()->movesToNextLevel = false; }
void GameStage::ClearCalledFromMap() { LevelMapManager::Instance()->calledFromMap = false; }

// A loaded dictionary wins. Of the rest, only one known to be absent is Failed; whatever is still
// undecided counts as Loading, so the flow can tell waiting from giving up.
FlowStage::Dictionary GameStage::DictionaryState() {
    const WordMatcher* words = WordMatcher::Instance();
    if (words->IsDictionaryLoaded()) return Dictionary::Ready;
    return words->HasNoDictionary() ? Dictionary::Failed : Dictionary::Loading;
}

bool GameStage::IsLevelPlayable() {
    const std::string fault = LevelValidation::FindFault(LevelLauncher::Instance()->CurrentLevel());
    // The index counts from 0 and the log from 1: index 11 is reported as level 12.
    if (!fault.empty()) Log::Error("Level ", LevelIndex() + 1, " can't be played: ", fault);
    return fault.empty();
}

void GameStage::RemoveLevel() {
    // With no level on view there is nothing to remove, and the call does nothing.
    if (LevelView* view = LevelView::Current()) view->Kill();
}

void GameStage::ShowPauseScreen(int number) {
    using SRResources::CanvasScreens::GUI_LevelInfoDialog;
    // The pause screen is the level info dialog in another form, which it takes on only here,
    // after it has been shown. Where none comes up, nothing is set.
    if (auto* dialog = GUIManager::ShowGUI<UILevelInfoDialog>(GUI_LevelInfoDialog)) dialog->InitAsPauseLevel(number);
}

void GameStage::ShowFreePowerUpDialogWhenDue(Object*, Object*) {
    using SRResources::CanvasScreens::GUI_FreePowerupDialog;
    // Asked before ShowGUI, so a dialog that isn't due never opens. The two objects passed in play
    // no part here.
    if (!UIFreePowerupDialog::hasToShowFreePowerupDialog()) return;
    if (auto* dialog = GUIManager::ShowGUI<UIFreePowerupDialog>(GUI_FreePowerupDialog)) dialog->InitAsFreePowerup();
}

AnalyticsProperties GameStage::ReportOnLevel() {
    const std::optional<PlayedLevel> play = LevelLauncher::Instance()->SummarizeRunningLevel();
    // Without a running level to sum up, the report is empty.
    return play ? LevelReport::EndOfGame(*play) : AnalyticsProperties{};
}

void GameStage::ShowNoMoreLivesDialog() {
    const int seconds = LiveManager::Instance()->SecondsLeftToReplenishALife();
    // Worked out once, from the seconds left when the dialog is asked for.
    const std::string text = UIUtils::FormatTimer("noMoreLives.text", seconds, "freeHearts.days", "freeHearts.day");
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "noMoreLives.title", .textKey = text});
}

void GameStage::LoadCurrentMap() {
    MapViewManager* maps = MapViewManager::Instance();
    // Reads the wish to move on and clears it in one go, so it serves a single load: if it was
    // true, this load gets true and the next one false, unless it is set again. It stands before
    // LoadCurrentMap so that the load already finds it.
    maps->shouldAutoShowLevelInfoScreen = std::exchange(LevelMapManager::Instance()->movesToNextLevel, false);
    maps->LoadCurrentMap();
    if (backdrop) backdrop->SetActive(false);
}

void GameStage::HideCurrentMap() {
    MapViewManager::Instance()->HideCurrentMap();
    // The counterpart of LoadCurrentMap: the backdrop fills the place of the hidden map until the
    // next load switches it off.
    if (backdrop) backdrop->SetActive(true);
}
