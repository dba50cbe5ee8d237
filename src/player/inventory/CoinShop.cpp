/*
 * Takes a purchase that costs coins either straight to its buy callback or round through the shop.
 * Want keeps the wish, and if WhyNot objects to the offer it notes the coin count and calls Visit,
 * which posts the request for more coins. When the packs dialog closes, OnClosed asks about the
 * kept wish again if the coins now suffice. Agreeing runs Want afresh, so the offer is checked
 * once more before anything is bought.
 */
#include "player/inventory/CoinShop.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

namespace {

int Coins() { return InventoryManager::Instance()->GetItemCount(VorlandexInventoryItem::coins); }

}  // namespace

CoinShop::CoinShop() {
    NotificationCenter::AddListener({this, &CoinShop::OnClosed}, NotificationType::ClosedVirtualCurrencyPacksDialog);
}

bool CoinShop::Visit(const NeedsMoreVirtualCurrencyInfo& wish) {
    const bool isOnline = ConnectivityPollManager::HasInternet();
    if (!isOnline || !Port<StorePort>::Get().IsOpen()) {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                 ModalDialogInfo{.titleKey = "coinShop.title",
                                                 .textKey = isOnline ? "coinShop.closed" : "coinShop.offline"});
        return false;
    }
    NotificationCenter::Post(NotificationType::NeedsMoreVirtualCurrency, wish);
    return true;
}

void CoinShop::Sell(const Offer& offer) {
    if (Buy(offer)) Analytics::Get().TrackItemExchange(ToEconomyChange(offer));
}

bool CoinShop::Want(Wish newWish) {
    wish = std::move(newWish);
    if (WhyNot(wish.offer).empty()) {
        wish.buy();
        return false;
    }
    coinsBefore = Coins();
    // Stays false when Visit could only explain why the shop is shut, so a later closing of the
    // dialog is not taken for this wish.
    isVisited = Visit({.originPoint = wish.origin, .cost = wish.offer.coins, .triedToBuyItem = wish.name});
    return isVisited;
}

void CoinShop::OnClosed() {
    // Clearing the flag here answers each visit once and ignores closings that no wish led to.
    if (!std::exchange(isVisited, false) || (wish.isDue && !wish.isDue())) return;
    const auto stay = [self = Handle(this)] {
        if (self && self->wish.stay) self->wish.stay();
    };
    const auto tryAgain = [self = Handle(this)] {
        if (self) self->Want(self->wish);
    };
    const int price = wish.offer.coins;
    if (Coins() < price) return stay();
    const std::string item = wish.question.empty() ? Items::Counted(wish.offer.contents) : wish.question;
    // With 3 coins before, 25 now and a price of 20, the text names 22 as the coins gained.
    const std::string text = Format(Localization::Get("buyItemAfterPurchasingCoinsPrompt.text"),
                                    {GroupedDigits(Coins() - coinsBefore), item, GroupedDigits(price)});
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "purchasingCoinsSuccessful.title",
                                             .textKey = text,
                                             .cancelButtonTextKey = "button.cancel",
                                             .onOk = tryAgain,
                                             .onCancel = stay,
                                             .held = "coins"});
}
