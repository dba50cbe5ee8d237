/*
 * Runs the screens as one state machine, whose entry and exit hooks show and hide what belongs to
 * each state. Buttons and notifications lead to Perform, often inside a FadeToBlack callback, so
 * that the change happens in the dark and FadeToScene reveals the result. OnStart builds the
 * machine, which enters the main menu at once, then adds the listeners and may start a routine
 * towards the first level or the map. Two members carry an intention across a change of screen:
 * _mapNodeIndexToLaunchLevelInfo until EnterMap, and _onBoughtLivesAction until lives are bought.
 */
#include "app/flow/MenuManager.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "creatures/MenuTimedCharactersAnimationController.h"
#include "engine/platform/Window.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "play/board/LevelView.h"
#include "play/dialogs/UILevelInfoDialog.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/inventory/LiveManager.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/FriendsPort.h"
#include "ports/ModalDialogInfo.h"
#include "services/languages/DownloadLanguagesManager.h"
#include "ui/screens/Dialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/SceneFader.h"
#include "ui/sound/MusicManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(MenuManager);

namespace {

using enum MenuTransition;
using SRResources::CanvasScreens::GUI_LevelInfoDialog;

void Post(NotificationType type) { NotificationCenter::Post(type); }

// This helper and the two below accept an empty handle, so a scene may leave such a field unset.
void SetActive(const Handle<Object>& object, bool active) {
    if (object) object->SetActive(active);
}

void Show(const Handle<ScreenBase>& screen) {
    if (screen) screen->Show();
}

void Hide(const Handle<ScreenBase>& screen) {
    if (screen) screen->Hide(false);
}

void RemoveLevel() {
    if (LevelView* view = LevelView::Current()) view->Kill();
}

}  // namespace

void MenuManager::Describe(Class<MenuManager>& c) {
    c.Field("enableOnStart", &MenuManager::enableOnStart);
    c.Field("mainMenuScreen", &MenuManager::mainMenuScreen);
    c.Field("gameGraphics", &MenuManager::gameGraphics);
    c.Field("displays", &MenuManager::displays);
    c.Field("storyBoardAnchor", &MenuManager::storyBoardAnchor);
    c.Field("backdrop", &MenuManager::backdrop);
    c.Field("valentinesParticleSystem", &MenuManager::valentinesParticleSystem);
    c.Field("facebookRequestsScreen", &MenuManager::facebookRequestsScreen);
    c.Field("settingsButton", &MenuManager::settingsButton);
    c.Field("skipsMainMenu", &MenuManager::skipsMainMenu);

    c.Handler("OnMainMenuPlayButtonClickedMsg", &MenuManager::OnMainMenuPlayButtonClickedMsg);
    c.Handler("OnEndlessModeButtonClickedMsg", &MenuManager::OnEndlessModeButtonClickedMsg);
    c.Handler("OnNextLevelButtonClickedMsg", &MenuManager::OnNextLevelButtonClickedMsg);
    c.Handler("OnEndGameExitClickedMsg", &MenuManager::OnEndGameExitClickedMsg);
    c.Handler("OnBackButtonClickedMsg", &MenuManager::OnBackButtonClickedMsg);
    c.Handler("OnReplayButtonClickedMsg", &MenuManager::OnReplayButtonClickedMsg);
    c.Handler("OnPauseButtonClickedMsg", &MenuManager::OnPauseButtonClickedMsg);
    c.Handler("OnContinueButtonClickedMsg", &MenuManager::OnContinueButtonClickedMsg);
    c.Handler("OnRestartButtonClickedMsg", &MenuManager::OnRestartButtonClickedMsg);
    c.Handler("OnExitToMainMenuButtonClickedMsg", &MenuManager::OnExitToMainMenuButtonClickedMsg);
    c.Handler("OnExitToMapClickedMsg", &MenuManager::OnExitToMapClickedMsg);
    c.Handler("OnRequestLivesButtonClickedMsg", &MenuManager::OnRequestLivesButtonClickedMsg);
}

void MenuManager::OnBegin() { Port<ScreenFlowPort>::Register(this); }

void MenuManager::OnDestroy() {
    // Only the instance in charge clears the port. A surplus copy that is destroyed must not cut
    // off the one in use.
    if (IsTheInstance()) Port<ScreenFlowPort>::Register(nullptr);
}

