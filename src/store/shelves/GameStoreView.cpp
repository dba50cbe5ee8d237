/*
 * Builds the shelves from what is on sale now and sells from them. OnEnable starts Fill, which
 * waits until the assortment is known and then calls SetOut; new prices, purchases and a changed
 * frame size lead to SetOut again, which clears everything and lays it out afresh. The layout
 * grows downwards: height is the depth used so far, and each row is placed at its negative before
 * adding its own share. A tapped card comes to Sell, which has the card buy itself and restocks
 * afterwards.
 */
#include "store/shelves/GameStoreView.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/Servers.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Panel.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/Template.h"
#include "play/hud/InfoBar.h"
#include "services/ads/AdsManager.h"
#include "social/account/SocialManager.h"
#include "store/catalogue/Assortment.h"
#include "store/offers/StarterPackManager.h"
#include "store/purchases/Purchase.h"
#include "store/shelves/BundlePages.h"
#include "store/shelves/ElementStorePiggyBank.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/text/Localization.h"

REGISTER(GameStoreView);

namespace {

constexpr float awningHeight = 232;  // with the air below it
constexpr float bundleHeight = 436;
constexpr float bundleStep = 488;
constexpr float packHeight = 274;
constexpr float packStep = 366;
constexpr float widePackHeight = 384;
constexpr float widePackStep = 430;
constexpr float fullWidth = 998;
constexpr float gap = 25;
constexpr std::size_t packsInRow = 3;
constexpr int largestHeap = 7;  // the only one that fills the wide place

// Coins fly over all screens, and some of these have a camera of their own.
Vec2 SeenFromTheMap(const Object& object) {
    // The panel's camera gives the point on the screen, and the main camera's inverse turns it
    // into the world position that the main camera shows at that same point.
    const Panel* panel = object.GetInParents<Panel>();
    const Camera* camera = panel ? Camera::For(panel->EffectiveLayer()) : nullptr;
    if (!camera) return object.WorldPosition();
    return Camera::MainToScreen().Inverse() * camera->ToScreen(object.WorldPosition());
}

bool IsOnTheWeb() { return !Servers::Url(Servers::canvas, "").empty(); }

std::string_view WhyClosed() {
    // The connection is asked about first, since logging in is no help without it. Only on the web
    // can a missing login be the reason.
    if (!ConnectivityPollManager::HasInternet()) return "coinShop.offline";
    const SocialManager* social = SocialManager::Find();
    return IsOnTheWeb() && social && !social->IsLoggedIn() ? "coinShop.logIn" : "coinShop.closed";
}

bool IsPack(const Handle<StoreOfferCard>& card) { return !ElementStorePiggyBank::IsBank(card->Bundle()); }

}  // namespace

void GameStoreView::Describe(Class<GameStoreView>& c) {
    c.Field("awning", &GameStoreView::awning);
    c.Field("window", &GameStoreView::window);
    c.Field("scroll", &GameStoreView::scroll);
    c.Field("content", &GameStoreView::content);
    c.Field("bundles", &GameStoreView::bundles);
    c.Field("shelves", &GameStoreView::shelves);
    c.Field("counter", &GameStoreView::counter);
    c.Field("endsVideos", &GameStoreView::endsVideos);
    c.Field("restore", &GameStoreView::restore);
    c.Field("notice", &GameStoreView::notice);
    c.Field("noticeText", &GameStoreView::noticeText);
    c.Field("roomBelow", &GameStoreView::roomBelow);
    c.Handler("OnRestoreClickedMsg", &GameStoreView::OnRestoreClickedMsg);
}

void GameStoreView::OnEnable() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &GameStoreView::TellOfBegunPayment}, FacebookPaymentInitiated);
    for (const auto type : {PurchaseSuccessful, PurchaseFailed}) {
        NotificationCenter::AddListener({this, &GameStoreView::OnPurchase}, type);
    }
    NotificationCenter::AddListener({this, &GameStoreView::OnNewPrices}, ReceivedStoreProducts);
    // Before Fill, so that its layout already knows the size of the frame.
    Fit();
    Start(Fill());
}

// What was paid for late may be sold once, or make others cheaper.
void GameStoreView::OnPurchase() { Start(Restock()); }

// Nobody taps on a price that no longer holds.
void GameStoreView::OnNewPrices() {
    // While the notice is up, Fill is still waiting. It finds the prices itself within a second
    // and then lets the cards hop in.
    const bool isOpen = !notice->IsActiveSelf();
    if (isOpen && Assortment::IsKnown()) SetOut();
}

void GameStoreView::OnDisable() { NotificationCenter::RemoveReceiver(this); }

