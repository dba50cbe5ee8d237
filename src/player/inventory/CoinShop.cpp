#include "player/inventory/CoinShop.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "player/inventory/InventoryManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

namespace {

int Coins() { return InventoryManager::Instance()->GetItemCount(VorlandexInventoryItem::coins); }

}  // namespace

bool CoinShop::Visit(const NeedsMoreVirtualCurrencyInfo& wish) {
    const bool isOnline = ConnectivityPollManager::HasInternet();
    if (!isOnline || !Port<StorePort>::Get().IsOpen()) {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                 ModalDialogInfo{.titleKey = "coinShop.title",
                                                 .textKey = isOnline ? "coinShop.closed" : "coinShop.offline"});
        return false;
    }
    isVisited = true;
    coinsBefore = Coins();
    NotificationCenter::Post(NotificationType::NeedsMoreVirtualCurrency, wish);
    return true;
}

bool CoinShop::OfferAgain(const std::string& item, int price, std::function<void()> onOk,
                          std::function<void()> onCancel) {
    isVisited = false;
    if (Coins() < price) return false;
    const std::string bought = GroupedDigits(Coins() - coinsBefore);
    const std::string text =
        Format(Localization::Get("buyItemAfterPurchasingCoinsPrompt.text"), {bought, item, GroupedDigits(price)});
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "purchasingCoinsSuccessful.title",
                                             .textKey = text,
                                             .cancelButtonTextKey = "button.cancel",
                                             .onOk = std::move(onOk),
                                             .onCancel = std::move(onCancel)});
    return true;
}
