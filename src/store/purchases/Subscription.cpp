/*
 * Keeps in the preferences whether the player is subscribed, so that it can be asked at any time,
 * even while the shop is closed. Refresh compares that mark with the shop's answer and writes it
 * only on a change. Buying goes the way of other purchases: AsSeller hands over Remember, which
 * notes the product and brings up the page for subscribers.
 */
#include "store/purchases/Subscription.h"

#include <algorithm>
#include <utility>

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "play/features/WindowsManager.h"
#include "player/stats/PlaySessions.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "store/purchases/Purchase.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using Quorvane::QuorvaneSDK;
using SRResources::CanvasScreens::GUI_VIPDialog;

namespace {

constexpr const char* vipGroup = "VIP";
constexpr const char* typeKey = "subscriptionType";  // the product that was bought: another one may be sold since
constexpr const char* startKey = "subscriptionStart";
constexpr const char* activeKey = "%GRhjrt4k7";  // 1: yes
constexpr const char* boughtKey = "%GRhjrt4k4";  // 1: at any time

// Today's product and the one once bought, without doubles or empty names. If "Monthly_a" was
// bought and "Monthly_b" is sold now, both are checked, so the older subscription still counts.
std::vector<std::string> Products() {
    std::vector<std::string> products{Subscription::Sku()};
    const std::string bought = QXPrefs::GetString(typeKey);
    if (bought != products[0]) products.push_back(bought);
    std::erase(products, "");
    return products;
}

// An open page sees it come. Where the shop took its time, the page comes with it.
void Remember(const Offer& bought) {
    // Has to be stored before Refresh, which reads it through Products to know what to ask the
    // shop about.
    QXPrefs::SetString(typeKey, bought.product);
    QXPrefs::SetString(startKey, ServerTime::DateToString(NowUtc()));
    QXPrefs::SetInt(boughtKey, 1);
    Subscription::Refresh();
    WindowsManager* windows = WindowsManager::Find();
    if (!windows || GUIManager::IsScreenOpen(GUI_VIPDialog)) return;
    windows->AddStepAfterLevel([] { return GUIManager::ShowGUI(GUI_VIPDialog) != nullptr; }, Urgency::Asked);
}

}  // namespace

std::string Subscription::Sku() { return RemoteValues::Get<std::string>(vipGroup, "sku"); }

bool Subscription::IsOffered() {
    return RemoteValues::Get<bool>(vipGroup, "isEnabled") && !IsActive() &&
           PlaySessions::Read().installDays.value_or(0) >=
               RemoteValues::Get<int>(vipGroup, "offerToUsersWithDaysSinceInstalled") &&
           FindProduct(Sku());
}

bool Subscription::IsActive() { return QXPrefs::GetInt(activeKey) == 1; }

void Subscription::Refresh() {
    const Quorvane::Purchasing& shop = QuorvaneSDK::Shop();
    // A closed shop says nothing about the subscription, so the last known state stays.
    if (!shop.PuchasingAvailable()) return;
    const auto isSubscribed = [&shop](const std::string& product) { return shop.IsSubscribed(product); };
    const bool isActive = std::ranges::any_of(Products(), isSubscribed);
    // StoreManager calls this every two seconds; without this check each call would write and
    // save.
    if (isActive == IsActive()) return;
    QXPrefs::SetInt(activeKey, isActive);
    QXPrefs::Save();
}

void Subscription::Manage() {
    for (const std::string& product : Products()) {
        // Opens the page for the first product that is subscribed. Without a subscription nothing
        // happens.
        if (QuorvaneSDK::Shop().IsSubscribed(product)) return QuorvaneSDK::Shop().ManageSubscription(product);
    }
}

// It brings nothing that could be counted.
Seller Subscription::AsSeller() { return {.products = Products, .alsoStore = Remember, .reason = reason}; }
