// The screen flow: main menu, map, level, pause and game over. It starts and removes levels, and shows the story that
// comes before some of them.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/SingleInstance.h"
#include "core/states/FSMSystem.h"
#include "engine/draw/Panel.h"
#include "engine/particles/ParticleSystem.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/ScreenBase.h"

class Notification;

class MenuManager : public SingleInstance<MenuManager>, public ScreenFlowPort {
  public:
    // From the scene.
    std::vector<Handle<Object>> enableOnStart;
    Handle<Object> mainMenuScreen;
    Handle<Object> gameGraphics;
    Handle<Panel> displays;  // of the level that runs
    Handle<Object> storyBoardAnchor;
    Handle<Object> backdrop;                          // of the screens without a map
    Handle<ParticleSystem> valentinesParticleSystem;  // drifts over the map
    Handle<ScreenBase> facebookRequestsScreen;
    Handle<ScreenBase> settingsButton;
    bool skipsMainMenu = true;  // opens on the map

    MenuState CurrentState() const override;

    // The buttons.
    void OnMainMenuPlayButtonClickedMsg() override;
    void OnEndlessModeButtonClickedMsg() override;
    void LeaveEndlessMode(bool playsAgain) override;
    void OnNextLevelButtonClickedMsg() override;
    void OnEndGameExitClickedMsg() override { OnNextLevelButtonClickedMsg(); }
    void OnBackButtonClickedMsg();
    void OnReplayButtonClickedMsg() override;
    void OnPauseButtonClickedMsg() override { Perform(MenuTransition::Pause); }
    void OnContinueButtonClickedMsg() override { Perform(MenuTransition::Continue); }
    void OnRestartButtonClickedMsg() override;
    void OnExitToMainMenuButtonClickedMsg() { AbortGame(MenuTransition::ExitToMainMenu); }
    void OnExitToMapClickedMsg() override;
    void OnRequestLivesButtonClickedMsg();

    void AbortGame(MenuTransition transition) override;
    void RestartLevel() override;
    void ReplayLevel();
    void PlayLevel() { Perform(MenuTransition::Play); }
    void ShowNoMoreLivesDialog(std::function<void()> onBoughtLives) override;

    void OnBegin() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;
    static void Describe(Class<MenuManager>& c);

  private:
    static constexpr float hopTime = 0.2f;  // the creatures answer "play" before it gets dark

    using Machine = FSMSystem<MenuTransition, MenuState>;
    using State = FSMState<MenuTransition, MenuState>;

    void BuildMachine();
    void Perform(MenuTransition transition);
    void Listen();
    void LetPetalsFall(bool fall);
    static void FadeToScene(float delay = 0);
    // In half a second, of which the delay is a part.
    static void FadeToBlack(const std::function<void()>& onComplete, float delay = 0);

    void ShowMap();
    void HideMap();
    void EnterMainMenu();
    void EnterMap();
    void EnterPlaying();
    void EnterPaused();

    // From the start of the scene to the first screen.
    void HideMainMenu();
    Routine AnnounceGameInitialised();
    Routine StartFirstLevel();
    Routine GoToMap();

    // Around a level: MenuManagerLevels.cpp.
    bool HasLeftLevel() const;
    void HideLevel() const;
    Routine KickOffLevel();
    void ShowPlaceOfLevel();
    bool ShowStoryBoard(int levelIndex);
    void StartLevel();
    Routine WaitUntilLevelCanStart();
    void RefuseLevel(const std::string& reason);
    void KillLevel();

    void OnMenuTransition(const Notification& note);
    void OnGameEnded();
    void OnShowNoMoreLivesDialog();
    void OnPrePoolingReady() { _isPrePoolingReady = true; }
    void OnDequeueModalDialog(const Notification& note);
    void OnBoughtLives();
    void OnRestoredAtlases();

    std::unique_ptr<Machine> _fsm;
    double _enteredMenuTime = 0;
    int _mapNodeIndexToLaunchLevelInfo = -1;  // the level dialog to open with the map
    bool _isPrePoolingReady = false;
    Handle<Object> storyBoard;
    std::function<void()> _onBoughtLivesAction;
};
