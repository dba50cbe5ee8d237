/*
 * Decides which bundle of each family waits on the map and follows it to the sale. `ReadSettings`
 * fills `bundles`; `CheckBundles` picks from them into `active`, starts the player's time and
 * fetches the pictures; sign, dialog and queue ask `ActiveBundle`, which checks purchase and time
 * anew on each call. Settings and the first view of the map may come in either order, so
 * `hasSettings` and `hasSeenMap` hold back the first check until both are there. A completed sale
 * comes back through `OnConsumed`, which marks the bundle as bought.
 */
#include "store/offers/BundlesHandler.h"

#include <algorithm>
#include <utility>

#include "core/downloads/CrmAssetDownloader.h"
#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "play/features/WindowsManager.h"
#include "player/stats/StatsManager.h"
#include "store/catalogue/ShopValue.h"
#include "store/offers/UIBundleDialog.h"
#include "store/purchases/Purchase.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/StringExtension.h"

using SRResources::CanvasScreens::GUI_BundleDialog;

REGISTER(BundlesHandler);

namespace {

// The order matters to `FindBundle`, which prefers a waiting calendar bundle to a waiting
// milestone with the same product.
constexpr BundleFamily families[] = {BundleFamily::LiveOps, BundleFamily::Milestone};

void Report(const char* action, const BundleInfoData& bundle) {
    Analytics::Get().SendEvent("bundle_interact", {{"action", action}, {"sku", bundle.sku}, {"bundle_id", bundle.id}});
}

// The seal tells how much more there is than in the shop, whatever the campaign promises. Its other words stand there
// as they are.
std::string SealOf(const BundleInfoData& bundle) {
    if (!bundle.requireDiscount) return {};
    // Only the sign at the end is looked at: "50%" gives way to what `MoreThanInShop` works out,
    // and to no seal at all where that is empty.
    const bool isPercentage = bundle.discountText.ends_with('%');
    return isPercentage ? MoreThanInShop(bundle.ToOffer()) : StringExtension::ArabicFix(bundle.discountText);
}

// What a campaign sends has no edges of its own; a third of it at each side keeps its shape.
Image SlicedInThirds(Image image) {
    const Picture* sent = image.IsPlain() ? nullptr : image.Get();
    // A plain image, one without a picture and one that already has a border go back as they came.
    if (!sent || sent->border.max.x > 0) return image;
    Picture sliced = *sent;
    sliced.border = {sent->size * (1.0f / 3), sent->size * (1.0f / 3)};
    // The sliced copy gets a name of its own, so the picture under the first name stays whole.
    const std::string name = image.Name() + " in thirds";
    Image::Provide(name, sliced);
    return name;
}

}  // namespace

Feature BundlesHandler::AsFeature(BundleFamily family) {
    const bool isMilestone = family == BundleFamily::Milestone;
    return {.name = isMilestone ? "milestoneBundle" : "liveOpsBundle",
            .sign = [family, isMilestone]() -> std::optional<MapSign> {
                // The map may ask before there is a handler or a waiting bundle; both mean no
                // sign.
                const BundlesHandler* handler = Find();
                const BundleInfoData* bundle = handler ? handler->ActiveBundle(family) : nullptr;
                if (!bundle) return {};
                return MapSign{
                    .picture = CrmAssetDownloader::PictureOf(bundle->mapIcon, isMilestone ? "signpost" : "seaShip"),
                    .until = bundle->EndOfOffer().At(),
                    .side = MapSide::Ends};
            },
            .open = [family] { Instance()->Open(family); }};
}

void BundlesHandler::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::LiveOpsBundles, *this, [this] { ReadSettings(); });
    NotificationCenter::AddListener({this, &BundlesHandler::OnViewingMap}, NotificationType::ViewingMap);
    const Handle<BundlesHandler> self = *this;
    AddSeller({.products = [self] { return self->Products(); },
               .contents = [self](std::string_view product) { return self->FindBundle(product)->items; },
               .alsoStore = [self](const Offer& bought) { self->OnConsumed(bought); }});
}

void BundlesHandler::ReadSettings() {
    for (const BundleFamily family : families) bundles[family] = ReadBundles(family);
    active.clear();  // what waits may have changed, or be withdrawn
    // If the map was seen before the first settings came, that view is made up for now, popup
    // included. Later readings only check again, as `OnViewingMap` would count a view that didn't
    // happen.
    const bool isFirstTime = !std::exchange(hasSettings, true);
    if (hasSeenMap) isFirstTime ? OnViewingMap() : CheckBundles();
}

std::vector<std::string> BundlesHandler::Products() const {
    std::vector<std::string> products;
    for (const auto& [family, all] : bundles) {
        for (const BundleInfoData& bundle : all) products.push_back(bundle.sku);
    }
    return products;
}

// Several may be sold as one product: the one that waits goes first.
const BundleInfoData* BundlesHandler::FindBundle(std::string_view product) const {
    for (const BundleFamily family : families) {
        const BundleInfoData* waiting = ActiveBundle(family);
        if (waiting && waiting->sku == product) return waiting;
    }
    for (const auto& [family, all] : bundles) {
        const auto found = std::ranges::find(all, product, &BundleInfoData::sku);
        if (found != all.end()) return &*found;
    }
    return nullptr;
}