// Needs the machine, which exists from OnStart on.
void MenuManager::OnUpdate() { _fsm->Update(); }

void MenuManager::LetPetalsFall(bool fall) {
    // Stopping ends the supply only: KickOffLevel clears the petals still in the air once it is
    // dark.
    if (valentinesParticleSystem) fall ? valentinesParticleSystem->Play() : valentinesParticleSystem->Stop();
}

void MenuManager::FadeToScene(float delay) {
    if (SceneFader* fader = SceneFader::Instance()) fader->FadeToScene({}, SceneFader::FADE_TIME, delay);
}

// Without a fader the change is seen, and happens all the same.
void MenuManager::FadeToBlack(const std::function<void()>& onComplete, float delay) {
    if (SceneFader* fader = SceneFader::Instance()) {
        // The delay is taken out of the fade, so the total stays the same. Of half a second, a
        // hopTime of 0.2 leaves 0.3 for the fade itself. A delay longer than FADE_TIME would make
        // the duration negative.
        fader->FadeToBlack(onComplete, SceneFader::FADE_TIME - delay, delay);
    } else if (onComplete) {
        onComplete();
    }
}

void MenuManager::HideLevel() const { SetActive(gameGraphics, false); }

// ---- the states

MenuState MenuManager::CurrentState() const { return _fsm ? _fsm->CurrentStateID() : MenuState::MainMenu; }

// The current state must have been given this transition in BuildMachine.
void MenuManager::Perform(MenuTransition transition) { _fsm->PerformTransition(transition); }

void MenuManager::BuildMachine() {
    _fsm = std::make_unique<Machine>("Menu", [](MenuState state) { Log::Info("Screen flow: ", NameOf(state)); });

    // The first state is entered while it is added, before the machine knows any other.
    State mainMenu(MenuState::MainMenu);
    mainMenu.AddTransition(ViewMap, MenuState::ViewingMap);
    mainMenu.AddTransition(ViewFacebookRequests, MenuState::ViewingFacebookRequests);
    // The way of endless mode: its restarts land in the main menu and choose their level from
    // there, without the map.
    mainMenu.AddTransition(Play, MenuState::Playing);
    mainMenu.DoBeforeEntering += [this] { EnterMainMenu(); };
    mainMenu.DoBeforeLeaving += [this] { HideMainMenu(); };
    // Transitions and hooks have to be complete before this call, since it already runs
    // EnterMainMenu. A hook added afterwards would miss the first entry.
    _fsm->AddState(std::move(mainMenu));

    State map(MenuState::ViewingMap);
    map.AddTransition(Back, MenuState::MainMenu);
    map.AddTransition(Play, MenuState::Playing);
    map.DoBeforeEntering += [this] { EnterMap(); };
    map.DoBeforeLeaving += [] { SoundManager::Stop(SoundEvent::Rain, 0.5f); };
    _fsm->AddState(std::move(map));

    State requests(MenuState::ViewingFacebookRequests);
    requests.AddTransition(Back, MenuState::MainMenu);
    requests.DoBeforeEntering += [this] { Show(facebookRequestsScreen); };
    requests.DoBeforeLeaving += [this] { Hide(facebookRequestsScreen); };
    _fsm->AddState(std::move(requests));

    State playing(MenuState::Playing);
    playing.AddTransition(Pause, MenuState::Paused);
    playing.AddTransition(GameOver, MenuState::GameOver);
    // RefuseLevel leaves this way: Playing is entered before it is known whether the level can
    // start.
    playing.AddTransition(ExitToMap, MenuState::ViewingMap);
    playing.DoBeforeEntering += [this] { EnterPlaying(); };
    _fsm->AddState(std::move(playing));

    State paused(MenuState::Paused);
    // EnterPlaying returns early when it comes from Paused, so going on costs no further life and
    // doesn't launch the level again.
    paused.AddTransition(Continue, MenuState::Playing);
    paused.AddTransition(ExitToMap, MenuState::ViewingMap);
    paused.AddTransition(Restart, MenuState::ViewingMap);
    paused.AddTransition(RestartEndless, MenuState::MainMenu);
    paused.AddTransition(ExitToMainMenu, MenuState::MainMenu);
    paused.DoBeforeEntering += [this] { EnterPaused(); };
    paused.DoBeforeLeaving += [this] { Hide(settingsButton); };
    _fsm->AddState(std::move(paused));

    State gameOver(MenuState::GameOver);
    // All three end on the map. Replay differs only in that ReplayLevel has stored a node
    // beforehand, whose dialog EnterMap then opens.
    for (const MenuTransition toMap : {ExitToMap, Replay, ViewMap})
        gameOver.AddTransition(toMap, MenuState::ViewingMap);
    for (const MenuTransition toMenu : {ReplayEndless, ExitToMainMenu, RestartEndless}) {
        gameOver.AddTransition(toMenu, MenuState::MainMenu);
    }
    // Unlike after a pause, EnterPlaying runs in full from here, even for Continue: it consumes a
    // life and kicks the level off.
    for (const MenuTransition toLevel : {Play, Continue}) gameOver.AddTransition(toLevel, MenuState::Playing);
    gameOver.DoBeforeLeaving += [] { Post(NotificationType::LeftGameOverScreen); };
    _fsm->AddState(std::move(gameOver));
}