// Whoever pays with the phone's bill on the web waits for it.
void GameStoreView::TellOfBegunPayment() { ModalDialogsManager::Say("facebookPaymentInitiated"); }

// Prices come from the shop of the phone, and may take a while.
Routine GameStoreView::Fill() {
    // The reason is looked up anew each second, so the notice changes when, say, the connection
    // returns.
    while (!Assortment::IsKnown()) {
        Clear();
        Say(WhyClosed());
        co_await RealSeconds(1);
    }
    SetOut();
    // Only on opening: a later SetOut leaves the player where they had scrolled to.
    scroll->SetProgress(0);
    float pitch = 1;
    float delay = 0;
    // The third card starts after 0.1 seconds at a pitch of about 1.26. Bundles don't take part,
    // as BundlePages keeps its cards to itself.
    for (const Handle<StoreOfferCard>& card : cards) {
        card->Start(card->HopIn(delay, pitch));
        delay += 0.05f;
        pitch *= 1.122f;
    }
}

void GameStoreView::Say(std::string_view textKey) {
    notice->SetActive(true);
    noticeText->SetText(Localization::Get(textKey, true));
}

// Only the cards of the packs are destroyed. Shelves, lines and pages are hidden and used again by
// the next SetOut.
void GameStoreView::Clear() {
    for (const Handle<StoreOfferCard>& card : cards) {
        if (card) card->Host().Destroy();
    }
    cards.clear();
    shelfCount = 0;
    height = 0;
    for (const Handle<Object>& shelf : shelves) shelf->SetActive(false);
    bundles->Host().SetActive(false);
    counter->SetActive(false);
    endsVideos->SetActive(false);
    restore->SetActive(false);
}

// ---- what lies where

void GameStoreView::SetOut() {
    Clear();
    notice->SetActive(false);
    std::vector<BundleData> offers = Assortment::Bundles();
    StarterPackManager::JoinBundles(offers);
    std::vector<BundleData> packs = Assortment::CoinPacks();
    const auto best = std::ranges::find(packs, Assortment::BestValue(packs), &BundleData::ProductID);
    if (best != packs.end()) best->adType = BundleData::AdType::MOST_VALUABLE;

    // Only after the best value is marked: the bank thus takes no part in that choice, and the
    // insertion would make the iterator above invalid.
    ElementStorePiggyBank::JoinPacks(packs);

    // Needed before anything is placed, because each row adds it to height. The bank counts as a
    // pack here.
    spareHeight = SpareHeight(!offers.empty(), packs.size());
    bundles->Host().SetActive(!offers.empty());
    if (!offers.empty()) {
        bundles->Host().SetPosition({0, -bundleHeight / 2});
        bundles->Show(offers);
        height = bundleStep + spareHeight;
    }
    // Seven packs become rows of 3, 3 and 1, and the last one gets the wide place.
    for (std::size_t first = 0; first < packs.size(); first += packsInRow) {
        PutOnShelf(std::span(packs).subspan(first, std::min(packsInRow, packs.size() - first)));
    }
    // The lines add to height, so the reach can be worked out only after them. With a height of
    // 1800 and room for 1500, the list scrolls by 300; if all fits, by nothing.
    SetOutLines();
    counter->SetActive(true);
    if (shelfCount > 0) counter->SetPosition(shelves[shelfCount - 1]->Position() - Vec2{0, 20});
    scroll->reach = {0, std::max(0.0f, height - Room())};
}

// Below the packs.
void GameStoreView::SetOutLines() {
    constexpr float lineHeight = 70;
    for (const auto& [line, isDue] :
         {std::pair(endsVideos, AdsManager::AreInterstitialAdsEnabled()), std::pair(restore, IsOnTheWeb())}) {
        line->SetActive(isDue);
        if (!isDue) continue;
        // The last row has already added its spare air to height. Adding it back here draws the
        // lines up to the packs instead of leaving them below that air.
        line->SetPosition({0, -height - lineHeight / 2 + spareHeight});
        height += lineHeight;
    }
}

void GameStoreView::OnRestoreClickedMsg() { RestorePurchases(); }

// On a tall phone the shelves stand further apart.
float GameStoreView::SpareHeight(bool hasBundles, std::size_t packCount) const {
    constexpr float most = 160;
    const std::size_t alone = packCount % packsInRow == 1 ? 1 : 0;
    const std::size_t rows = (packCount + packsInRow - 1) / packsInRow;
    // Bundles and seven packs need 488 + 2 * 366 + 430 = 1650. With room for 1850, the 200 left
    // over are split among four rows, 50 for each. Too little room gives 0, and the list scrolls
    // instead.
    const float needed = (hasBundles ? bundleStep : 0) + packStep * static_cast<float>(rows - alone) +
                         widePackStep * static_cast<float>(alone);
    const auto gaps = static_cast<float>(rows + (hasBundles ? 1 : 0));
    return std::clamp((Room() - needed) / std::max(gaps, 1.0f), 0.0f, most);
}

