// The screen flow around a level: from its choice to its launch, and out of it when it is given up.
#include "app/flow/MenuManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/object/Template.h"
#include "levels/LevelValidation.h"
#include "map/MapViewManager.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/launch/LevelReport.h"
#include "play/story/StoryBoard.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/AnalyticsPort.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/dialogs/WaitingCover.h"
#include "ui/screens/Dialog.h"

static bool IsLevelPlayable() {
    const LevelLauncher& launcher = *LevelLauncher::Instance();
    const std::string fault = LevelValidation::FindFault(launcher.CurrentLevel());
    if (!fault.empty()) Log::Error("Level ", launcher.CurrentLevelIndex() + 1, " can't be played: ", fault);
    return fault.empty();
}

void MenuManager::EnterPlaying() {
    if (_fsm->PreviousStateID() == MenuState::Paused) return;
    // The map's pictures may arrive late: they must not end the fade that this level starts behind.
    NotificationCenter::RemoveListener({this, &MenuManager::OnRestoredAtlases}, NotificationType::RestoredAtlases);
    LetPetalsFall(false);
    NotificationCenter::Post(NotificationType::HideInfoBar);
    NotificationCenter::Post(NotificationType::HideNewInfoBar);
    Dialog::ResetStack();
    if (LiveManager* lives = LiveManager::Instance()) lives->ConsumeLife();

    if (MapViewManager* maps = MapViewManager::Find()) maps->FlyIntoLevel();
    FadeToBlack(
        [this] {
            if (CurrentState() != MenuState::ViewingMap) HideMap();
            Start(KickOffLevel());
        },
        hopTime);
}

bool MenuManager::HasLeftLevel() const {
    return CurrentState() == MenuState::ViewingMap || CurrentState() == MenuState::MainMenu;
}

// Where no story comes first, the clouds part over the island and the shut door. Then the level begins.
Routine MenuManager::KickOffLevel() {
    if (valentinesParticleSystem) valentinesParticleSystem->Clear();  // those still in the air
    const int level = LevelLauncher::Instance()->CurrentLevelIndex();
    const bool isInSight = !HasLeftLevel() && StoryBoard::NameBefore(level).empty();
    if (isInSight) {
        ShowPlaceOfLevel();
        FadeToScene();
    }
    co_await Seconds(0.5);
    // A story board fades in itself and ends with StoryBoardFinished.
    if (!HasLeftLevel() && ShowStoryBoard(level)) co_return;
    if (!HasLeftLevel()) StartLevel();
    if (!isInSight) FadeToScene();
}

// As if nobody had played there before.
void MenuManager::ShowPlaceOfLevel() {
    if (!gameGraphics || !displays) return;
    gameGraphics->SetActive(false);
    gameGraphics->SetActive(true);
    displays->Host().SetActive(false);
}

bool MenuManager::ShowStoryBoard(int levelIndex) {
    const std::string_view name = StoryBoard::NameBefore(levelIndex);
    if (name.empty()) return false;
    if (storyBoard) storyBoard->Destroy();
    Object* shown = Template::Make(name, storyBoardAnchor.Get());
    storyBoard = shown;
    if (!shown) return false;
    shown->SetScale(1);
    shown->SetActive(true);
    return true;
}

void MenuManager::StartLevel() {
    if (!_isPrePoolingReady || !WordMatcher::Instance()->IsDictionaryLoaded()) {
        Start(WaitUntilLevelCanStart());
        return;
    }
    if (!IsLevelPlayable()) return RefuseLevel("serverError");
    if (gameGraphics) gameGraphics->SetActive(true);
    if (displays) {
        displays->Host().SetActive(true);
        MyTween::ValueTo(*displays, 0, 1, 0.3f, [panel = displays](float alpha) { panel->alpha = alpha; });
    }
    NotificationCenter::Post(NotificationType::LaunchLevel);
    if (EndlessModeManager::IsPlayingEndlessMode()) NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
}