void MenuManager::ShowMap() {
    if (MapViewManager* maps = MapViewManager::Find()) maps->LoadCurrentMap();
    SetActive(backdrop, false);
}

void MenuManager::HideMap() {
    if (MapViewManager* maps = MapViewManager::Find()) maps->HideCurrentMap();
    SetActive(backdrop, true);
}

void MenuManager::EnterMainMenu() {
    Analytics::Get().SendEvent("ViewingMainMenu");
    RemoveLevel();
    HideMap();
    Dialog::ResetStack();
    SetActive(mainMenuScreen, true);
    Show(settingsButton);
    Post(NotificationType::HideInfoBar);
    Post(NotificationType::HideNewInfoBar);
    if (MusicManager* music = MusicManager::Find()) music->PlayMenuMusic(1);
    // The start of the time that "Tap Play" reports.
    _enteredMenuTime = Clock::Now();
}

// Besides being the exit hook, it is called by StartFirstLevel and GoToMap while the state is
// still MainMenu. It then runs a second time when the state is left, so it must bear repeating.
void MenuManager::HideMainMenu() {
    SetActive(mainMenuScreen, false);
    Hide(settingsButton);
}

void MenuManager::EnterMap() {
    Analytics::Get().SendEvent("ViewingMap");
    LetPetalsFall(true);
    RemoveLevel();
    Dialog::ResetStack();
    HideLevel();
    ShowMap();

    // The first node starts its level at once: then the flow is in another state when this returns.
    const int node = std::exchange(_mapNodeIndexToLaunchLevelInfo, -1);
    // Node 0 is a real node, so -1 stands for none. The member was reset before this post, so the
    // next visit to the map doesn't open the same dialog again.
    if (node != -1) NotificationCenter::Post(NotificationType::UI_SelectedMapNode, node);
    // EnterPlaying has hidden the info bars by then. Posting the two messages below would bring
    // them back over the level.
    if (CurrentState() != MenuState::ViewingMap) return;
    Post(NotificationType::ShowInfoBar);
    Post(NotificationType::ShowNewInfoBar);
}

void MenuManager::EnterPaused() {
    Show(settingsButton);
    // The index counts from 0 and the dialog from 1: index 11 is shown as level 12.
    const int levelNumber = LevelLauncher::Instance()->CurrentLevelIndex() + 1;
    if (auto* dialog = GUIManager::ShowGUI<UILevelInfoDialog>(GUI_LevelInfoDialog)) {
        dialog->InitAsPauseLevel(levelNumber);
    }
}

// ---- from the start of the scene to its first screen

void MenuManager::OnStart() {
    for (std::size_t i = 0; i < enableOnStart.size(); ++i) {
        if (enableOnStart[i]) {
            enableOnStart[i]->SetActive(true);
        } else {
            // A missing entry is reported with its position in the list, and the ones after it are
            // still switched on.
            Log::Warning("ENABLE ON START NULL at position: ", i);
        }
    }
    Start(AnnounceGameInitialised());
    BuildMachine();
    // After BuildMachine, because handlers such as PlayLevel and OnGameEnded go to the machine.
    Listen();

    // Chosen for the first run, or left half way: words or voices of the language are still to come.
    if (!DownloadLanguagesManager::HasWhole(Localization::Language())) {
        NotificationCenter::Post(NotificationType::DownloadLanguagePack, Localization::Language());
    }
    // Without a completed level the first level comes next, whatever skipsMainMenu says. If
    // neither branch applies, the main menu that BuildMachine entered simply stays.
    if (StatsManager::Instance()->NumOfLevelsCompleted() == 0) {
        Start(StartFirstLevel());
    } else if (skipsMainMenu) {
        Start(GoToMap());
    }
    NotificationCenter::Post(NotificationType::MenuStarted);
}

