#include "play/hud/PauseButton.h"

#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/screens/SceneFader.h"

REGISTER(PauseButton);

void PauseButton::Describe(Class<PauseButton>& c) { c.Handler("OnPauseClickedMsg", &PauseButton::OnPauseClickedMsg); }

void PauseButton::OnEnable() {
    using enum NotificationType;
    Hide();
    const std::pair<Listener, NotificationType> listeners[] = {
        {{this, &PauseButton::Show}, PlayerStartedPlaying},
        {{this, &PauseButton::Hide}, GameWon},
        {{this, &PauseButton::Hide}, GameLost},
        {{this, &PauseButton::OnShowThrobbler}, UI_ShowBlockingThrobbler},
        {{this, &PauseButton::OnHideThrobbler}, UI_HideBlockingThrobbler},
        {{this, &PauseButton::OnOpenedCoinPacks}, NeedsMoreVirtualCurrency},
        {{this, &PauseButton::OnClosedCoinPacks}, ClosedVirtualCurrencyPacksDialog},
    };
    for (const auto& [listener, type] : listeners) NotificationCenter::AddListener(listener, type);
}

void PauseButton::OnDisable() {
    if (!App::isQuitting) NotificationCenter::RemoveReceiver(this);
}

// Whoever has met the last goal, or given up, has nothing left to leave or to go on with.
void PauseButton::OnUpdate() {
    const TilePuzzleController* level = isUsable ? LevelView::CurrentLevel() : nullptr;
    if (level && level->ending.HasBegun()) Hide();
}

void PauseButton::Switch(bool isShown) {
    isUsable = isShown;
    for (Object* child : Host().Children()) child->SetActive(isShown);
}

// Behind the clouds, a level that was given up is about to end: a call then must not hold it. One that a dialog holds
// stands still already; given up above that, it would wait for the dialog behind the clouds.
void PauseButton::OnPauseClickedMsg() {
    ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    const bool isRunning = Clock::Scale() > 0 && !SceneFader::IsCoveringAnything();
    if (isUsable && isRunning && flow.CurrentState() == MenuState::Playing) flow.OnPauseButtonClickedMsg();
}

// Whoever leaves the game at a dialog comes back to that, not to a menu above it.
void PauseButton::OnApplicationPause(bool isPaused) {
    const bool isElsewhere = isShowingBlockingThrobbler || isViewingCoinPacks || ScreenStack::IsAnyOpen();
    if (isPaused && !isElsewhere) OnPauseClickedMsg();
}
