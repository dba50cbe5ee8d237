/*
 * Turns a link into one action in two stages. ProcessUrl opens a transaction, in which Follow
 * picks a handler that books whatever the link gives; the handler returns a Step, which runs after
 * the transaction and does the visible part. Posted links count as Inside, links from the app link
 * service as Outside, and the origin travels along because outside gifts are capped and outside
 * purchases lose their extras. Steps that open a screen wait for the map through OnceOnMap.
 */
#include "services/links/DeepLinkManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PlayerPrefsUtils.h"
#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/storage/Preferences.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "map/menu/NewInfoBar.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/Feature.h"
#include "player/inventory/Items.h"
#include "ports/AnalyticsPort.h"
#include "ports/MapPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/ScreenFlowPort.h"
#include "ports/SocialPort.h"
#include "ports/StorePort.h"
#include "publisher_sdk/vendors/AppLinks.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(DeepLinkManager);

namespace {

using Item = VorlandexInventoryItem;

constexpr const char* settings = "Deep Links";

// A link may arrive while the game starts or a level runs: it waits for the map.
void OnceOnMap(std::function<void()> open) {
    WindowsManager* windows = WindowsManager::Find();
    // Without a WindowsManager there is no queue to wait in, so the step runs at once, just as on
    // the map.
    if (!windows || Port<ScreenFlowPort>::Get().IsViewingMap()) return open();
    const auto step = [open = std::move(open)] {
        open();
        return ScreenStack::IsAnyOpen() || !Port<MapPort>::Get().IsInFront();  // nothing else comes over it
    };
    windows->AddStepAfterLevel(step, Urgency::Asked);
}

// Features that are off have no sign on the map.
const Feature* FeatureOf(const DeepLink& link) {
    // The name is looked for anywhere in the link, so when two features match, the earlier one in
    // Features() wins.
    const auto found = std::ranges::find_if(
        Features(), [&](const Feature& feature) { return feature.open && link.Has(Text("/", feature.name)); });
    return found == Features().end() ? nullptr : &*found;
}

// Other apps give so much a day, of everything and with all links together.
constexpr const char* givenByOthers = "GiftsOfOtherApps";

int LeftForOthersToGive() {
    // Off by default: until the settings say otherwise, outside links give nothing.
    if (!RemoteValues::Get(settings, "givesFromOutside", false)) return 0;
    // Can fall below 0 when the limit is lowered after gifts were made that day; TakeFromOthers
    // lifts it back to 0.
    return RemoteValues::Get(settings, "mostFromOutside", 5) -
           PlayerPrefsUtils::GetTimesDoneTodayForItem(givenByOthers);
}

// What may still come, and counts from now on.
std::vector<ChestPrizeData> TakeFromOthers(std::vector<ChestPrizeData> items) {
    const int left = std::max(0, LeftForOthersToGive());
    int given = 0;
    for (ChestPrizeData& item : items) {
        // Earlier items use up the allowance first: with 5 left, 3 jokers and 4 coins become 3
        // jokers and 2 coins.
        item.count = std::min(item.count, left - given);
        given += item.count;
    }
    std::erase_if(items, [](const ChestPrizeData& item) { return item.count == 0; });
    if (given > 0) PlayerPrefsUtils::IncrementTimesDoneTodayForItem(givenByOthers, given);
    return items;
}

std::string DebtOf(const DeepLink& link, LinkOrigin origin) {
    // An outside link is its own id, so the same text can't pay twice. Inside links get a new id
    // each time and may pay again, unless "once=" stops them in HasAlreadyProcessed.
    return origin == LinkOrigin::Outside ? Text("link ", link.text) : Owed::NewId("link");
}

// Also in a paused level: whoever has said yes there sees what comes of it before he plays on.
Routine TakeSoon(std::function<void()> step) {
    // The step is taken by value, so the coroutine holds its own copy beyond this wait.
    co_await RealSeconds(1);
    step();
}

void TellOfGift(std::vector<ChestPrizeData> items) {
    // Unlimited hearts tell it themselves.
    std::erase_if(items, [](const ChestPrizeData& item) { return item.item == Item::unlimitedLives; });
    if (items.empty()) return;
    const std::string text =
        StringExtension::ArabicFix(Format(Localization::Get("gift.text"), {Items::Counted(items)}));
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{
            .titleKey = "gift.title", .textKey = text, .held = std::string(Items::GetSpriteName(items[0].item))});
}

}  // namespace

void DeepLinkManager::OnBegin() {
    NotificationCenter::AddListener({this, &DeepLinkManager::OnProcessDeepLink}, NotificationType::ProcessDeepLink);
    NotificationCenter::AddListener({this, &DeepLinkManager::OnFacebookInitialised},
                                    NotificationType::FacebookInitialised);
}

// Only the game itself can post.
void DeepLinkManager::OnProcessDeepLink(const Notification& note) {
    ProcessUrl(std::string(note.Get<std::string_view>()), LinkOrigin::Inside);
}

