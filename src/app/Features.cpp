#include "app/Features.h"

#include "core/messages/NotificationCenter.h"
#include "events/challenges/DailyChallengeManager.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "events/gifts/DailyReward.h"
#include "events/gifts/FreeHeartsDialog.h"
#include "events/gifts/HolidayGift.h"
#include "events/luckyspin/LuckySpinManager.h"
#include "events/streak/WinStreakManager.h"
#include "events/sunchest/SunChestManager.h"
#include "events/treasurehunt/TreasureHuntData.h"
#include "events/wordfest/WordFestManager.h"
#include "play/features/Feature.h"
#include "services/care/RateGameManager.h"
#include "store/offers/BundlesHandler.h"
#include "store/offers/SaleOfferData.h"
#include "store/offers/StarterPackManager.h"
#include "store/piggybank/PiggyBankManager.h"

// In the order in which they join a level, and stand on the map.
void ListFeatures() {
    Features() = {
        PiggyBankManager::AsFeature(),
        SunChestManager::AsFeature(),
        WinStreakManager::AsFeature(),
        TreasureHuntData::AsFeature(),
        WordFestManager::AsFeature(),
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
        {.name = "rate", .open = RateGameManager::RateGame},
        {.name = "email", .open = [] { NotificationCenter::Post(NotificationType::TriggerRegisterEmailPopup); }},
    };
}
