/*
 * Sells one fixed pack for money as long as three things hold: the player is far enough, the pack
 * isn't claimed, and its timer runs. All of this lies in the preferences, which is why nearly
 * everything here is static. SwitchOn makes the three true and opens the dialog; closing that one
 * marks the pack as looked at. A view of the map withdraws an available pack that lacks this mark.
 */
#include "store/offers/StarterPackManager.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PersonalEnd.h"
#include "player/stats/StatsManager.h"
#include "store/catalogue/ShopValue.h"
#include "store/offers/UIBundleDialog.h"
#include "store/purchases/Purchase.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(StarterPackManager);

namespace {

using Item = VorlandexInventoryItem;

constexpr const char* claimsKey = "StarterPackClaims";  // 1: bought, or withdrawn
constexpr const char* bannerKey = "starterPackBanner";  // 1: the player has looked at it
// The pack needs a level beyond this one, so 14 is the first that will do.
constexpr int levelsToKnowTheGame = 13;

PersonalEnd End() { return {"StarterPackTimer"}; }

Offer Pack() {
    return {.reason = "starter pack",
            .contents = {{Item::coins, 30},
                         {Item::findLongestWord, 5},
                         {Item::joker, 5},
                         {Item::removeSingleTilePowerUp, 5}},
            .product = StarterPackManager::currentProductID};
}

void Store(const char* key, int value) {
    QXPrefs::SetInt(key, value);
    QXPrefs::Save();
}

}  // namespace

Feature StarterPackManager::AsFeature() {
    return {.name = "starterPack",
            .sign = []() -> std::optional<MapSign> {
                if (!isPackAvailable()) return {};
                return MapSign{.picture = "starterBag", .until = EndTime(), .side = MapSide::Ends};
            },
            .open = Open};
}

void StarterPackManager::OnBegin() {
    // alsoStore marks the pack as claimed when it is sold, whichever screen sold it: the dialog
    // here or the shelf of the shop.
    AddSeller({.products = [] { return std::vector<std::string>{currentProductID}; },
               .contents = [](std::string_view) { return Pack().contents; },
               .alsoStore = [](const Offer&) { Store(claimsKey, 1); }});
    NotificationCenter::AddListener({this, &StarterPackManager::OnViewingMap}, NotificationType::ViewingMap);
}

bool StarterPackManager::isPackAvailable() {
    return StatsManager::FurthestLevel() > levelsToKnowTheGame && QXPrefs::GetInt(claimsKey) == 0 &&
           End().SecondsLeft(NowUtc()) > 0;
}

std::optional<Moment> StarterPackManager::EndTime() { return End().At(); }

void StarterPackManager::setEndTime() {
    // In minutes; the default of 1440 is a whole day. Calling this again starts the full time
    // anew.
    const std::chrono::minutes duration(RemoteValues::GetSingle<int>("Starter Bundle", DEFAULT_DURATION));
    End().Set(NowUtc() + duration);
}

void StarterPackManager::Open() {
    auto* dialog = GUIManager::ShowGUI<UIBundleDialog>(SRResources::CanvasScreens::GUI_BundleDialog);
    if (!dialog) return;
    // The offer names a product, so the dialog asks for money and not for coins.
    dialog->Init({.offer = Pack(),
                  .picture = "offerBreakfast",
                  .title = Localization::Get("starterPack.title", true),
                  .buttonText = Localization::Get("bundleDialog.buy", true),
                  .seal = MoreThanInShop(Pack()),
                  .until = EndTime()});
    // Stored when the dialog closes, not when it opens.
    dialog->onDialogClosed = [] { Store(bannerKey, 1); };
}

void StarterPackManager::JoinBundles(std::vector<BundleData>& shelf) {
    // A product that isn't found can't be sold, so it gets no card.
    if (!isPackAvailable() || !FindProduct(currentProductID)) return;
    BundleData card;
    card.ProductID = currentProductID;
    card.Items = Pack().contents;
    card.Discount = SavingPercent(Pack());
    card.PurchaseLimit = 1;
    card.SpriteName = "starterBag";
    card.bulkBundleType = BundleData::BulkBundleType::EXCLUSIVE;
    // The shelf counts in wall time. The start lies a second back, so that the card is already
    // within its time, and the end is the time left, counted from now.
    card.globalTime = {.StartDate = NowOnTheWall() - std::chrono::seconds(1),
                       .EndDate = ToWall(NowUtc() + std::chrono::seconds(End().SecondsLeft(NowUtc())))};
    shelf.insert(shelf.begin(), card);
}

void StarterPackManager::SwitchOn() {
    {
        // Level, claim and timer belong together. The block ends before Open, which reads the end
        // time for its countdown.
        Preferences::Transaction together;
        StatsManager::ReachLevel(levelsToKnowTheGame + 1);
        QXPrefs::SetInt(claimsKey, 0);
        setEndTime();
    }
    Open();
}

// Whoever knows the game already and never looked at the pack doesn't need it.
void StarterPackManager::OnViewingMap() {
    // The same mark as for a purchase, so the pack stays away until SwitchOn sets it back to 0.
    if (isPackAvailable() && QXPrefs::GetInt(bannerKey) == 0) Store(claimsKey, 1);
}
