/*
 * Takes a purchase from the player's tap to the confirmed delivery. StartPurchase begins Buy,
 * which writes the wish down, asks the shop and waits under a cover for `running` to be answered.
 * The shop's callbacks arrive in OnPaid and OnRefused, whether or not Buy is still waiting;
 * Deliver stores the goods under an id made from the transaction, and Confirm reports back once
 * they are paid out. What comes before the game is initialized is kept in `early`. A routine asks
 * the shop again while answers are outstanding.
 */
#include "store/purchases/StorePurchaseManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/time/Clock.h"
#include "player/inventory/Owed.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "publisher_sdk/fronts/TrevashCurrencyService.h"
#include "social/account/SocialManager.h"
#include "store/purchases/Sellers.h"
#include "ui/dialogs/WaitingCover.h"

using Quorvane::QuorvaneSDK;

REGISTER(StorePurchaseManager);

namespace {

// In seconds of real time.
constexpr double beforeTheShop = 0.3;     // the cover comes first
constexpr double longestSilence = 12;     // the shop's own page doesn't count
constexpr double longestPurchase = 1800;  // with everything that its page may ask
constexpr double betweenSaves = 2;

// Earlier versions kept here, one after the other, what was paid for before the game had started.
constexpr const char* heldKey = "DFGbwfghige#42f4";

void Tell(std::string title, std::string text) {
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = std::move(title), .textKey = std::move(text)});
}

void TellOfFailure(std::string_view why = "purchaseFailed.text") { Tell("purchaseFailed.title", std::string(why)); }

// Known a little later, and of some currencies never.
void WithDollars(const IAPProduct& product, const std::function<void(double worth)>& then) {
    const auto dollars = Quorvane::TrevashCurrencyService::ConvertToUSD(product.priceDecimal, product.currencyCode);
    dollars->OnTrue([then](double worth) {
        if (worth >= 0) then(worth);
    });
}

Quorvane::SocialNetwork* Network() {
    SocialManager* social = SocialManager::Find();
    return social ? &social->Network() : nullptr;
}

void ReportWish(std::string_view productId) {
    const IAPProduct* product = FindProduct(productId);
    if (!product) return;
    WithDollars(*product, [](double worth) {
        if (auto* network = Network()) network->LogEvent("fb_mobile_add_to_cart", {{"_valueToSum", worth}});
    });
}

void RememberPrice(std::string_view productId) {
    const IAPProduct* product = FindProduct(productId);
    if (!product) return;
    StatsManager::SetCurrency(product->currencyCode);
    WithDollars(*product, [](double worth) {
        StatsManager* stats = StatsManager::Find();
        if (!stats) return;
        // Rounded, not cut off: 19.99 * 100 falls just short of 1999 in floating point, and a
        // plain cast would count 1998 cents.
        stats->SetTotalSpendUSDCents(stats->TotalSpendUSDCents() + static_cast<int>(std::lround(worth * 100)));
    });
    auto* network = Network();
    if (network && product->priceDecimal > 0) network->LogPurchase(product->priceDecimal, product->currencyCode);
}

// Among the contents only coins are listed. An offer with 60 coins and a booster gives one product
// and 60 "hard" coins. Confirm passes the delivered offer, so there the coins are already
// multiplied by the quantity.
Quorvane::EconomyChange ChangeWith(const Offer& offer) {
    Quorvane::EconomyChange change = {{"product", offer.product, 1}};
    for (const ChestPrizeData& prize : offer.contents) {
        if (prize.item == VorlandexInventoryItem::coins) change.Add({"hard", "coins", prize.count});
    }
    return change;
}

// Or still before its results, which would cover what is said.
bool IsInLevel() {
    const ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    return flow.IsInLevel() || flow.CurrentState() == MenuState::GameOver;
}

}  // namespace

void StorePurchaseManager::OnBegin() {
    Quorvane::Purchasing& shop = QuorvaneSDK::Shop();
    // The shop keeps these callbacks, so they hold a handle and check it instead of relying on
    // `this`.
    const Handle<StorePurchaseManager> self = *this;
    shop.OnProductPurchaseSuccess.Add([self](const ShopPurchase& purchase) {
        if (self) self->OnPaid(purchase);
    });
    shop.OnProductPurchaseFailed.Add([self](const std::string& product, const std::string&) {
        if (self) self->OnRefused(product);
    });
    NotificationCenter::AddListener({this, &StorePurchaseManager::OnGameInitialised},
                                    NotificationType::GameInitialised);
}

