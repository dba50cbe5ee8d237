#include "app/GameManagers.h"

#include "app/Features.h"
#include "app/PublisherLink.h"
#include "core/App.h"
#include "core/downloads/AssetBundleDownloadManager.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/ServerTime.h"
#include "core/prefs/SaveWatch.h"
#include "core/settings/RemoteValues.h"
#include "engine/object/World.h"
#include "events/challenges/DailyChallengeManager.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "events/crew/CrewEventManager.h"
#include "events/letterrush/LetterRushManager.h"
#include "events/luckyspin/LuckySpinManager.h"
#include "events/streak/WinStreakManager.h"
#include "events/treasurehunt/TreasureHuntData.h"
#include "events/wordfest/WordFestManager.h"
#include "map/MapSync.h"
#include "map/MapViewManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/DailyMessagesManager.h"
#include "play/features/LevelGifts.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/lessons/TutorialManager.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/LiveManager.h"
#include "player/levels/LevelsManager.h"
#include "player/stats/PlaySessions.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "services/ads/AdsManager.h"
#include "services/analytics/AchievementsHelper.h"
#include "services/analytics/AnalyticsHelper.h"
#include "services/care/LowMemoryTrigger.h"
#include "services/care/NewVersionManager.h"
#include "services/care/RateGameManager.h"
#include "services/care/SupportWrapper.h"
#include "services/languages/DownloadLanguagesManager.h"
#include "services/links/DeepLinkManager.h"
#include "services/news/InboxManager.h"
#include "services/news/NewsFeedManager.h"
#include "services/reminders/LocalNotificationsManager.h"
#include "services/remote/DynamicDataManager.h"
#include "social/account/FacebookHelper.h"
#include "social/account/OnlineSteps.h"
#include "social/account/SocialManager.h"
#include "social/account/SocialOffers.h"
#include "social/friends/FriendsDoor.h"
#include "social/friends/MessageCenter.h"
#include "social/friends/SocialStatusManager.h"
#include "social/scores/ScoreReports.h"
#include "store/catalogue/CurrencyConverter.h"
#include "store/catalogue/IAPOffersData.h"
#include "store/offers/BundlesHandler.h"
#include "store/offers/EndGamePurchaseManager.h"
#include "store/offers/SaleOfferData.h"
#include "store/offers/StarterPackManager.h"
#include "store/piggybank/PiggyBankManager.h"
#include "store/purchases/ApplyCoinMultiplier.h"
#include "store/purchases/StoreManager.h"
#include "store/purchases/StorePurchaseManager.h"
#include "store/shelves/ShopDoor.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/utils/ResolutionSwitchController.h"

REGISTER(GameManagers);

namespace {

// An object each: a manager that finds itself to be a second one destroys its object.
template <class Manager>
void Make() {
    Object& managers = World::PersistentRoot();
    if (managers.GetInChildren<Manager>()) return;
    Object::Create(ClassOf<Manager>().Name(), &managers).template Add<Manager>();
}

// Those of developers. The game that players get is linked without their floor.
void MakeTools() {
    Object& managers = World::PersistentRoot();
    const ClassInfo* tools = ClassInfo::Find("CheatsManager");
    if (tools && !managers.FindChild(tools->Name())) Object::Create(tools->Name(), &managers).Add(*tools);
}

}  // namespace

void GameManagers::OnCreate() {
    ListFeatures();
    MakeTools();  // they keep the log from here on
    Make<LowMemoryTrigger>();
    Make<ResolutionSwitchController>();  // before anything is drawn
    Make<ConnectivityPollManager>();     // the game counts as offline until the first answer
    Make<ServerTime>();
    Make<PublisherLink>();       // events carry its ids: before anybody who reports one
    Make<PlaySessions>();        // the session has begun before anything is reported
    Make<AnalyticsHelper>();     // what is reported before is lost
    Make<DynamicDataManager>();  // before anybody who waits for remote settings
    Make<GameplaySettings>();    // the inventory reads its rules
    Make<InventoryManager>();
    Make<LiveManager>();    // lives are items
    Make<StatsManager>();   // hears of a level before anyone shows it
    Make<WordMatcher>();    // a new dictionary may bring coins
    Make<LevelLauncher>();  // freezes the result before a dialog asks for it
    Make<TutorialManager>();
    Make<LevelMapManager>();
    Make<LevelGifts>();
    Make<EndlessModeManager>();
    Make<RewardChestManager>();  // pays what an earlier run owed
    Make<StoreManager>();        // sellers come after it
    Make<StorePurchaseManager>();
    Make<ApplyCoinMultiplier>();
    Make<IAPOffersData>();
    Make<CurrencyConverter>();
    Make<BundlesHandler>();
    Make<SaleOfferData>();
    Make<StarterPackManager>();
    Make<EndGamePurchaseManager>();
    AddSeller(PiggyBankManager::AsSeller());
    Make<ShopDoor>();
    Make<WindowsManager>();
    Make<SocialOffers>();          // friends come before what they could play together
    Make<DailyMessagesManager>();  // what it has waits there
    Make<MapViewManager>();
    Make<MapSync>();
    Make<SocialManager>();
    Make<FacebookHelper>();
    Make<OnlineSteps>();
    Make<ScoreReports>();  // what the others have made of a won level
    Make<SocialStatusManager>();
    Make<MessageCenter>();
    Make<FriendsDoor>();
    Make<NewVersionManager>();
    Make<OutOfMovesManager>();
    Make<WinStreakManager>();
    Make<CrewEventManager>();
    Make<TreasureHuntData>();
    Make<WordFestManager>();
    Make<LetterRushManager>();
    Make<WeeklyChallengeData>();
    Make<DailyChallengeManager>();
    Make<LuckySpinManager>();
    Make<AdsManager>();
    Make<RateGameManager>();
    Make<SupportWrapper>();
    Make<MusicManager>();
    Make<AssetBundleDownloadManager>();
    Make<SoundManager>();  // tells the music its volume
    Make<DownloadLanguagesManager>();
    Make<DeepLinkManager>();
    Make<NewsFeedManager>();
    Make<InboxManager>();
    Make<ModalDialogsManager>();
    Make<SaveWatch>();
    Make<LocalNotificationsManager>();
    Make<AchievementsHelper>();
    RemoteValues::AddReader(SettingsTurn::Levels, *this, [this] { LevelsManager::Instance().CheckForUpdate(*this); });
    RemoteValues::AddReader(SettingsTurn::InterruptedWin, *this, LevelLauncher::SettleInterruptedWin);
    LevelLauncher::Instance()->FinishInterruptedWin();
}

void GameManagers::OnApplicationQuit() { App::isQuitting = true; }
