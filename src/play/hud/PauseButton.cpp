#include "play/hud/PauseButton.h"

#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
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

// Behind the clouds, a level that was given up is about to end: a call then must not hold it.
void PauseButton::OnPauseClickedMsg() {
    ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    if (isUsable && !SceneFader::IsCoveringAnything() && flow.CurrentState() == MenuState::Playing)
        flow.OnPauseButtonClickedMsg();
}

// A level that a dialog holds stands still already. Given up above it, it would wait for that dialog behind the clouds.
void PauseButton::OnApplicationPause(bool isPaused) {
    const bool isRunning = Clock::Scale() > 0;
    if (isPaused && isRunning && !isShowingBlockingThrobbler && !isViewingCoinPacks) OnPauseClickedMsg();
}
