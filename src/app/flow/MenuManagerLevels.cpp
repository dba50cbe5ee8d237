// The screen flow's longer ways: from the start of the scene to its first screen, and from the choice of a
// level to its launch.
#include <array>

#include "app/flow/MenuManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/object/Template.h"
#include "levels/LevelValidation.h"
#include "map/MapViewManager.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/inventory/LiveManager.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "services/languages/DownloadLanguagesManager.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/dialogs/WaitingCover.h"
#include "ui/screens/Dialog.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Localization.h"

namespace {

struct TribeStory {
    int levelIndex;
    std::string_view name;
};
constexpr std::array storyBoards = {TribeStory{0, "story/StoryBoardTribe1"}, TribeStory{210, "story/StoryBoardTribe2"},
                                    TribeStory{600, "story/StoryBoardTribe3"},
                                    TribeStory{1000, "story/StoryBoardTribe4"}};

bool IsLevelPlayable() {
    const LevelLauncher& launcher = *LevelLauncher::Instance();
    const std::string fault = LevelValidation::FindFault(launcher.CurrentLevel());
    if (!fault.empty()) Log::Error("Level ", launcher.CurrentLevelIndex() + 1, " can't be played: ", fault);
    return fault.empty();
}

}  // namespace

void MenuManager::OnStart() {
    for (std::size_t i = 0; i < enableOnStart.size(); ++i) {
        if (enableOnStart[i]) {
            enableOnStart[i]->SetActive(true);
        } else {
            Log::Warning("ENABLE ON START NULL at position: ", i);
        }
    }
    Start(AnnounceGameInitialised());
    BuildMachine();
    Listen();

    // Chosen for the first run, or left half way: the words of the language are still to come.
    if (!WordMatcher::HasDictionary(Localization::Language())) {
        NotificationCenter::Post(NotificationType::DownloadLanguagePack, Localization::Language());
    }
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
    if (DownloadLanguagesManager::IsDownloading())
        co_await Until([] { return !DownloadLanguagesManager::IsDownloading(); });
    HideMainMenu();
    FadeToBlack({});
    if (MusicManager* music = MusicManager::Find()) music->StopMusic();
    co_await Seconds(0.5);
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode, 0);
}

Routine MenuManager::GoToMap() {
    HideMainMenu();
    FadeToBlack({});
    co_await Seconds(0.5);
    OnMainMenuPlayButtonClickedMsg();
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

Routine MenuManager::KickOffLevel() {
    if (valentinesParticleSystem) valentinesParticleSystem->Clear();  // those still in the air
    co_await Seconds(0.5);
    const bool hasLeft = CurrentState() == MenuState::ViewingMap || CurrentState() == MenuState::MainMenu;
    // A story board fades in itself and ends with StoryBoardFinished.
    if (!hasLeft && ShowStoryBoard(LevelLauncher::Instance()->CurrentLevelIndex())) co_return;
    if (!hasLeft) StartLevel();
    FadeToScene();
}

// Before the first level of each tribe.
bool MenuManager::ShowStoryBoard(int levelIndex) {
    for (const TribeStory& board : storyBoards) {
        if (board.levelIndex != levelIndex) continue;
        if (storyBoard) storyBoard->Destroy();
        Object* shown = Template::Make(board.name, storyBoardAnchor.Get());
        storyBoard = shown;
        if (!shown) return false;
        shown->SetScale(1);
        shown->SetActive(true);
        return true;
    }
    return false;
}

void MenuManager::StartLevel() {
    if (!_isPrePoolingReady || !WordMatcher::Instance()->IsDictionaryLoaded()) {
        Start(WaitUntilLevelCanStart());
        return;
    }
    if (!IsLevelPlayable()) return RefuseLevel("serverError");
    if (gameGraphics) gameGraphics->SetActive(true);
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
    if (isReady()) {
        StartLevel();
        co_return;
    }
    RefuseLevel("noDictionary");
    words->InitialiseWordDictionary();  // for the next try
}

// A level that can't be played costs no life.
void MenuManager::RefuseLevel(const std::string& reason) {
    if (LiveManager* lives = LiveManager::Instance()) lives->RechargeLife();
    ModalDialogsManager::Say(reason);
    Perform(::MenuTransition::ExitToMap);
}

// Counts as a loss whether the level was won or lost: what asks for the count tests only whether the level
// was played to an end before.
void MenuManager::KillLevel() {
    NotificationCenter::Post(NotificationType::KillLevel);
    if (EndlessModeManager::HasJustPlayedEndlessMode()) return;
    StatsManager::Instance()->IncrementLostLevel(LevelLauncher::Instance()->CurrentLevelIndex());
}
