/*
 * Ties the saved coins to the map, the shop and the dialogs, and keeps no state of its own.
 * Breaking and shaking both empty the bank and book coins as a debt under one of two reasons.
 * OpenBreakAnimation looks for such a debt and shows its burst, so the debt has to be booked
 * first.
 */
#include "store/piggybank/PiggyBankManager.h"

#include <algorithm>
#include <utility>

#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "play/features/WindowsManager.h"
#include "play/videos/RewardedVideo.h"
#include "player/inventory/Owed.h"
#include "player/stats/StatsManager.h"
#include "store/piggybank/PiggyBankBreakDialog.h"
#include "store/purchases/Wishes.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using namespace SRResources::CanvasScreens;

namespace {

using enum PiggyBankState;

// Owe writes these and OpenBreakAnimation compares them, so a debt under another text gets no
// burst from here.
constexpr std::string_view broken = "piggy bank broken", shaken = "piggy bank shaken";

// Rests on the order of PiggyBankState: whatever comes after UNBREAKABLE may be broken.
bool IsBreakable() { return PiggyBankData::IsUnlocked() && PiggyBankData::State() > UNBREAKABLE; }

std::optional<MapSign> Sign() {
    if (!PiggyBankData::IsUnlocked()) return {};
    const PiggyBankState state = PiggyBankData::State();
    MapSign sign{.picture = state == UNBREAKABLE ? "coinJar"
                            : state == BREAKABLE ? "coinJarHappy"
                                                 : "coinJarFull",
                 .text = Text(PiggyBankData::Bank()),
                 .unit = "coin",
                 .isToCollect = state >= FULL};
    if (state >= FULL) sign.badge = "badgeAlert";
    // Has to follow the check for a full bank, as the seal replaces any badge set there.
    if (state == FULL_DISCOUNT_1) {
        sign.until = PiggyBankData::DiscountEnd();
        sign.badge = "seal";
        sign.badgeText = PiggyBankData::DiscountTag();
    }
    return sign;
}

// When it begins, when it may be broken for the first time, and when it is full.
void SpeakUp(bool hasBecomeBreakable) {
    if (!PiggyBankData::IsUnlocked()) return;
    // Equality, not "at least": the explanation belongs to one level count. The return keeps the
    // feature popup from being queued with it.
    if (StatsManager::Find()->NumOfLevelsCompleted() == PiggyBankData::MinLevel()) {
        return PiggyBankManager::OpenInterstitial();
    }
    if (hasBecomeBreakable || PiggyBankData::State() >= FULL) PiggyBankManager::OpenFeaturePopup(true);
}

void AfterLevel(const PlayedLevel& play) {
    // Only the crossing counts. With a minimum of 1000, a level that takes the bank from 950 to
    // 1020 speaks up; one from 1020 to 1100 doesn't, unless the bank is full.
    const bool wasBreakable = play.bankBefore >= PiggyBankData::MinValue();
    SpeakUp(!play.banked.empty() && !wasBreakable && IsBreakable());
}

std::vector<ChestPrizeData> Coins(int count) { return {{VorlandexInventoryItem::coins, count}}; }

void Owe(std::string_view reason, int coins) {
    Owed::Add({.id = Owed::NewId(reason), .reason = std::string(reason), .reward = {.chest = {Coins(coins)}}});
}

// Whoever has paid gets what he saw in it, also when the shop took its time and the bank was shaken meanwhile. The
// burst hands it over.
void Break(Offer& bought) {
    const auto seen = std::exchange(bought.contents, {});
    // The largest of three: what is in the bank now, what the offer showed, and the minimum. If
    // 1200 were shown, 50 are left after a shake and the minimum is 1000, then 1200 are owed;
    // without contents in the offer it would be 1000.
    Owe(broken, std::max({PiggyBankData::Empty(), seen.empty() ? 0 : seen[0].count, PiggyBankData::MinValue()}));
    if (WindowsManager* windows = WindowsManager::Find()) {
        windows->AddStepAfterLevel(PiggyBankManager::OpenBreakAnimation, Urgency::Asked);
    }
}

}  // namespace

Feature PiggyBankManager::AsFeature() {
    return {.name = "piggybank",
            .settle = AfterLevel,
            .sign = Sign,
            .open = [] { OpenFeaturePopup(false); },
            .greet = [](int) { SpeakUp(false); }};
}

Seller PiggyBankManager::AsSeller() {
    return {.products =
                [] {
                    return std::vector{PiggyBankData::Sku(), PiggyBankData::DiscountSku()};
                },
            .alsoStore = Break,
            .reason = broken};
}

bool PiggyBankManager::isPiggyBankHaveToBeShowedInTheStore() { return IsBreakable(); }

Offer PiggyBankManager::BreakOffer(PiggyBankState state) {
    return {.reason = std::string(broken),
            .product = state == FULL_DISCOUNT_1 ? PiggyBankData::DiscountSku() : PiggyBankData::Sku()};
}

bool PiggyBankManager::IsOnItsWay() {
    return Wishes::IsOnItsWay(PiggyBankData::Sku()) || Wishes::IsOnItsWay(PiggyBankData::DiscountSku());
}

void PiggyBankManager::BreakPiggyBank(Component& asks, Offer offer, PurchaseLocation origin,
                                      std::function<void(bool)> then) {
    // Noted before the payment starts, so that Break can still tell what the player was shown.
    offer.contents = Coins(PiggyBankData::Bank());
    Purchase(asks, offer, origin, [then = std::move(then)](bool hasPaid) {
        then(hasPaid);
        if (hasPaid) OpenBreakAnimation();
    });
}

void PiggyBankManager::ShakePiggyBank(std::function<void(bool)> then) {
    // Read once, so that the amount announced with the video and the amount owed after it are the
    // same.
    const int coins = PiggyBankData::ShakeCoinAmount();
    const auto show = [then = std::move(then)](bool hasPaid) {
        then(hasPaid);
        if (hasPaid) OpenBreakAnimation();
    };
    WatchVideo("PiggyBank", {.reason = std::string(shaken)}, show, ToEconomyChange(Coins(coins)), [coins] {
        PiggyBankData::Empty();
        Owe(shaken, coins);
    });
}

void PiggyBankManager::OpenInterstitial() {
    GUIManager::ShowGUIQueue(GUI_PiggyBankDialog, FeatureScreens::PiggyBankFeature, {},
                             {.isDue = PiggyBankData::IsUnlocked});
}

void PiggyBankManager::OpenFeaturePopup(bool isQueued) {
    if (!isQueued) {
        GUIManager::ShowGUI(GUI_PiggyBankFeatureDialog);
        return;
    }
    // Reads the state afresh whenever it is asked, so a popup that waited in the queue isn't
    // judged by the state or price it was queued with.
    const auto isDue = [] { return IsBreakable() && WhyNot(BreakOffer(PiggyBankData::State())).empty(); };
    GUIManager::ShowGUIQueue(GUI_PiggyBankFeatureDialog, FeatureScreens::PiggyBankFull, {}, {.isDue = isDue});
}

bool PiggyBankManager::OpenBreakAnimation() {
    // One burst per call, for the first debt that fits. Nothing is removed here: if no dialog
    // comes up, the result is false and the debt stays open.
    for (const Debt& debt : Owed::Open()) {
        if (debt.reason != broken && debt.reason != shaken) continue;
        auto* dialog = GUIManager::ShowGUI<PiggyBankBreakDialog>(GUI_PiggyBankBreakDialog);
        if (dialog) dialog->Init(debt, debt.reason == shaken);
        return dialog;
    }
    return false;
}