Routine MenuManager::WaitUntilLevelCanStart() {
    WordMatcher* words = WordMatcher::Instance();
    const auto isReady = [&] { return _isPrePoolingReady && words->IsDictionaryLoaded(); };
    {
        const WaitingCover cover;
        while (!isReady() && !words->HasNoDictionary() && !cover.HasEnded()) co_await NextFrame();
    }
    if (HasLeftLevel()) co_return;
    if (isReady()) {
        StartLevel();
        co_return;
    }
    RefuseLevel("noDictionary");
    words->InitialiseWordDictionary();  // for the next try
}

// A level that can't be played costs neither a life nor the boosts that were chosen for it, and no mode goes on that
// began with it.
void MenuManager::RefuseLevel(const std::string& reason) {
    if (LiveManager* lives = LiveManager::Instance()) lives->RechargeLife();
    InventoryManager::Instance()->ReturnEquipItems();
    NotificationCenter::Post(NotificationType::AbortedGame);
    ModalDialogsManager::Say(reason);
    Perform(MenuTransition::ExitToMap);
}

// ---- given up

// It goes on until the clouds have closed: its last goal may be met meanwhile.
static bool IsWonAfterAll() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    return level && level->ending.HasBegun();
}

void MenuManager::OnRestartButtonClickedMsg() {
    const std::optional<PlayedLevel> play = LevelLauncher::Instance()->SummarizeRunningLevel();
    AnalyticsProperties report = play ? LevelReport::EndOfGame(*play) : AnalyticsProperties{};
    report.emplace_back("action", "Forfeit");
    Analytics::Get().SendEvent("game_progress", report);
    RestartLevel();
}

// The level is given up as lost; its game-over dialog then offers to replay it.
void MenuManager::RestartLevel() {
    FadeToBlack([this] {
        if (IsWonAfterAll()) return FadeToScene();
        const bool isEndless =
            EndlessModeManager::IsPlayingEndlessMode() || EndlessModeManager::HasJustPlayedEndlessMode();
        NotificationCenter::Post(NotificationType::GameLost);
        KillLevel();
        if (isEndless) {
            HideLevel();
            Perform(MenuTransition::RestartEndless);
            return OnEndlessModeButtonClickedMsg();  // the new game fades in itself
        }
        _mapNodeIndexToLaunchLevelInfo = -1;
        FadeToScene();
    });
}

void MenuManager::OnExitToMapClickedMsg() {
    FadeToBlack([this] {
        if (IsWonAfterAll()) return FadeToScene();
        AbortGame(MenuTransition::ExitToMap);
        FadeToScene();
    });
}

void MenuManager::AbortGame(MenuTransition transition) {
    NotificationCenter::Post(NotificationType::AbortedGame);
    NotificationCenter::Post(NotificationType::GameLost);
    KillLevel();
    HideLevel();
    const Listener restored(this, &MenuManager::OnRestoredAtlases);
    if (transition != MenuTransition::ExitToMap) {
        FadeToScene();
    } else if (!NotificationCenter::IsAlreadyRegistered(restored, NotificationType::RestoredAtlases)) {
        NotificationCenter::AddListener(restored, NotificationType::RestoredAtlases);
    }
    Perform(transition);
}

void MenuManager::OnRestoredAtlases() {
    NotificationCenter::RemoveListener({this, &MenuManager::OnRestoredAtlases}, NotificationType::RestoredAtlases);
    FadeToScene();
}

// Counts as a loss whether the level was won or lost: what asks for the count tests only whether the level
// was played to an end before.
void MenuManager::KillLevel() {
    NotificationCenter::Post(NotificationType::KillLevel);
    if (EndlessModeManager::HasJustPlayedEndlessMode()) return;
    StatsManager::Instance()->IncrementLostLevel(LevelLauncher::Instance()->CurrentLevelIndex());
}