void StorePurchaseManager::StartPurchase(Component& asks, Wish wish, std::function<void(bool)> then) {
    // One purchase at a time. A second tap while one is running gets `then(false)` and no message;
    // for other obstacles the reason doubles as the text key of the failure dialog.
    const std::string_view whyNot = running ? "running" : WhyNot(wish.offer);
    if (whyNot.empty()) {
        Start(Buy(asks, std::move(wish), std::move(then)));
        return;
    }
    if (!running && ConnectivityPollManager::HasInternetWithErrorDisplay()) TellOfFailure(whyNot);
    if (then) then(false);
}

Routine StorePurchaseManager::Buy(Handle<Component> asks, Wish wish, std::function<void(bool)> then) {
    // Set before the first wait, so that a tap during the pause already finds a purchase running.
    running = {wish.offer.product};
    // Starts the reminders over, so the first one comes 30 seconds after this purchase began.
    RemindShop();
    {
        // The inner block ends the cover before any of the messages or `then` below.
        const WaitingCover cover(longestPurchase);
        co_await RealSeconds(beforeTheShop);
        // Must come before AskShop: Deliver looks for this record as soon as the shop says yes,
        // and it also survives a restart in between.
        Wishes::WriteDown(wish);
        AskShop(wish.offer);
        // Ends with an answer or after 12 seconds of silence. Time on the shop's own page isn't
        // added: 5 seconds of waiting, a minute on the page and 7 more seconds make 12.
        for (double silence = 0; !running->hasPaid && silence < longestSilence;) {
            co_await NextFrame();
            if (!QuorvaneSDK::Shop().IsAskingPlayer()) silence += Clock::UnscaledDelta();
        }
    }
    // `running` is emptied before anyone is told, so `then` may start the next purchase straight
    // away.
    const auto [product, hasPaid, delivered] = *std::exchange(running, {});
    const bool isHeard = then && asks;
    // `hasPaid` has three states. Empty means no answer yet: the wish is marked late and `then`
    // hears false, though the goods may still come through OnPaid. False was already told by
    // OnRefused, so nothing more is said here.
    if (!hasPaid) {
        Wishes::MarkLate(product);
        TellOfLatePurchase();
    }
    if (hasPaid == true && !isHeard) ThankForPurchase(delivered);
    if (isHeard) then(hasPaid.value_or(false));
}

void StorePurchaseManager::AskShop(const Offer& offer) const {
    NotificationCenter::Post(NotificationType::PurchaseInProgress, offer.product);
    ReportWish(offer.product);
    Analytics::Get().GetCurrentState();
    QuorvaneSDK::Shop().PurchaseProduct(offer.product, ChangeWith(offer), offer.reason);
}

// Whether somebody has been waiting for it.
bool StorePurchaseManager::Answer(const std::string& product, bool hasPaid) {
    // Counts only for the running product and only the first time. Otherwise the caller gets false
    // and has to tell the player itself.
    if (!running || running->product != product || running->hasPaid) return false;
    running->hasPaid = hasPaid;
    return true;
}

void StorePurchaseManager::OnPaid(const ShopPurchase& purchase) {
    // Sellers may not be registered yet, so the purchase waits until OnGameInitialised sends it
    // through here again.
    if (!isGameInitialised) {
        early.push_back(purchase);
        return;
    }
    const std::string id = "purchase " + purchase.transaction;
    std::optional<Offer> delivered;
    // The shop may report a transaction more than once. A known one isn't delivered again and
    // doesn't answer a newer purchase of the same product; its payout is tried again and the shop
    // gets its confirmation.
    if (!Owed::IsKnown(id)) {
        delivered = Deliver(id, purchase);
        // Leaves without Confirm, so the shop isn't told that the purchase is complete.
        if (!delivered) return;
        if (Answer(purchase.product, true)) {
            running->delivered = delivered->contents;
        } else {
            ThankOutsideOfLevels(delivered->contents);
        }
    } else {
        Owed::Pay(id);
    }
    Start(Confirm(purchase, std::move(delivered)));
}

void StorePurchaseManager::OnRefused(const std::string& product) {
    // The wish goes first, so that the product no longer counts as on its way, even if the refusal
    // comes long after Buy stopped waiting.
    Wishes::Take(product);
    NotificationCenter::Post(NotificationType::PurchaseFailed, product);
    if (Answer(product, false)) {
        TellOfFailure();
    } else {
        Start(OutsideOfLevels([] { TellOfFailure(); }));
    }
}

