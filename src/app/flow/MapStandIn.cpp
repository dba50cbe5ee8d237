/*
 * Answers the screen flow from the launcher, the statistics and the word matcher, and is the
 * registered FlowStage from OnCreate to OnDestroy. LoadCurrentMap shows the map object with the
 * number of the next level, and may start a routine that goes on to that level without a click.
 * The button and the routine meet in OnNextLevelClickedMsg, which posts the node to open.
 */
#include "app/flow/MapStandIn.h"

#include <utility>

#include "board/words/WordMatcher.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/Object.h"
#include "play/board/LevelView.h"
#include "play/dialogs/UILevelInfoDialog.h"
#include "play/launch/LevelLauncher.h"
#include "play/launch/LevelMapManager.h"
#include "play/stats/StatsManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<MapStandIn> registered("MapStandIn");

void MapStandIn::Describe(Class<MapStandIn>& c) {
    c.Field("map", &MapStandIn::map);
    c.Field("levelNumber", &MapStandIn::levelNumber);
    c.Handler("OnNextLevelClickedMsg", &MapStandIn::OnNextLevelClickedMsg);
}

void MapStandIn::OnCreate() { Port<FlowStage>::Register(this); }

void MapStandIn::OnDestroy() { Port<FlowStage>::Register(nullptr); }

int MapStandIn::LevelIndex() { return LevelLauncher::Instance()->CurrentLevelIndex(); }
int MapStandIn::NumOfLevelsCompleted() { return StatsManager::Instance()->NumOfLevelsCompleted(); }
void MapStandIn::IncrementLostLevel(int index) { StatsManager::Instance()->IncrementLostLevel(index); }
void MapStandIn::ClearMoveToNextLevel() { LevelMapManager::Instance()->movesToNextLevel = false; }

FlowStage::Dictionary MapStandIn::DictionaryState() {
    const WordMatcher* words = WordMatcher::Instance();
    if (words->IsDictionaryLoaded()) return Dictionary::Ready;
    // Not loaded is two cases: Failed if there is no dictionary to wait for, otherwise Loading.
    return words->HasNoDictionary() ? Dictionary::Failed : Dictionary::Loading;
}

void MapStandIn::RemoveLevel() {
    if (LevelView* view = LevelView::Current()) view->Kill();
}

void MapStandIn::ShowPauseScreen(int number) {
    using SRResources::CanvasScreens::GUI_LevelInfoDialog;
    if (auto* dialog = GUIManager::ShowGUI<UILevelInfoDialog>(GUI_LevelInfoDialog)) dialog->InitAsPauseLevel(number);
}

void MapStandIn::LoadCurrentMap() {
    if (levelNumber) {
        // Players count levels from 1: with 4 levels completed the label says 5, while
        // OnNextLevelClickedMsg posts node 4.
        const std::string number = std::to_string(NumOfLevelsCompleted() + 1);
        levelNumber->SetText(StringExtension::ArabicFix(Format(Localization::Get("levelInfo.levelNumber"), {number})));
    }
    if (map) map->SetActive(true);
    // The flag is cleared as it is read, so one request moves on once and a later visit to the map
    // stays there.
    if (std::exchange(LevelMapManager::Instance()->movesToNextLevel, false)) Start(GoOnToNextLevel());
}

// The map shows for a moment first.
Routine MapStandIn::GoOnToNextLevel() {
    co_await Seconds(1);
    OnNextLevelClickedMsg();
}

void MapStandIn::HideCurrentMap() {
    if (map) map->SetActive(false);
}

void MapStandIn::OnNextLevelClickedMsg() {
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode, NumOfLevelsCompleted());
}
