/*
 * Leads the player into a level and out of it. A tapped node either starts play at once or goes
 * through the WindowsManager to the level dialog. GameStart then runs StartSequence, which ends by
 * posting PlayerStartedPlaying, and BoardDoorClosed brings the results. The sequence, the reminder
 * and the streak badge belong to one level, and OnKillLevel clears them, also before a new start.
 */
#include "play/features/LevelMapManager.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/dialogs/StreakGifts.h"
#include "play/dialogs/UILevelInfoDialog.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/WindowsManager.h"
#include "play/hud/HudUIScreen.h"
#include "play/hud/ObjectivesReminder.h"
#include "play/launch/LevelLauncher.h"
#include "play/videos/IslandGate.h"
#include "player/inventory/InventoryManager.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/CanvasLoader.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/UITransitions.h"
#include "ui/sound/SoundManager.h"

REGISTER(LevelMapManager);

namespace {

using SRResources::CanvasScreens::GUI_LevelInfoDialog;

constexpr double secondsUntilBoardShows = 1.4;

UILevelInfoDialog* ShowLevelDialog() { return GUIManager::ShowGUI<UILevelInfoDialog>(GUI_LevelInfoDialog); }

int NumOfOpenScreens() { return ScreenStack::Older().Count() + ScreenStack::Newer().Count(); }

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
    NotificationCenter::AddListener({this, &LevelMapManager::OnPlayerStartedPlaying}, PlayerStartedPlaying);
    NotificationCenter::AddListener({this, &LevelMapManager::OnMapLoaded}, MapLoaded);
}

// Before the player travels on.
void LevelMapManager::OnMapLoaded() {
    // It must capture nothing: a routine reads its captures from the lambda object, and that is
    // gone before the half second is over.
    const auto show = []() -> Routine {
        co_await Seconds(0.5);
        if (StatsManager* stats = StatsManager::Find()) stats->ShowUnlockedCharacter();
    };
    Start(show());
}

// The first level and the endless mode start without the dialog.
void LevelMapManager::OnSelectedMapNode(const Notification& note) {
    const int node = note.Get<int>();
    if (!MapArithmetic::IsMapNodeALevel(node)) return;
    const bool startsAtOnce = node <= 0 || EndlessModeManager::IsPlayingEndlessMode();
    if (startsAtOnce) {
        // Boosts were chosen for another level, and not paid yet.
        if (InventoryManager* inventory = InventoryManager::Find()) inventory->ResetEquipped();
        NotificationCenter::Post(NotificationType::PlayLevelButtonClicked);
    } else if (WindowsManager* windows = WindowsManager::Instance()) {
        // While the WindowsManager itself has the map choose the next level, it ignores this call
        // and shows the dialog later, after what waits.
        windows->CheckHasToShowLevelInfo();
    }
}

void LevelMapManager::OnPlayLevelButtonClicked() {
    // Set but not cleared here, so a click outside the map leaves it as it is. It is reset when
    // play starts or the results are left.
    if (Port<ScreenFlowPort>::Get().IsViewingMap()) calledFromMap = true;
}

void LevelMapManager::ShowLevelInfo() { Start(ShowLevelInfoWhenFree()); }

// The same dialog may still be leaving with the level before.
Routine LevelMapManager::ShowLevelInfoWhenFree() {
    while (IsLevelDialogLeaving()) co_await NextFrame();
    // Read after the wait, for another level may have been chosen by then.
    const int level = LevelLauncher::Instance()->CurrentLevelIndex();
    if (level < 0) co_return;  // the gate has no dialog
    if (IslandGate::IsClosed(level)) {
        IslandGate::OfferVideo(level);
        co_return;
    }
    // The index counts from 0 and the dialog from 1: index 11 is shown as level 12.
    if (UILevelInfoDialog* dialog = ShowLevelDialog()) dialog->InitAsLevelInfo(level + 1);
}

void LevelMapManager::OnGameStart() {
    // A sequence or reminder of the level before would otherwise run on into this one.
    OnKillLevel();
    if (!LevelView::Current()->Level()->start.isEndless) startSequence = Start(StartSequence());
}

