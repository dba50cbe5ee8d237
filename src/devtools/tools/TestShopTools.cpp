// Shops beside that of the game, and a newcomer's first coins.
#include "core/net/ServerTime.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "devtools/testshop/CanvasTrial.h"
#include "devtools/testshop/DummyStoreManager.h"
#include "player/inventory/InventoryManager.h"
#include "player/stats/PlaySessions.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "social/account/FacebookHelper.h"

namespace {

using Quorvane::QuorvaneSDK;
using Quorvane::ShopProduct;

// Lives with the manager of the tools.
template <class Shop>
Shop& The() {
    // Each shop type is kept once, as a component of the manager's object: the first call adds it
    // and later calls find the same one. The tools call The again when they are tapped, so none
    // has to hold a reference to a shop.
    Object& home = CheatsManager::Instance()->Host();
    Shop* shop = home.Get<Shop>();
    return shop ? *shop : home.Add<Shop>();
}

// Lists what the web shop offers at the time of the call. Products and countries that arrive later
// appear only when the list is built again.
void AddCanvas(std::vector<DevTool>& tools) {
    tools.push_back({"Shop on the web"});
    if (!FacebookHelper::Instance()->IsLoggedIn()) {
        tools.push_back({"Log in", [] { FacebookHelper::Instance()->LogIn(); }, "iconFriends"});
    }
    tools.push_back({"Get products", [] { The<CanvasTrial>().QueryForProducts(); }, "iconGlobe"});
    tools.push_back({"Process pending transactions", [] { The<CanvasTrial>().ProcessPendingPayments(); }, "iconClock"});
    // Two shops are asked, the one of the SDK and the one of the trial. The words said in the
    // callback depend on the SDK's answer alone.
    const auto restore = [] {
        QuorvaneSDK::Shop().RestorePurchases([](bool hasAny) {
            CheatsManager::Instance()->Say(hasAny ? "Purchases come back" : "Nothing that is sold here lasts");
        });
        The<CanvasTrial>().RestorePayments();
    };
    tools.push_back({"Restore transactions", restore, "iconRestart"});
    for (const ShopProduct& product : The<CanvasTrial>().Products()) {
        // The id is copied into the function, since the product is only a reference that ends with
        // the loop.
        tools.push_back({Text("Purchase ", product.title, " (", product.price, ")"),
                         [id = product.id] { The<CanvasTrial>().Purchase(id); }, "coins"});
    }
    const FacebookStoreManager& shop = The<CanvasTrial>().Shop();
    // Without countries both the phone entry and the price points below it are left out.
    if (shop.possibleMobileCountries().empty()) return;
    tools.push_back({Text("By phone in ", shop.mobileCountry(), ": next country"),
                     [] { The<CanvasTrial>().ChooseNextCountry(); }, "iconGlobe"});
    for (const ShopProduct& point : shop.GetIAPProductsFromPricePoints()) {
        const int coins = shop.CoinsFor(point);
        if (coins == 0) continue;  // nobody knows what this money is worth
        // The whole point is captured by value, because PurchaseCoins needs it long after the loop
        // has ended.
        tools.push_back(
            {Text(coins, " coins (", point.price, ")"), [point] { The<CanvasTrial>().PurchaseCoins(point); }, "coins"});
    }
}

void AddTestStore(std::vector<DevTool>& tools) {
    tools.push_back({"Test store"});
    // This entry is offered only until Init has taken effect, while the products and the bag below
    // are listed either way.
    if (!The<DummyStoreManager>().IsInitialized()) {
        tools.push_back({"Open the test store", [] { The<DummyStoreManager>().Init(); }, "iconShop"});
    }
    for (const ShopProduct& product : The<DummyStoreManager>().Products()) {
        tools.push_back({Text("Buy ", product.title, ' ', product.price),
                         [product] { The<DummyStoreManager>().Purchase(product); }, "iconShop"});
    }
    const DummyInventoryManager& bag = The<DummyStoreManager>().inventory;
    // Goes through the items of the enum in turn and passes over those of which the bag holds
    // none, so an item turns up here once its count is above zero.
    for (const auto& [item, name] : enumMembers<DummyInventoryItem>) {
        if (bag.GetItemCount(item) == 0) continue;
        tools.push_back({Text(bag.HasEquipped(item) ? "Unequip " : "Equip ", name, " (", bag.GetItemCount(item), ")"),
                         [item] { The<DummyStoreManager>().inventory.ToggleEquip(item); }, "iconBag"});
    }
}

// Reads the text as a full time first and then as a bare day: "2020-05-17" becomes
// "2020-05-17T00:00:00", the start of that day. If both fail, the stored date stays as it was.
void SetInstallDate() {
    CheatsManager& cheats = *CheatsManager::Instance();
    auto date = ServerTime::ParseTime(cheats.text);
    if (!date) date = ServerTime::ParseTime(cheats.text + "T00:00:00");
    if (!date) return cheats.Say("The text must be a date, such as 2020-05-17");
    PlaySessions::SetInstallDate(*date);
    cheats.Say("Installed on ", ServerTime::DateToString(*date));
}

// As at the first start, before any coins were given.
void BeNewToCoins() {
    // Only the flag is set. The coins that the player already has are not touched here.
    InventoryManager::SetFirstLaunchOfInventoryManager(true);
    CheatsManager::Instance()->Say("The next start gives a newcomer's coins");
}

}  // namespace

// The list is built from the present state on each call, so it must be asked for again after a
// login, a purchase or the opening of the test store. Asking for it also creates both shops if
// they are not there yet.
std::vector<DevTool> DevTools::TestShopTools() {
    std::vector<DevTool> tools;
    AddTestStore(tools);
    AddCanvas(tools);
    tools.push_back({"First coins"});
    tools.push_back({"Installed on (text)", SetInstallDate, "iconClock"});
    tools.push_back({"A newcomer's coins", BeNewToCoins, "coins"});
    return tools;
}