// ---- links that other apps have opened the game with

void DeepLinkManager::OnFacebookInitialised() {
    // The notification may come again; a second pass would start another endless loop of
    // questions.
    if (std::exchange(isAskingForAppLinks, true)) return;
    Start(AskForAppLinks());
    Quorvane::AppLinks::Service().FetchDeferredAppLink([self = Handle(this)](const std::string& url) {
        // The answer may come late, so the handle is checked before the manager is used.
        if (self) self->TakeAppLink(url);
    });
}

Routine DeepLinkManager::AskForAppLinks() {
    const Quorvane::AppLinks::Answer take = [self = Handle(this)](const std::string& url) {
        if (self) self->TakeAppLink(url);
    };
    // Has no end of its own. The same link can come back every second, and TakeAppLink drops the
    // repeats.
    for (;;) {
        co_await RealSeconds(1);  // a level that was left for the link is paused
        Quorvane::AppLinks::Service().GetAppLink(take);
    }
}

void DeepLinkManager::TakeAppLink(const std::string& url) {
    // Only the latest link is remembered, and only in memory. After another link or a restart an
    // old one gets through again; Give and WinChest then refuse it by its debt.
    if (url.empty() || url.ends_with("://null") || url == lastAppLink) return;
    lastAppLink = url;
    ProcessUrl(url, LinkOrigin::Outside);
}

// ---- one link

// That a link counts once is stored together with what it gives. Only then something shows.
void DeepLinkManager::ProcessUrl(const std::string& url, LinkOrigin origin) {
    Step step;
    {
        // Must end before the step runs, hence the inner block. The early return for a known link
        // leaves it too.
        Preferences::Transaction together;
        if (HasAlreadyProcessed(url)) return;
        step = Follow(DeepLink(url), origin);
    }
    // Handlers return an empty Step when there is nothing to do, and calling an empty
    // std::function throws.
    if (step) step();
}

bool DeepLinkManager::HasAlreadyProcessed(const std::string& url) {
    if (url.empty()) return true;
    // The whole link is compared, not just the name after "once=": the same name with other items
    // is a new link.
    if (url.find("once=") == url.npos) return false;
    // The added comma lets each stored link be found between two commas, the last one as well.
    // After links A and B the stored text is ",A,B", searched as ",A,B,"; so a link that is merely
    // the beginning of another isn't taken for it.
    const std::string known = QXPrefs::GetString(ALREADY_PROCESSED_URLS) + ",";
    if (known.find(Text(",", url, ",")) != known.npos) return true;
    // Marked before it is followed, so a link that has expired or gives nothing is used up too.
    QXPrefs::SetString(ALREADY_PROCESSED_URLS, known + url);
    return false;
}

// The first word that the link holds decides.
DeepLinkManager::Step DeepLinkManager::Follow(const DeepLink& link, LinkOrigin origin) {
    // Web pages, http and https alike, leave before the expiry date or any word is looked at.
    if (link.text.starts_with("http")) return [url = link.text] { Device::OpenPage(url); };
    if (link.HasExpired(NowUtc())) return {};
    const auto onMap = [](Step open) -> Step { return [open = std::move(open)] { OnceOnMap(open); }; };

    if (link.Has("/news")) return onMap([] { NewInfoBar::Open(MenuScreen::News); });
    if (link.Has("/buy")) return Buy(link, origin);
    if (link.Has("/give")) return Give(link, origin);
    if (link.Has("/chest")) return WinChest(link, origin);
    if (link.Has("/fbconnect")) {
        return AfterASecond([] {
            Analytics::Get().SendEvent("User: Facebook Login", {{"origin", "deeplink"}});
            Port<SocialPort>::Get().LogIn();
        });
    }
    if (link.Has("/settings")) {
        return onMap([] { GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_SettingsDialog); });
    }
    if (link.Has("/store")) return onMap([] { NewInfoBar::Open(MenuScreen::Store); });
    if (const Feature* feature = FeatureOf(link)) {
        return onMap([feature] {
            // The sign is asked when the step runs, not when the link arrives, as a level may lie
            // between the two.
            if (!feature->sign || feature->sign()) feature->open();
        });
    }
    if (link.Has("target_url")) return Jump(link);
    Log::Info("Did not process deep link url ", link.text);
    return {};
}

DeepLinkManager::Step DeepLinkManager::AfterASecond(Step step) {
    return [this, step = std::move(step)] { Start(TakeSoon(step)); };
}

// From outside at the shop's own conditions.
DeepLinkManager::Step DeepLinkManager::Buy(const DeepLink& link, LinkOrigin origin) {
    const std::string product = link.Value("sku");
    // Outside links get an empty list, not nullopt, so they pass the check below and buy the bare
    // product. An inside link with a broken item list buys nothing.
    const auto items = origin == LinkOrigin::Inside ? link.Items() : std::vector<ChestPrizeData>();
    if (product.empty() || !items) return {};
    const std::string offer = origin == LinkOrigin::Inside ? link.Value("offer_id") : "";
    return AfterASecond([=, items = *items] { Port<StorePort>::Get().BuyByLink(product, items, offer); });
}

