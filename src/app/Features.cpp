/*
 * Puts together the list of features that take part beside the levels. Most entries are supplied
 * by the classes that run them, and the last three are put together on the spot from plain
 * functions. GameManagers calls ListFeatures before it makes its managers, so the list is complete
 * when they appear. The subscription's two functions ask the store at each call, so their answers
 * follow its present state.
 */
#include "app/Features.h"

#include "core/messages/NotificationCenter.h"
#include "events/challenges/DailyChallengeManager.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "events/crew/CrewEventManager.h"
#include "events/gifts/DailyReward.h"
#include "events/gifts/FreeHeartsDialog.h"
#include "events/gifts/HolidayGift.h"
#include "events/letterrush/LetterRushManager.h"
#include "events/luckyspin/LuckySpinManager.h"
#include "events/streak/WinStreakManager.h"
#include "events/sunchest/SunChestManager.h"
#include "events/treasurehunt/TreasureHuntData.h"
#include "events/wordfest/WordFestManager.h"
#include "play/launch/Feature.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "services/care/RateGameManager.h"
#include "social/friends/MessageCenter.h"
#include "store/offers/BundlesHandler.h"
#include "store/offers/SaleOfferData.h"
#include "store/offers/StarterPackManager.h"
#include "store/piggybank/PiggyBankManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

void OpenSubscription() {
    const StorePort& store = Port<StorePort>::Get();
    // Somebody who already subscribes can still reach the page when it is no longer on offer. If
    // neither holds, the call does nothing.
    const bool hasPage = store.OffersSubscription() || store.HasActiveSubscription();
    if (hasPage) GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_VIPDialog);
}

std::optional<MapSign> SubscriptionSign() {
    // An empty result means no sign. This is stricter than OpenSubscription: an active
    // subscription alone does not put a sign on the map, though the page still opens.
    if (!Port<StorePort>::Get().OffersSubscription()) return {};
    return MapSign{.picture = "heartBalloon", .side = MapSide::Ends};
}

}  // namespace

// In the order in which they join a level, and stand on the map.
void ListFeatures() {
    // The assignment replaces the whole list, so a second call would not double it. The bundles
    // stand in it twice, once for each family. Entries written out here leave the fields they do
    // not name at their defaults: "rate" and "email" can be opened but name no sign, and "email"
    // just posts a notification for others to act on.
    Features() = {
        PiggyBankManager::AsFeature(),
        SunChestManager::AsFeature(),
        WinStreakManager::AsFeature(),
        CrewEventManager::AsFeature(),
        TreasureHuntData::AsFeature(),
        WordFestManager::AsFeature(),
        LetterRushManager::AsFeature(),
        DailyChallengeManager::AsFeature(),
        WeeklyChallengeData::AsFeature(),
        LuckySpinManager::AsFeature(),
        DailyReward::AsFeature(),
        HolidayGift::AsFeature(),
        FreeHeartsDialog::AsFeature(),
        BundlesHandler::AsFeature(BundleFamily::LiveOps),
        BundlesHandler::AsFeature(BundleFamily::Milestone),
        SaleOfferData::AsFeature(),
        StarterPackManager::AsFeature(),
        MessageCenter::AsFeature(),
        {.name = "rate", .open = RateGameManager::RateGame},
        {.name = "vip", .sign = SubscriptionSign, .open = OpenSubscription},
        {.name = "email", .open = [] { NotificationCenter::Post(NotificationType::TriggerRegisterEmailPopup); }},
    };
}
