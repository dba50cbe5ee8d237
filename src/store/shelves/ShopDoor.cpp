/*
 * Opens the store popup when a message says that the player needs more coins, and reports the
 * visit to analytics. The opening handler keeps the origin and the time; the closing one, called
 * by the message that UIGameStorePopup posts on leaving, makes its report from them.
 */
#include "store/shelves/ShopDoor.h"

#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "engine/time/Clock.h"
#include "ports/AnalyticsPort.h"
#include "ports/MessagePayloads.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(ShopDoor);

void ShopDoor::OnBegin() {
    NotificationCenter::AddListener({this, &ShopDoor::OnNeedsMoreVirtualCurrency},
                                    NotificationType::NeedsMoreVirtualCurrency);
    NotificationCenter::AddListener({this, &ShopDoor::OnClosedVirtualCurrencyPacksDialog},
                                    NotificationType::ClosedVirtualCurrencyPacksDialog);
}

void ShopDoor::OnNeedsMoreVirtualCurrency(const Notification& note) {
    // Offline nothing opens, and nothing is noted or reported either.
    if (!ConnectivityPollManager::HasInternetWithErrorDisplay()) return;
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_GameStorePopup);
    const auto wish = note.Get<NeedsMoreVirtualCurrencyInfo>();
    // Kept because the handler for closing gets no payload that could tell where the visit began.
    lastLocation = wish.originPoint;
    openTime = Clock::RealNow();
    const std::string tried = wish.triedToBuyItem.empty() ? "nothing" : wish.triedToBuyItem;
    Analytics::Get().SendEvent("iap.storeopen", {{"location", wish.originPoint},
                                                 {"action", "open"},
                                                 {"tried_to_buy", tried},
                                                 {"bundle_id", std::vector<std::string>()}});
    Analytics::Get().SendAttributionEvent("iapStoreView", {{"location", wish.originPoint}, {"tried_to_buy", tried}});
    NotificationCenter::Post(NotificationType::StoreOpened);
}

void ShopDoor::OnClosedVirtualCurrencyPacksDialog() {
    // Rounded to the nearest whole second and sent as text: a visit of 12.6 seconds is reported as
    // 13.
    const std::string seconds = Text(std::lround(Clock::RealNow() - openTime));
    Analytics::Get().SendEvent("iap_storeclose",
                               {{"location", lastLocation}, {"action", "close"}, {"time_spent", seconds}});
}