void LevelMapManager::OnKillLevel() {
    // The exchange empties the id, so a second call, as when GameStart follows KillLevel, doesn't
    // stop the same routine again.
    Stop(std::exchange(startSequence, {}));
    if (reminder) reminder->Destroy();
    if (streakBadge) streakBadge->Destroy();
}

void LevelMapManager::ShowReminder(const LevelView& view) {
    Object* made = Template::Make(SRResources::CanvasScreens::GUI_InOutLevelMessage.path, view.Host().Parent());
    if (!made) return;
    reminder = made;
    made->SetActive(true);
    if (auto* goals = made->Get<ObjectivesReminder>()) goals->Show(*view.Level());
}

// Where the special tiles come from that lie on the board.
Routine LevelMapManager::ShowStreakGifts(const LevelView& view) {
    // This refers into the level and is used just before the first wait, since the level may be
    // gone afterwards.
    const auto& gifts = view.Level()->start.winStreakBoosts;
    Object* made = gifts.empty() ? nullptr : Template::Make("play/streakBadge", view.Host().Parent());
    if (!made) co_return;
    streakBadge = made;
    made->SetActive(true);
    made->Get<StreakGifts>()->Show(gifts);
    const Handle<UITransitions> badge = *made->Get<UITransitions>();
    badge->Show();
    co_await Seconds(3);
    // OnKillLevel may have destroyed the badge in these three seconds. This routine isn't stopped
    // along with startSequence, so it has to look for itself.
    if (badge) badge->Hide([badge] { badge->Host().Destroy(); });
}

Routine LevelMapManager::StartSequence() {
    // A handle, because the view can vanish during the waits; the loops below test it each frame.
    const Handle<LevelView> view = *LevelView::Current();
    if (view->Level()->tutorial.IsRunning()) {  // who is taught begins as soon as there is something to see
        co_await Seconds(secondsUntilBoardShows);
        if (HudUIScreen* hud = HudUIScreen::Current()) hud->ShowObjectives();
        while (view && view->Level() && !view->Level()->player.IsAwaited()) co_await NextFrame();
        NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
        co_return;
    }
    ShowReminder(*view);
    co_await Seconds(3);
    // There is no reminder if its template couldn't be made.
    if (auto* goals = reminder ? reminder->Get<ObjectivesReminder>() : nullptr) goals->Leave();
    if (HudUIScreen* hud = HudUIScreen::Current()) hud->ShowObjectives();
    co_await Seconds(1);
    SoundManager::Play(SoundEvent::Go);
    NotificationCenter::Post(NotificationType::EncouragePlayer, std::string_view("encouragementText.go"));
    // Started and not awaited: the badge stays for its 3 seconds while the wait for the idle board
    // goes on, so it holds up nothing.
    Start(ShowStreakGifts(*view));
    while (view && view->Level() && view->Level()->CurrentStateID() != TilePuzzleStateID::Idle) co_await NextFrame();
    // Comes 4 seconds after the start at the earliest. On it LevelGifts offers its present, the
    // WindowsManager stops showing what waits, and calledFromMap is cleared.
    NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
}

// ---- after the level

void LevelMapManager::OnBoardDoorClosed() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher || !launcher->LastPlay()) return;
    const PlayedLevel& play = *launcher->LastPlay();
    // Who welcomes a creature that was just freed shows the results afterwards.
    const int openBefore = NumOfOpenScreens();
    if (StatsManager* stats = StatsManager::Find(); stats && play.result.won) stats->ShowUnlockedCharacter();
    // The count tells whether ShowUnlockedCharacter has opened a screen: from 1 to 2 it has, and
    // the results wait; if it stays at 1 they open now.
    if (NumOfOpenScreens() > openBefore) return;
    ShowResults();
}

void LevelMapManager::ShowResults() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Others may call this too, not just OnBoardDoorClosed, so it checks for a last play itself.
    if (!launcher || !launcher->LastPlay()) return;
    if (UILevelInfoDialog* dialog = ShowLevelDialog()) dialog->InitAsGameOver(*launcher->LastPlay());
}
