#include "app/GameManagers.h"

#include "app/Features.h"
#include "app/LanguageSwitch.h"
#include "app/PublisherLink.h"
#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/ServerTime.h"
#include "core/prefs/SaveWatch.h"
#include "core/settings/RemoteValues.h"
#include "engine/object/World.h"
#include "events/streak/WinStreakManager.h"
#include "events/treasurehunt/TreasureHuntData.h"
#include "map/MapViewManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/DailyMessagesManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/launch/LevelMapManager.h"
#include "play/lessons/TutorialManager.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "player/levels/LevelsManager.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "services/ads/AdsManager.h"
#include "services/care/LowMemoryTrigger.h"
#include "services/care/RateGameManager.h"
#include "services/care/SupportWrapper.h"
#include "services/remote/DynamicDataManager.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/utils/ResolutionSwitchController.h"

static const Registered<GameManagers> registered("GameManagers");

namespace {

// An object each: a manager that finds itself to be a second one destroys its object.
template <class Manager>
void Make() {
    if (World::FindFirst<Manager>()) return;
    Object::Create(ClassOf<Manager>().Name(), &World::PersistentRoot()).template Add<Manager>();
}

}  // namespace

void GameManagers::OnCreate() {
    ListFeatures();
    Make<LowMemoryTrigger>();
    Make<ResolutionSwitchController>();  // before anything is drawn
    Make<ConnectivityPollManager>();     // the game counts as offline until the first answer
    Make<ServerTime>();
    Make<PublisherLink>();       // events carry its ids: before anybody who reports one
    Make<DynamicDataManager>();  // before anybody who waits for remote settings
    Make<GameplaySettings>();    // the inventory reads its rules
    Make<InventoryManager>();
    Make<LiveManager>();    // lives are items
    Make<StatsManager>();   // hears of a level before anyone shows it
    Make<WordMatcher>();    // a new dictionary may bring coins
    Make<LevelLauncher>();  // freezes the result before a dialog asks for it
    Make<TutorialManager>();
    Make<LevelMapManager>();
    Make<EndlessModeManager>();
    Make<RewardChestManager>();  // pays what an earlier run owed
    Make<WindowsManager>();
    Make<DailyMessagesManager>();  // what it has waits there
    Make<MapViewManager>();
    Make<OutOfMovesManager>();
    Make<AdsManager>();
    Make<RateGameManager>();
    Make<SupportWrapper>();
    Make<WinStreakManager>();
    Make<TreasureHuntData>();
    Make<MusicManager>();
    Make<SoundManager>();    // tells the music its volume
    Make<LanguageSwitch>();  // after the sounds: they speak the new language when it is announced
    Make<ModalDialogsManager>();
    Make<SaveWatch>();
    RemoteValues::AddReader(SettingsTurn::Levels, *this, [this] { LevelsManager::Instance().CheckForUpdate(*this); });
    LevelLauncher::Instance()->FinishInterruptedWin();
}

void GameManagers::OnApplicationQuit() { App::isQuitting = true; }