// As the player saw it when he asked for it; otherwise as it is sold today. Those who count purchases hear of it before
// it is stored, so that their counts are stored with it.
std::optional<Offer> StorePurchaseManager::Deliver(const std::string& id, const ShopPurchase& purchase) {
    const std::string& product = purchase.product;
    // Opened before the wish is taken out, so that its removal is stored together with the goods.
    // Otherwise an interruption in between could lose the record of what was promised.
    Preferences::Transaction together;
    const std::optional<Wish> wish = Wishes::Take(product);
    // FindOffer also steps in where a wish was found but couldn't be read.
    std::optional<Offer> offer = wish ? wish->offer : FindOffer(product);
    if (!offer) {
        Log::Error("Somebody has paid for ", product, ", and nobody knows what it holds. The shop will ask again.");
        return {};
    }
    // A quantity below 1 counts as 1. With 60 coins and a quantity of 3, 180 are delivered.
    for (ChestPrizeData& prize : offer->contents) prize.count *= std::max(purchase.quantity, 1);
    // Comes after the multiplication and before Owed::Add: sellers see the full amounts, and what
    // they take out to hand over themselves isn't paid a second time.
    StoreWithPurchase(*offer);
    Owed::Add({.id = id, .reason = offer->reason, .reward = {.chest = {offer->contents}}});
    Owed::Pay(id);
    RememberPrice(product);
    NotificationCenter::Post(NotificationType::PurchaseSuccessful, product);
    return offer;
}

// Where the disk refuses, the shop has to wait.
Routine StorePurchaseManager::Confirm(ShopPurchase purchase, std::optional<Offer> delivered) {
    // Must be built exactly as in OnPaid, or the wait below would look for an id that was never
    // added. Without `delivered` the transaction was known before, and the shop is told so without
    // a change to the player's goods.
    const std::string id = "purchase " + purchase.transaction;
    while (!Owed::IsPaid(id)) co_await RealSeconds(betweenSaves);
    Quorvane::Purchasing& shop = QuorvaneSDK::Shop();
    if (delivered) {
        shop.CompletePurchase(purchase, true, ChangeWith(*delivered), delivered->reason);
    } else {
        shop.CompletePurchase(purchase, false);
    }
}

void StorePurchaseManager::ThankOutsideOfLevels(const std::vector<ChestPrizeData>& contents) {
    Start(OutsideOfLevels([contents] { ThankForPurchase(contents); }));
}

// The shop's answer came late: nobody waits for it in the middle of a level.
Routine StorePurchaseManager::OutsideOfLevels(std::function<void()> say) {
    // Outside of a level it speaks at once, without waiting for another frame.
    if (IsInLevel()) co_await Until([] { return !IsInLevel(); });
    say();
}

void StorePurchaseManager::RemindShop() {
    Stop(reminder);
    reminder = Start(AskForLostAnswers());
}

// Whoever has paid doesn't wait for the next start.
Routine StorePurchaseManager::AskForLostAnswers() {
    constexpr double longestPause = 120;
    // Pauses run 30, 60, 120 and then stay at 120 seconds. The shop is asked only while a purchase
    // is running or a late one is less than a day old.
    for (double pause = 30;; pause = std::min(2 * pause, longestPause)) {
        co_await RealSeconds(pause);
        if (running || Wishes::IsAnyOnItsWay()) QuorvaneSDK::Shop().RepeatPurchases();
    }
}

void StorePurchaseManager::OnGameInitialised() {
    // Set before the loop below, because OnPaid would otherwise put each purchase back into
    // `early`.
    isGameInitialised = true;
    RemindShop();
    DeliverHeldPurchases();
    for (const ShopPurchase& purchase : std::exchange(early, {})) OnPaid(purchase);
}

void StorePurchaseManager::DeliverHeldPurchases() {
    const std::vector<std::string> held = RemoteValues::Split(QXPrefs::GetString(heldKey));
    std::string left;  // those that nobody knows any more
    for (std::size_t i = 0; i < held.size(); ++i) {
        // An empty entry is skipped and disappears from the list with the next entry that is
        // written back.
        if (held[i].empty()) continue;
        // Joins the delivery and the shortened list in one transaction, so that an entry can't be
        // delivered and still be listed after an interruption.
        Preferences::Transaction together;
        const std::optional<Offer> delivered =
            Deliver(Owed::NewId("held purchase"), {.product = held[i], .transaction = ""});
        if (delivered) ThankOutsideOfLevels(delivered->contents);
        if (!delivered) left += (left.empty() ? "" : ",") + held[i];
        // The list is rewritten after each entry. From "a,b,c" with b unknown it becomes "b,c",
        // stays "b,c" when b is kept in `left`, and ends as "b".
        std::string rest = left;
        for (std::size_t j = i + 1; j < held.size(); ++j) rest += (rest.empty() ? "" : ",") + held[j];
        QXPrefs::SetString(heldKey, rest);
    }
}