// Three stand on a shelf; a last one alone takes the wide place, two share it.
void GameStoreView::PutOnShelf(std::span<const BundleData> packs) {
    const float top = -height;
    const bool isWide = packs.size() == 1;
    const float cardHeight = isWide ? widePackHeight : packHeight;
    const auto count = static_cast<float>(packs.size());
    // Three cards get (998 - 50) / 3 = 316 each, two get 486.5, and a single one the full width.
    const float width = (fullWidth - gap * (count - 1)) / count;
    // Where there are more rows than shelf objects, the cards are still placed, with nothing
    // beneath them.
    if (shelfCount < shelves.size()) {
        shelves[shelfCount]->SetActive(true);
        shelves[shelfCount++]->SetPosition({0, top - cardHeight + 6});
    }
    // Heaps go on growing from one shelf to the next: after a row of three packs the next one
    // shows heap 4. The bank isn't counted, so it leaves no gap in the sizes.
    int heap = static_cast<int>(std::ranges::count_if(cards, IsPack));
    for (std::size_t i = 0; i < packs.size(); ++i) {
        // Spreads the cards evenly around the middle: three of width 316 stand at -341, 0 and 341,
        // mirrored where reading runs the other way.
        const float x = Localization::Onwards() * (width + gap) * (static_cast<float>(i) - (count - 1) / 2);
        const Vec2 place{x, top - cardHeight / 2};
        const bool isBank = ElementStorePiggyBank::IsBank(packs[i]);
        const char* shape = isBank ? "store/CoinJar" : isWide ? "store/WideCoinPack" : "store/CoinPack";
        auto* card = dynamic_cast<ElementStoreCoinPack*>(MakeCard(shape, packs[i], place));
        if (!card) continue;
        if (!isBank) card->ShowHeap(isWide ? largestHeap : ++heap);
        // The wide pack keeps the width of its own template; the jar is fitted even when it stands
        // alone.
        if (isBank || !isWide) card->SetWidth(width);
    }
    height += (isWide ? widePackStep : packStep) + spareHeight;
}

StoreOfferCard* GameStoreView::MakeCard(const char* cardTemplate, const BundleData& bundle, Vec2 place) {
    Object* made = Template::Make(cardTemplate, content.Get());
    auto* card = made ? made->Get<StoreOfferCard>() : nullptr;
    if (!card) return nullptr;
    made->SetName(bundle.ProductID);
    made->SetPosition(place);
    made->SetActive(true);
    card->Init(bundle);
    // Cards join the list only after Init, since IsPack reads the bundle of each card in it.
    cards.push_back(card);
    return card;
}

// From the awning to what covers the lower edge.
float GameStoreView::Room() const { return window->Position().y + fittedSize.y / 2 - roomBelow; }

void GameStoreView::Fit() {
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    // OnLateUpdate calls this every frame. Without this way out, all cards would be rebuilt each
    // time.
    if (!frame || frame->Size() == fittedSize) return;
    fittedSize = frame->Size();
    const float top = frame->SafeArea().max.y;
    awning->SetPosition({0, top});
    // Room reads this position, so it must be set before SetOut.
    window->SetPosition({0, top - awningHeight});
    if (Assortment::IsKnown()) SetOut();
}

// ---- selling

void GameStoreView::Sell(StoreOfferCard& card) {
    // May already be paid for, so a second tap must not buy it again.
    if (card.IsOnItsWay()) return;
    // Taken now, because the card may be gone by the time the shop answers.
    InfoBar::sourceOfCoins = SeenFromTheMap(card.Host());
    // A SetOut in the meantime destroys the card. The handle then turns empty, and the copied
    // bundle still tells what was bought.
    card.Buy(*this, [this, sold = Handle<StoreOfferCard>(card), bundle = card.Bundle()](bool isToThank) {
        InfoBar::sourceOfCoins = {};
        // Also after a failure, since a card may now have to say that its purchase is on its way.
        Start(Restock());
        if (!isToThank) return;
        if (sold) sold->Hop();
        onBought ? onBought(bundle) : ThankForPurchase(bundle.Items);
    });
}

// Some things are sold once.
Routine GameStoreView::Restock() {
    // Longer than the 0.6 seconds of Hop, which SetOut would cut short by destroying the card.
    co_await RealSeconds(1);
    if (Assortment::IsKnown()) SetOut();
}
