/*
 * Sells turns of the prize wheel, either for a video or for coins, and draws the winning slot
 * before the wheel moves. Arriving settings start a routine that waits out the pause between
 * videos, then puts the price back and makes sure that a video turn is there. Both ways of paying
 * draw a slot, book its prize and hand the slot number to the caller, who has only to show it. The
 * spins left, the price and the end of the pause are stored in preferences, so they outlast the
 * session.
 */
#include "events/luckyspin/LuckySpinManager.h"

#include <algorithm>
#include <memory>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "play/hud/InfoBar.h"
#include "play/videos/RewardedVideo.h"
#include "player/inventory/CoinShop.h"
#include "player/inventory/InventoryManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(LuckySpinManager);

namespace {

constexpr const char* freeSpinsKey = "LuckySpinFreeSpins";
constexpr const char* costKey = "currentSpinCost";

Moment Now() { return InventoryManager::Instance()->RefillTime(); }

void Report(const ChestPrizeData& prize) {
    if (prize.item == VorlandexInventoryItem::unlimitedLives) return;
    Analytics::Get().SendEvent("lucky_spin_reward", {}, ToEconomyChange({prize}));
}

}  // namespace

Feature LuckySpinManager::AsFeature() {
    return {.name = "luckyspin", .sign = IfThere(&LuckySpinManager::Sign), .open = [] {
                GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_LuckySpinDialog);
            }};
}

void LuckySpinManager::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::LuckySpin, *this, [this] { ParseFromDynamicData(); });
}

void LuckySpinManager::ParseFromDynamicData() {
    // A fresh object replaces the old settings, so references taken from Settings() before this
    // don't stay valid. The old routine is stopped before a new one starts, or two would wait side
    // by side.
    settings.emplace();
    Stop(refill);
    refill = Start(AwaitRefill());
}

std::optional<MapSign> LuckySpinManager::Sign() const {
    // This check comes first because FreeSpins and EndOfPause read the settings, which are empty
    // until the first parse.
    if (!IsEnabled()) return {};
    MapSign sign{.picture = "luckySpinSign", .side = MapSide::Ends};
    if (FreeSpins() > 0) {
        sign.text = Text(FreeSpins());
        sign.isToCollect = CanWatchVideo();
    } else {
        // The pause runs on the inventory's refill clock, while the sign wants a moment in UTC.
        // The seconds left carry it from one clock to the other.
        sign.until = NowUtc() + std::chrono::seconds(getSecondsLeftForAd());
    }
    return sign;
}

// ---- for a video

int LuckySpinManager::FreeSpins() const { return QXPrefs::GetInt(freeSpinsKey, settings->adLimit); }

PersonalEnd LuckySpinManager::EndOfPause() const {
    return {"LastSpinDoneTime", settings->pause, PersonalEnd::Form::Ticks};
}

long long LuckySpinManager::getSecondsLeftForAd() const { return EndOfPause().SecondsLeft(Now()); }

void LuckySpinManager::SpinWithAD(std::function<void(int)> then) {
    if (FreeSpins() <= 0) return;
    const int slot = settings->GetRandomPrize();
    // A copy, since the settings can be rebuilt while the video runs and both callbacks need the
    // prize that was drawn.
    const ChestPrizeData prize = settings->GetRewardListData()[static_cast<std::size_t>(slot)].prize;
    Analytics::Get().SendAttributionEvent("rvLuckySpin", {{"item", "lucky_spin"}});
    const auto isAwaited = std::make_shared<bool>(true);  // a video that pays too late turns no wheel
    WatchVideo(
        "LuckySpin", {.reason = "lucky spin", .contents = {prize}},
        [slot, prize, isAwaited, then = std::move(then)](bool hasPaid) {
            *isAwaited = false;
            if (!hasPaid) return;
            Report(prize);
            then(slot);
        },
        {{"item", "lucky_spin", 1}},
        [self = Handle<LuckySpinManager>(*this), prize, isAwaited] {
            // Both callbacks share the flag. The prize is kept out of the info bar only while the
            // first has yet to answer, because after that no wheel would reveal it.
            if (*isAwaited) InfoBar::HoldBack(prize);
            if (self) self->CountVideoSpin();
        });
}

// Stored with the prize.
void LuckySpinManager::CountVideoSpin() {
    // Without a stored value FreeSpins falls back to the limit: with a limit of 3, the first video
    // stores 2. The pause begins anew after each video, even with turns left.
    QXPrefs::SetInt(freeSpinsKey, FreeSpins() - 1);
    EndOfPause().Set(Now() + settings->pause);
    Stop(refill);
    refill = Start(AwaitRefill());
}

// Another video, and the first price again.
Routine LuckySpinManager::AwaitRefill() {
    while (getSecondsLeftForAd() > 0) {
        // More time left than a whole pause means the clock has gone back since the end was
        // stored. With a pause of 3600 seconds and 5000 left, the end is set anew, so the wait
        // shrinks to 3600.
        const bool wasClockAhead = getSecondsLeftForAd() > settings->pause.count();
        if (wasClockAhead) EndOfPause().Set(Now() + settings->pause);
        co_await Seconds(0.7);
    }
    const Preferences::Transaction together;
    QXPrefs::SetInt(costKey, settings->costHCSpin);
    // An empty stock gets one turn, and 2 left stay 2. With no pause running the loop above is
    // skipped, so newly arrived settings bring back the first price at once.
    if (FreeSpins() <= 0) QXPrefs::SetInt(freeSpinsKey, 1);
    NotificationCenter::Post(NotificationType::LuckySpinTimerIsUp);
}

// ---- for coins

int LuckySpinManager::currentSpinCost() const { return std::max(0, QXPrefs::GetInt(costKey, settings->costHCSpin)); }

// A prize of coins doesn't help to pay for its own turn.
std::optional<int> LuckySpinManager::BuySpinTokens() {
    // Read once, so that the check, the charge and the next price work with the same number.
    const int cost = currentSpinCost();
    if (InventoryManager::Instance()->GetItemCount(VorlandexInventoryItem::coins) < cost) {
        CoinShop::Visit(
            {.originPoint = "BuyingLuckySpin", .cost = settings->costHCSpin, .triedToBuyItem = "LuckySpin"});
        return {};
    }
    const int slot = settings->GetRandomPrize();
    const ChestPrizeData prize = settings->GetRewardListData()[static_cast<std::size_t>(slot)].prize;
    const bool isBought = Buy({.reason = "lucky spin", .contents = {prize}, .coins = cost}, [this, cost, prize] {
        InfoBar::HoldBack(prize);
        const int most = settings->maxHCSpin;
        QXPrefs::SetInt(costKey, cost < most ? cost + settings->scaleHCSpin : most);
    });
    if (!isBought) return {};
    Report(prize);
    return slot;
}
