/*
 * Turns a remote group into one offer for coins, puts it on the map and into the bundle dialog,
 * and remembers whether it was seen or bought. ParseFromDynamicData fills the offer only if the
 * whole group makes sense. Sign, dialog and purchase all ask IsRunning, which is false as long as
 * the offer is empty. The keys for the end, the purchase and the first showing are built from the
 * id, so a sale with another end or other contents starts afresh.
 */
#include "store/offers/SaleOfferData.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/Items.h"
#include "store/catalogue/ShopValue.h"
#include "store/offers/UIBundleDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

using SRResources::CanvasScreens::GUI_BundleDialog;

REGISTER(SaleOfferData);

namespace {

constexpr const char* group = "Sale Offer";

std::string Words(const char* key) { return RemoteValues::Get<std::string>(group, key); }

// "3 joker, 3 findLongestWord - price 19"
std::string Describe(const Offer& offer) {
    std::string text;
    for (const ChestPrizeData& prize : offer.contents) {
        text += Text(text.empty() ? "" : ", ", prize.count, ' ', NameOf(prize.item));
    }
    return Text(text, " - price ", offer.coins);
}

// The seal stays empty where nothing is saved, that is where the value equals the price. The
// dialog gets a buy function of its own because BuyOffer must also mark the sale as bought.
OfferPage Page() {
    const SaleOfferData& sale = *SaleOfferData::Instance();
    const std::string saving = Text("-", sale.SavingPercent(), "%");
    return {.offer = sale.GetOffer(),
            .picture = "offerMarket",
            .title = Localization::Get("saleOffer.title", true),
            .buttonText = Localization::Get("bundleDialog.buy", true),
            .seal = sale.SavingPercent() > 0 ? saving : "",
            .until = sale.LocalEndDateUTC(),
            .usualCoins = sale.UndiscountedPriceInCoins(),
            .buy = [] { return SaleOfferData::Instance()->BuyOffer(); },
            .declined =
                [] {
                    Analytics::Get().SendEvent("Dismissed Sale Offer", {{"sale", SaleOfferData::Instance()->Id()}});
                }};
}

void Show() {
    // The sign may have been tapped just as the sale ended.
    if (!SaleOfferData::Instance()->IsRunning()) return;
    if (auto* dialog = GUIManager::ShowGUI<UIBundleDialog>(GUI_BundleDialog)) dialog->Init(Page());
}

}  // namespace

Feature SaleOfferData::AsFeature() {
    return {.name = "saleOffer",
            .sign = []() -> std::optional<MapSign> {
                const SaleOfferData* sale = Find();
                // Without an instance or a running sale there is no sign on the map.
                if (!sale || !sale->IsRunning()) return {};
                return MapSign{.picture = "saleStall", .until = sale->LocalEndDateUTC(), .side = MapSide::Ends};
            },
            .open =
                [] {
                    Analytics::Get().SendEvent("Clicked on Sale Offer", {{"sale", Instance()->Id()}});
                    Show();
                }};
}

void SaleOfferData::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::SaleOffer, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &SaleOfferData::OnViewingMap}, NotificationType::ViewingMap);
}

// It must be worth its price.
void SaleOfferData::ParseFromDynamicData() {
    // Cleared first, so that each early return below leaves no sale at all instead of the one
    // before.
    offer = {};
    const std::vector<VorlandexInventoryItem> items = Items::ParseItems(Words("items"));
    const std::vector<int> counts = Items::ParseIntegers(Words("itemCounts"));
    Offer read{.reason = "sale offer", .coins = RemoteValues::Get<int>(group, "price")};
    // Items and counts belong together by position. Three items with two counts make the whole
    // group void, and so does a single count of 0 below.
    if (items.empty() || items.size() != counts.size() || read.coins <= 0) return;
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (counts[i] <= 0) return;
        read.contents.push_back({items[i], counts[i]});
    }
    const int value = WorthInCoins(read.contents);
    if (value < read.coins) return;

    undiscountedPriceInCoins = value;
    // Must be set before End() is used, which builds its key from it.
    id = Text(Words("ends"), " - ", Describe(read));
    offer = std::move(read);
    const auto ends = RemoteValues::ParseDate(group, Words("ends"));
    const std::chrono::hours duration(RemoteValues::Get<int>(group, "durationHours"));
    // The player's own hours begin at the first reading before the common end, and later readings
    // don't move them. Once begun, they run on even past that common end, since SecondsLeft looks
    // only at them.
    if (ends && *ends > NowUtc()) End().SetOnce(id + "HasAlreadySeenOffer", NowUtc() + duration);
}

long long SaleOfferData::SecondsLeft() const {
    // The id keeps its old value when a reading fails, so it's the empty contents that tell there
    // is no sale.
    if (offer.contents.empty() || QXPrefs::GetInt(id) == 1) return -1;
    return End().SecondsLeft(NowUtc());
}

int SaleOfferData::SavingPercent() const {
    // Rounded down: a value of 30 for 20 coins saves 33 percent. The check keeps a value of 0 from
    // being divided by.
    return undiscountedPriceInCoins > 0 ? (undiscountedPriceInCoins - offer.coins) * 100 / undiscountedPriceInCoins : 0;
}

bool SaleOfferData::BuyOffer() const {
    // The mark is handed to Buy, to be set as part of the exchange. From then on SecondsLeft gives
    // -1, and the sale can't be bought twice.
    if (!IsRunning() || !Buy(offer, [this] { QXPrefs::SetInt(id, 1); })) return false;
    Analytics::Get().TrackEconomyChange("bought_bundle", -offer.coins, ToEconomyChange(offer.contents));
    NotificationCenter::Post(NotificationType::PurchasedBundle);
    return true;
}

// By itself once.
void SaleOfferData::OnViewingMap() {
    const std::string seenKey = "SeenSale" + id;
    if (!IsRunning() || QXPrefs::GetInt(seenKey) == 1) return;
    // The screen may wait in the queue for a while, so isDue asks again whether the same sale
    // still runs; the id is captured for that. Only then is it marked as seen: a sale that never
    // got its turn may try again at the next view of the map.
    GUIManager::ShowGUIQueue(GUI_BundleDialog, FeatureScreens::SaleOffer, {Page()}, {.isDue = [seenKey, sale = id] {
                                 if (!Instance()->IsRunning() || Instance()->Id() != sale) return false;
                                 QXPrefs::SetInt(seenKey, 1);
                                 QXPrefs::Save();
                                 Analytics::Get().SendEvent("Viewed Sale Offer", {{"sale", Instance()->Id()}});
                                 return true;
                             }});
}
