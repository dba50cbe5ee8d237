// The game's screens, for dialogs and events that ask for the next one. Without a flow the main menu shows.
#pragma once

#include <functional>

#include "engine/base/EnumNames.h"

class Component;

// Null comes first, so a value-initialised state is Null and not a real screen. A new state also
// needs a row in the table below, which holds the names by hand.
enum class MenuState { Null, MainMenu, ViewingFacebookRequests, ViewingMap, Playing, Paused, GameOver };

// The names are written out and not made from the enumerators, because Null is spelled "NULL"
// here.
template <>
inline constexpr EnumMember<MenuState> enumMembers<MenuState>[] = {
    {MenuState::Null, "NULL"},
    {MenuState::MainMenu, "MainMenu"},
    {MenuState::ViewingFacebookRequests, "ViewingFacebookRequests"},
    {MenuState::ViewingMap, "ViewingMap"},
    {MenuState::Playing, "Playing"},
    {MenuState::Paused, "Paused"},
    {MenuState::GameOver, "GameOver"}};

// Also what the MenuTransition message carries; screens name them by number.
enum class MenuTransition {
    // Numbers run from 0 in this order: Play is 3, Pause 4, RestartEndless 15. As screens refer to
    // them by number, a new one belongs at the end; placed after Play, it would turn Pause into 5
    // and shift all that follow.
    Null,
    ViewMap,
    ViewFacebookRequests,
    Play,
    Pause,
    Continue,
    Replay,
    ExitToMainMenu,
    Back,
    TimeUp,
    OutOfMoves,
    Restart,
    GameOver,
    ExitToMap,
    ReplayEndless,
    RestartEndless
};

// Rows pair value and name, so a transition that is added above needs its row here too.
template <>
inline constexpr EnumMember<MenuTransition> enumMembers<MenuTransition>[] = {
    {MenuTransition::Null, "NULL"},
    {MenuTransition::ViewMap, "ViewMap"},
    {MenuTransition::ViewFacebookRequests, "ViewFacebookRequests"},
    {MenuTransition::Play, "Play"},
    {MenuTransition::Pause, "Pause"},
    {MenuTransition::Continue, "Continue"},
    {MenuTransition::Replay, "Replay"},
    {MenuTransition::ExitToMainMenu, "ExitToMainMenu"},
    {MenuTransition::Back, "Back"},
    {MenuTransition::TimeUp, "TimeUp"},
    {MenuTransition::OutOfMoves, "OutOfMoves"},
    {MenuTransition::Restart, "Restart"},
    {MenuTransition::GameOver, "GameOver"},
    {MenuTransition::ExitToMap, "ExitToMap"},
    {MenuTransition::ReplayEndless, "ReplayEndless"},
    {MenuTransition::RestartEndless, "RestartEndless"}};

// Every method has a body, since Port creates the interface itself as the fallback; a pure virtual
// one would stop that from compiling.
struct ScreenFlowPort {
    virtual ~ScreenFlowPort() = default;

    virtual MenuState CurrentState() const { return MenuState::MainMenu; }
    // Not virtual: it follows from CurrentState(), so a provider overrides that one alone. With
    // the default, MainMenu, this and IsInLevel() are both false.
    bool IsViewingMap() const { return CurrentState() == MenuState::ViewingMap; }
    // A paused level still counts; GameOver doesn't.
    bool IsInLevel() const { return CurrentState() == MenuState::Playing || CurrentState() == MenuState::Paused; }

    virtual void OnMainMenuPlayButtonClickedMsg() {}
    virtual void OnEndlessModeButtonClickedMsg() {}
    virtual void LeaveEndlessMode(bool /*playsAgain*/) {}  // once it is lost
    virtual void OnNextLevelButtonClickedMsg() {}
    virtual void OnEndGameExitClickedMsg() {}
    virtual void OnReplayButtonClickedMsg() {}
    virtual void OnPauseButtonClickedMsg() {}
    virtual void OnContinueButtonClickedMsg() {}
    virtual void OnRestartButtonClickedMsg() {}
    virtual void RestartLevel() {}  // what is left of it is given up
    virtual void OnExitToMapClickedMsg() {}
    virtual void AbortGame(MenuTransition /*transition*/) {}
    // The default drops the callback, so a caller can't count on hearing back.
    virtual void ShowNoMoreLivesDialog(std::function<void()> /*onBoughtLives*/) {}
};