DeepLinkManager::Step DeepLinkManager::Give(const DeepLink& link, LinkOrigin origin) {
    const std::string debt = DebtOf(link, origin);
    std::vector<ChestPrizeData> items = link.Items().value_or(std::vector<ChestPrizeData>());
    // Asked before TakeFromOthers, so a repeated link doesn't eat into the day's allowance.
    if (Owed::IsKnown(debt)) return {};
    if (origin == LinkOrigin::Outside) items = TakeFromOthers(std::move(items));
    std::erase_if(items, [](const ChestPrizeData& item) { return Items::GiftOf(item.count) == 0; });
    if (items.empty()) return {};
    // The debt is booked within ProcessUrl's transaction and paid in the step. The player is told
    // only when Pay reports success.
    Owed::Add({.id = debt, .reason = "gift of a link", .reward = {.chest = {items}}});
    return [debt, items] {
        if (Owed::Pay(debt)) TellOfGift(items);
    };
}

DeepLinkManager::Step DeepLinkManager::WinChest(const DeepLink& link, LinkOrigin origin) {
    const std::string debt = DebtOf(link, origin);
    const auto loot = link.Loot();
    if (!loot || loot->empty() || Owed::IsKnown(debt)) return {};
    // The prize is drawn here, not when the chest opens, so it is fixed before anything shows.
    std::vector<ChestPrizeData> prizes = {(*loot)[RewardChestManager::GetRandomLootIndex(*loot)].prize};
    // The cap comes after the draw: 10 coins with 5 left for today become 5, and with none left
    // there is no chest.
    if (origin == LinkOrigin::Outside) prizes = TakeFromOthers(std::move(prizes));
    if (prizes.empty()) return {};
    RewardChestManager::Win(debt, {.chest = {prizes}, .chestMaterial = ChestType::fromDeepLink});
    return [debt] {
        // Otherwise it waits, as all chests do.
        if (Port<ScreenFlowPort>::Get().IsViewingMap()) RewardChestManager::Instance()->Show(debt);
    };
}

// ---- to a level

DeepLinkManager::Step DeepLinkManager::Jump(const DeepLink& link) {
    const DeepLink target = link.Target();
    Log::Info("Target url: ", target.text);
    // The target has its own, looser words: "level" needs no slash and is tried before "endless".
    // A value that isn't a number ends the matter without a jump.
    if (target.Has("level")) {
        const auto level = target.Number("level");
        if (!level) return {};
        return [this, level = *level] { JumpToLevelIndex(level); };
    }
    if (target.Has("endless")) {
        const auto picture = target.Number("endless");
        if (!picture) return {};
        return [this, picture = *picture] {
            Analytics::Get().SendEvent("Clicked on Shared Endless Result", {{"pic_number", picture}});
            JumpToEndless();
        };
    }
    Log::Info("Did not process deep link target url ", link.text);
    return {};
}

// Never further than the player has come.
void DeepLinkManager::JumpToLevelIndex(int levelIndex) {
    MapViewManager* maps = MapViewManager::Find();
    ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    const bool isInMenu = flow.CurrentState() == MenuState::MainMenu;
    // Anywhere but in the main menu or on the map, such as within a level, the jump is dropped
    // rather than kept for later.
    if (!maps || levelIndex < 0 || !(isInMenu || flow.IsViewingMap())) return;
    const int node = std::min(MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex), maps->FurthestNode());
    // Taken from the node after it was limited, so the map shown and the node chosen belong
    // together. Minus 1 turns the level number into an index.
    const int level = MapArithmetic::GetLevelNumberForMapNodeIndex(node) - 1;
    const auto choose = [node, level] {
        // Looked up anew, because from the menu this runs later; only the two numbers are carried
        // over.
        MapViewManager& map = *MapViewManager::Instance();
        // A level number of 0 would give -1 here; max makes it index 0.
        const int mapNumber = MapArithmetic::GetMapForLevelIndex(std::max(0, level));
        if (mapNumber != map.Progress().CurrentMapNumber()) map.ShowMap(mapNumber);
        if (auto* bar = World::FindFirst<NewInfoBar>()) bar->ShowMap();
        map.ChooseLevel(node);
    };
    if (!isInMenu) return choose();
    // Queued before the play button is pressed, so the choice is already waiting when the map
    // appears.
    OnceOnMap(choose);
    flow.OnMainMenuPlayButtonClickedMsg();
}

void DeepLinkManager::JumpToEndless() {
    ScreenFlowPort& flow = Port<ScreenFlowPort>::Get();
    // In any other state the request is dropped, though Jump has sent its event by then.
    if (flow.IsViewingMap() || flow.CurrentState() == MenuState::MainMenu) flow.OnEndlessModeButtonClickedMsg();
}
