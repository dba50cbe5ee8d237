/*
 * Links the map, the level dialog and the board by notifications. A chosen level node opens the
 * info dialog, or asks for play at once if it is the first. GameStart runs a sequence that shows
 * the goals, calls out the start and waits for an idle board before it posts PlayerStartedPlaying.
 * The closed door opens the same dialog with the result that LevelLauncher kept. A kill or another
 * start ends the running sequence together with its reminder.
 */
#include "play/launch/LevelMapManager.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/dialogs/UILevelInfoDialog.h"
#include "play/hud/HudUIScreen.h"
#include "play/launch/LevelLauncher.h"
#include "play/launch/ObjectivesReminder.h"
#include "play/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/CanvasLoader.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/sound/SoundManager.h"

static const Registered<LevelMapManager> registered("LevelMapManager");

namespace {

using SRResources::CanvasScreens::GUI_LevelInfoDialog;

UILevelInfoDialog* ShowLevelDialog() { return GUIManager::ShowGUI<UILevelInfoDialog>(GUI_LevelInfoDialog); }

bool IsLevelDialogLeaving() {
    if (!GUIManager::IsScreenOpen(GUI_LevelInfoDialog)) return false;
    const CanvasLoader* canvas = GUIManager::GetGUI(GUI_LevelInfoDialog);
    return canvas && canvas->Screen() && canvas->Screen()->IsHiding();
}

}  // namespace

void LevelMapManager::OnBegin() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &LevelMapManager::OnSelectedMapNode}, UI_SelectedMapNode);
    NotificationCenter::AddListener({this, &LevelMapManager::OnPlayLevelButtonClicked}, PlayLevelButtonClicked);
    NotificationCenter::AddListener({this, &LevelMapManager::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &LevelMapManager::OnKillLevel}, KillLevel);
    NotificationCenter::AddListener({this, &LevelMapManager::OnBoardDoorClosed}, BoardDoorClosed);
}

// The first level starts without its dialog.
void LevelMapManager::OnSelectedMapNode(const Notification& note) {
    const int node = note.Get<int>();
    if (!MapArithmetic::IsMapNodeALevel(node)) return;
    if (node <= 0) return NotificationCenter::Post(NotificationType::PlayLevelButtonClicked);
    Start(ShowLevelInfo(MapArithmetic::GetLevelNumberForMapNodeIndex(node)));
}

void LevelMapManager::OnPlayLevelButtonClicked() {
    if (Port<ScreenFlowPort>::Get().IsViewingMap()) calledFromMap = true;
}

// The same dialog may still be leaving with the level before.
Routine LevelMapManager::ShowLevelInfo(int levelNumber) {
    while (IsLevelDialogLeaving()) co_await NextFrame();
    if (UILevelInfoDialog* dialog = ShowLevelDialog()) dialog->InitAsLevelInfo(levelNumber);
}

void LevelMapManager::OnGameStart() {
    // The sequence of an earlier start must end first: two at once would share the one reminder
    // and announce the player's start twice.
    OnKillLevel();
    startSequence = Start(StartSequence());
}

void LevelMapManager::OnKillLevel() {
    // The id is emptied as it is stopped, so a second kill finds none.
    Stop(std::exchange(startSequence, {}));
    if (reminder) reminder->Destroy();
}

void LevelMapManager::ShowReminder(const LevelView& view) {
    Object* made = Template::Make("play/hudObjectivesReminder", view.Host().Parent());
    // Without the template the level starts all the same; the later uses of the handle check it
    // first.
    if (!made) return;
    reminder = made;
    made->SetActive(true);
    if (auto* goals = made->Get<ObjectivesReminder>()) goals->Show(view.Level()->levelTemplate);
}

Routine LevelMapManager::StartSequence() {
    // A handle, since the view may go during the waits: the loop below tests it anew in each
    // frame. GameStart must come while a view exists.
    const Handle<LevelView> view = *LevelView::Current();
    ShowReminder(*view);
    co_await Seconds(3);
    if (reminder) reminder->Destroy();
    if (HudUIScreen* hud = HudUIScreen::Current()) hud->ShowObjectives();
    // The call to go comes four seconds after the start: three for the reminder, one for the goals
    // on the HUD.
    co_await Seconds(1);
    SoundManager::Play(SoundEvent::Go);
    NotificationCenter::Post(NotificationType::EncouragePlayer, std::string_view("encouragementText.go"));
    while (view && view->Level() && view->Level()->CurrentStateID() != TilePuzzleStateID::Idle) co_await NextFrame();
    NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
}

void LevelMapManager::OnBoardDoorClosed() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // OnGameEnded keeps no play for an endless round, so there is nothing to show then.
    if (!launcher || !launcher->LastPlay()) return;
    const PlayedLevel& play = *launcher->LastPlay();
    StatsManager* stats = StatsManager::Find();
    if (play.result.won && stats) {
        const bool isIslandEnd = MapArithmetic::IsLevelAtTheEndOfIsland(play.levelIndex);
        // The same checks as in LevelLauncher::Advance. They ask for the present state of the
        // statistics, so a step already taken there isn't repeated here.
        if (isIslandEnd && !stats->HasAlreadyWonLevel(play.levelIndex)) stats->JustWonLevel(play.levelIndex);
        if (play.levelIndex + 1 > stats->NumOfLevelsCompleted()) {
            NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, play.levelIndex + 1);
        }
    }
    if (UILevelInfoDialog* dialog = ShowLevelDialog()) dialog->InitAsGameOver(play);
}