Routine MenuManager::AnnounceGameInitialised() {
    co_await Seconds(5);
    NotificationCenter::Post(NotificationType::GameInitialised);
}

// A new player goes from the boot straight into the first level. It stays dark until there is something to see.
Routine MenuManager::StartFirstLevel() {
    // OnStart posts the request for the language pack before it starts this routine, so a download
    // set off by it can be waited for here.
    if (DownloadLanguagesManager::IsDownloading())
        co_await Until([] { return !DownloadLanguagesManager::IsDownloading(); });
    HideMainMenu();
    // He may have to read that his language didn't come: clouds and story would hide it, or pass unseen.
    if (ScreenStack::IsAnyOpen()) co_await Until([] { return !ScreenStack::IsAnyOpen(); });
    FadeToBlack({});
    if (MusicManager* music = MusicManager::Find()) music->StopMusic();
    // As long as the fade, so that the node is chosen when the screen is dark.
    co_await Seconds(0.5);
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode, 0);
}

Routine MenuManager::GoToMap() {
    HideMainMenu();
    FadeToBlack({});
    co_await Seconds(0.5);
    // Takes the same way as a tap on the button, the "Tap Play" event included. The wait of half a
    // second is cut to whole seconds, so it normally reports 0.
    OnMainMenuPlayButtonClickedMsg();
}

// ---- the buttons

void MenuManager::OnMainMenuPlayButtonClickedMsg() {
    const int seconds = static_cast<int>(Clock::Now() - _enteredMenuTime);
    Analytics::Get().SendEvent("Tap Play", {{"seconds", seconds}});
    if (auto* dancers =
            mainMenuScreen ? mainMenuScreen->GetInChildren<MenuTimedCharactersAnimationController>() : nullptr) {
        dancers->HopTogether();
    }
    // The delay gives the hop its 0.2 seconds before the dark. The windows are told last, because
    // EnterMap resets the dialog stack and would drop a dialog opened before it.
    FadeToBlack(
        [this] {
            Perform(ViewMap);
            FadeToScene();
            if (WindowsManager* windows = WindowsManager::Find()) windows->OnBackFromMainMenu();
        },
        hopTime);
}

void MenuManager::OnNextLevelButtonClickedMsg() {
    FadeToBlack([this] {
        HideLevel();
        // Only the main menu and game over know ViewMap, so this button belongs to a level that
        // has ended.
        Perform(ViewMap);
        FadeToScene();
    });
}

void MenuManager::OnBackButtonClickedMsg() {
    constexpr float barsLeave = 0.3f;  // behind the clouds
    FadeToBlack([this] {
        Perform(Back);
        // EnterMainMenu has just asked the info bars to hide. The dark is held 0.3 seconds longer
        // to cover their exit.
        FadeToScene(barsLeave);
    });
}

void MenuManager::OnReplayButtonClickedMsg() {
    const LiveManager* lives = LiveManager::Instance();
    // The replay is handed over as the action to run once lives are bought. Without a LiveManager
    // there is no limit.
    if (lives && !lives->CanPlay()) return ShowNoMoreLivesDialog([this] { ReplayLevel(); });
    ReplayLevel();
}

void MenuManager::ReplayLevel() {
    // Must be set before Perform, which runs EnterMap, where the node is read and reset.
    _mapNodeIndexToLaunchLevelInfo =
        MapArithmetic::GetLeaderBoardIdForLevelIndex(LevelLauncher::Instance()->CurrentLevelIndex());
    Perform(Replay);
}

