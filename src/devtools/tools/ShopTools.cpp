// Offers that wait for their day, the piggy bank, and each product of the shop.
#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "play/features/WindowsManager.h"
#include "player/piggybank/PiggyBankData.h"
#include "player/stats/StatsManager.h"
#include "store/catalogue/IAPBundlesData.h"
#include "store/offers/BundleInfoData.h"
#include "store/offers/EndGamePurchaseManager.h"
#include "store/offers/SaleOfferData.h"
#include "store/offers/StarterPackManager.h"
#include "store/piggybank/PiggyBankManager.h"
#include "store/purchases/Purchase.h"

namespace {

using std::chrono::days;

void BeginSale() {
    // A copy, so the change counts only once it is put back with Replace. After that the sale is
    // told to read its settings again; the other way round it would still find the old end.
    Json sale = RemoteValues::Group("Sale Offer");
    sale["ends"] = ServerTime::DateToString(NowUtc() + days(1));
    RemoteValues::Replace("Sale Offer", sale);
    RemoteValues::LetReadAgain(SettingsTurn::SaleOffer);
}

// The first one of each family, for this player and from now on. The map looks for it as the player comes there.
void BeginBundles() {
    // The furthest level becomes the lowest one allowed, so that this very player gets the
    // bundles.
    const int level = StatsManager::FurthestLevel();
    for (const auto& [group, first] :
         {std::pair("Milestone Bundles", "Milestone Bundle 1"), std::pair("Live Ops Bundles", "Live Ops Bundle 1")}) {
        Json bundles = RemoteValues::Group(group);
        // Points into the copy above, so what is written here goes back with the whole group, and
        // the other bundles in it stay as they were.
        Json& bundle = bundles[first];
        bundle["enabled"] = true;
        bundle["min_level"] = level;
        // Begins yesterday and ends the day after tomorrow. Now lies well inside, even if the
        // clocks differ by some hours.
        bundle["start_date"] = ServerTime::DateToString(NowUtc() - days(1));
        bundle["end_date"] = ServerTime::DateToString(NowUtc() + days(2));
        bundle["bundle_id"] = "cheat " + ServerTime::DateToString(NowUtc());  // one that was never sold
        RemoteValues::Replace(group, bundles);
    }
    // Comes after both groups are replaced, and before the map is told, so that the map finds the
    // new bundles.
    RemoteValues::LetReadAgain(SettingsTurn::LiveOpsBundles);
    NotificationCenter::Post(NotificationType::ViewingMap);
}

void MakeBundleDue() {
    EndGamePurchaseManager& bundle = *EndGamePurchaseManager::Instance();
    // Counts up by the full limit, so that it is reached wherever the counter stood before.
    for (int i = 0; i < bundle.getEGPData().max_attempts; ++i) bundle.IncreaseAttemptCounter();
    CheatsManager::Instance()->Say("The next lost level offers its bundle, if there are few coins");
}

void ShowBank() {
    // Lets the display catch up with the stored value, which is why filling and emptying both end
    // here.
    NotificationCenter::Post(NotificationType::UpdatePiggyBank);
    CheatsManager::Instance()->Say("Piggy bank: ", PiggyBankData::Bank(), " of ", PiggyBankData::MaxValue());
}

void FillBank() {
    PiggyBankData::Fill(10);
    ShowBank();
}

void EmptyBank() {
    PiggyBankData::Empty();
    ShowBank();
}

// As if it had been paid for.
void BreakBank() {
    // The offer is made from the bank as it stands now, before anything is stored. Then follow the
    // seller's own step after a purchase and the animation, but no payment.
    Offer jar = PiggyBankManager::BreakOffer(PiggyBankData::State());
    PiggyBankManager::AsSeller().alsoStore(jar);
    PiggyBankManager::OpenBreakAnimation();
}

void BuyProduct(const std::string& product) {
    // Goes through the real purchase, started from here instead of from the shop. A product
    // without an offer does nothing.
    if (const auto offer = FindOffer(product)) Purchase(*CheatsManager::Instance(), *offer, PurchaseLocation::STORE);
}

}  // namespace

std::vector<DevTool> DevTools::ShopTools() {
    std::vector<DevTool> tools = {
        {"Offers"},
        {"Starter pack", StarterPackManager::SwitchOn, "starterBag"},
        {"Sale begins", BeginSale, "saleStall"},
        {"Bundles begin", BeginBundles, "iconBag"},
        {"Bundle when out of moves", MakeBundleDue, "powerUpIcon_extraMoves"},
        {"Piggy bank"},
        {"Bank: explained", PiggyBankManager::OpenInterstitial, "coinJar"},
        {"Bank: offered", [] { PiggyBankManager::OpenFeaturePopup(false); }, "coinJarHappy"},
        {"Bank: ten coins more", FillBank, "coinJarFull"},
        {"Bank: emptied", EmptyBank, "coinJar", "The coins in it are gone then."},
        {"Bank: broken", BreakBank, "coinJarFull"},
    };
    tools.push_back({"Buy"});
    for (const std::string& product : IAPBundlesData::Get().Products()) {
        // Products that the shop doesn't find get no button. The name is copied into the action,
        // which is run long after the loop.
        if (FindProduct(product)) tools.push_back({product, [product] { BuyProduct(product); }, "iconShop"});
    }
    return tools;
}
