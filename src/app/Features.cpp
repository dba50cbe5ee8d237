#include "app/Features.h"

#include "events/gifts/DailyReward.h"
#include "events/gifts/FreeHeartsDialog.h"
#include "events/gifts/HolidayGift.h"
#include "events/streak/WinStreakManager.h"
#include "events/sunchest/SunChestManager.h"
#include "events/treasurehunt/TreasureHuntData.h"
#include "play/features/Feature.h"
#include "services/care/RateGameManager.h"

// In the order in which they join a level, and stand on the map.
void ListFeatures() {
    Features() = {
        SunChestManager::AsFeature(),
        WinStreakManager::AsFeature(),
        TreasureHuntData::AsFeature(),
        DailyReward::AsFeature(),
        HolidayGift::AsFeature(),
        FreeHeartsDialog::AsFeature(),
        {.name = "rate", .open = RateGameManager::RateGame},
    };
}