void MenuManager::OnEndlessModeButtonClickedMsg() {
    if (EndlessModeManager::IsEndlessEnabled()) {
        const LiveManager* lives = LiveManager::Instance();
        if (lives && !lives->CanPlay()) {
            // LeaveEndlessMode and RestartLevel call this with the screen still black, and the
            // dialog would stay hidden behind it.
            FadeToScene();
            // After a purchase the whole method runs again, so the lives are checked anew.
            return ShowNoMoreLivesDialog([this] { OnEndlessModeButtonClickedMsg(); });
        }
        EndlessModeManager::Instance()->Play();
        return NotificationCenter::Post(NotificationType::UI_SelectedMapNode,
                                        EndlessModeManager::LEVEL_INDEX_FOR_ENDLESS_MODE);
    }
    const std::string unlockLevel = Text(EndlessModeManager::LEVEL_NUMBER_WHEN_TO_ENABLE);
    const std::string text =
        StringExtension::ArabicFix(Format(Localization::Get("endlessMode.locked.text"), {unlockLevel}));
    // The title goes as a key, but the text is already translated, with the level number filled
    // in.
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "playSubMenu.endless", .textKey = text});
}

void MenuManager::LeaveEndlessMode(bool playsAgain) {
    FadeToBlack([this, playsAgain] {
        HideLevel();
        Perform(playsAgain ? ReplayEndless : ExitToMainMenu);
        // A new game isn't faded in here: KickOffLevel or the story board does that, and without
        // lives the called method does it itself.
        playsAgain ? OnEndlessModeButtonClickedMsg() : FadeToScene();
    });
}

void MenuManager::OnRequestLivesButtonClickedMsg() { Port<FriendsPort>::Get().RequestLives(); }

void MenuManager::ShowNoMoreLivesDialog(std::function<void()> onBoughtLives) {
    // Replaces what an earlier call left. An empty function therefore cancels an old action, as
    // OnShowNoMoreLivesDialog needs.
    _onBoughtLivesAction = std::move(onBoughtLives);
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_NoMoreLivesDialog);
}

// ---- the messages

void MenuManager::Listen() {
    using enum NotificationType;
    // RestoredAtlases isn't among these: AbortGame adds that listener when it exits to the map,
    // and it goes when the pictures arrive or the next level is entered.
    const std::pair<Listener, NotificationType> listeners[] = {
        {{this, &MenuManager::OnMenuTransition}, NotificationType::MenuTransition},
        {{this, &MenuManager::OnGameEnded}, GameWon},
        {{this, &MenuManager::OnGameEnded}, GameLost},
        {{this, &MenuManager::PlayLevel}, PlayLevelButtonClicked},
        {{this, &MenuManager::OnShowNoMoreLivesDialog}, NotificationType::ShowNoMoreLivesDialog},
        {{this, &MenuManager::StartLevel}, StoryBoardFinished},
        {{this, &MenuManager::KillLevel}, BoardDoorClosed},
        {{this, &MenuManager::OnPrePoolingReady}, PrePoolingReady},
        {{this, &MenuManager::OnDequeueModalDialog}, UI_DequeueModalDialog},
        {{this, &MenuManager::OnBoughtLives}, BoughtLives},
    };
    for (const auto& [listener, type] : listeners) NotificationCenter::AddListener(listener, type);
}

void MenuManager::OnMenuTransition(const Notification& note) { Perform(note.Get<::MenuTransition>()); }

void MenuManager::OnGameEnded() {
    Window::KeepAwake(false);
    SoundManager::Stop(SoundEvent::SelectPowerUp_Loop);
    // RestartLevel and AbortGame post GameLost too, often from Paused, which has no GameOver
    // transition. Without this test such a message would ask the machine for a step it doesn't
    // know.
    if (CurrentState() == MenuState::Playing) Perform(GameOver);
}

// The level's dialog waits below, with the button that plays.
void MenuManager::OnShowNoMoreLivesDialog() { ShowNoMoreLivesDialog({}); }

// Used once: lives bought later must not start a level.
void MenuManager::OnBoughtLives() {
    // The member is emptied before the call, so the action may store a new one. The endless retry
    // does that if there are still too few lives to play.
    if (const auto action = std::exchange(_onBoughtLivesAction, {})) action();
}

void MenuManager::OnDequeueModalDialog(const Notification& note) {
    // The info is taken by value and nothing is captured: the routine goes on in the next frame,
    // when the note and this lambda are gone.
    const auto showAgain = [](ModalDialogInfo info) -> Routine {
        co_await NextFrame();
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog, info);
    };
    Start(showAgain(note.Get<ModalDialogInfo>()));
}