const BundleInfoData* BundlesHandler::ActiveBundle(BundleFamily family) const {
    const auto found = active.find(family);
    if (found == active.end() || !found->second || found->second->IsConsumed()) return nullptr;
    // Time can run out between two checks, so a place in `active` doesn't prove that the bundle
    // still waits.
    return found->second->EndOfOffer().SecondsLeft(NowUtc()) > 0 ? &*found->second : nullptr;
}

OfferPage BundlesHandler::PageOf(const BundleInfoData& bundle) const {
    const bool isMilestone = bundle.family == BundleFamily::Milestone;
    const char* titleKey = isMilestone ? "bundleDialog.milestone.title" : "bundleDialog.liveOps.title";
    return {
        .offer = bundle.ToOffer(),
        .picture = CrmAssetDownloader::PictureOf(bundle.background, isMilestone ? "offerMilestone" : "offerHarbour"),
        .title = bundle.requireTitle ? TextInLanguage(bundle.title, titleKey) : "",
        .buttonText = TextInLanguage(bundle.buttonText, "bundleDialog.buy"),
        .buttonPicture = SlicedInThirds(CrmAssetDownloader::PictureOf(bundle.button)),
        .seal = SealOf(bundle),
        .until = bundle.EndOfOffer().At()};
}

void BundlesHandler::Open(BundleFamily family) const {
    const BundleInfoData* bundle = ActiveBundle(family);
    if (!bundle) return;
    if (auto* dialog = GUIManager::ShowGUI<UIBundleDialog>(GUI_BundleDialog)) dialog->Init(PageOf(*bundle));
}

void BundlesHandler::OnViewingMap() {
    hasSeenMap = true;
    if (!hasSettings) return;
    CheckBundles();
    if (const BundleInfoData* bundle = ActiveBundle(BundleFamily::LiveOps)) {
        const bool isFirstTime = !hasGreeted;
        hasGreeted = true;
        // The first view with a calendar bundle brings it up at once, and `||` then skips
        // `IsDueAgain`, so that view isn't counted. While such a bundle waits, the milestone's
        // count stands still as well.
        if (isFirstTime || bundle->IsDueAgain()) Queue(BundleFamily::LiveOps);
    } else if (const BundleInfoData* milestone = ActiveBundle(BundleFamily::Milestone)) {
        if (milestone->IsDueAgain()) Queue(BundleFamily::Milestone);
    }
}

void BundlesHandler::CheckBundles() {
    for (const BundleFamily family : families) CheckBundles(family);
}

// One that waits keeps its place until it is bought or its time is over. Entries without any picture are drafts. The
// time of the calendar's bundles begins together, whichever is shown.
void BundlesHandler::CheckBundles(BundleFamily family) {
    if (ActiveBundle(family)) return;
    active[family].reset();
    const int level = StatsManager::FurthestLevel();
    for (const BundleInfoData& bundle : bundles[family]) {
        const bool isDraft = bundle.mapIcon.empty() && bundle.background.empty();
        if (isDraft || !bundle.ShouldBeActive(NowUtc(), level)) continue;
        // The end is set once: with a duration of 48 hours it lies two days from now, and a later
        // check finds it and doesn't extend it.
        if (!bundle.EndOfOffer().At()) {
            bundle.EndOfOffer().Set(NowUtc() + bundle.duration);
            Report("activated", bundle);
        }
        if (active[family]) continue;
        active[family] = bundle;
        const std::string kind = family == BundleFamily::Milestone ? "Milestone" : "LiveOps";
        CrmAssetDownloader::FetchPicture(bundle.mapIcon, kind + "MapIcon.png");
        CrmAssetDownloader::FetchPicture(bundle.background, kind + "PopupBg.png");
        CrmAssetDownloader::FetchPicture(bundle.button, kind + "Button.png");
        // A milestone stops the loop, so the time of further ones for the same level doesn't begin
        // while this one waits.
        if (family == BundleFamily::Milestone) return;
    }
}

void BundlesHandler::Queue(BundleFamily family) const {
    // Call this only when `ActiveBundle` has just given a bundle for the family, since its result
    // is used without a check.
    const OfferPage page = PageOf(*ActiveBundle(family));
    GUIManager::ShowGUIQueue(GUI_BundleDialog, FeatureScreens::BundleScreen, {page},
                             {.isDue = [family, offer = page.offer] {
                                 // The page is made when it is queued but may get its turn much
                                 // later. By then the bundle may be bought, over or replaced by
                                 // one with another offer, and the page is no longer due.
                                 const BundleInfoData* bundle = Instance()->ActiveBundle(family);
                                 return bundle && bundle->ToOffer() == offer && WhyNot(offer).empty();
                             }});
}

// Also one whose time is over, and before the first map: it may have been paid for late. The offer names it, unless a
// link or a campaign sold it by its product.
void BundlesHandler::OnConsumed(const Offer& bought) {
    // The product gives a first guess, and a bundle whose id is the offer's reason replaces it.
    // Where two bundles share a product, this marks the one that the offer was made from.
    const BundleInfoData* bundle = FindBundle(bought.product);
    for (const auto& [family, all] : bundles) {
        const auto named = std::ranges::find(all, bought.reason, &BundleInfoData::id);
        if (named != all.end()) bundle = &*named;
    }
    // A bundle whose time never began isn't used up by this sale, and one already consumed isn't
    // reported twice.
    if (!bundle || !bundle->EndOfOffer().At() || bundle->IsConsumed()) return;
    bundle->Consume();
    Report("purchased", *bundle);
}
