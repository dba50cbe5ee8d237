/*
 * Counts lost games and, once a drawn number of them is reached, shows a bundle for money inside
 * the offer to go on. The settings come first: Init decides whether the bundle is enabled, and
 * drawing and counting do nothing without that. Counter and target lie in the preferences, so they
 * outlast a restart. A purchase comes back either through the callback of PurchaseBundle or, when
 * nobody is asking, through the PurchaseSuccessful message. Both lead to GoOn, which spends the
 * boost that came with the bundle and passes the moves on offer to the waiting level.
 */
#include "store/offers/EndGamePurchaseManager.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/object/Template.h"
#include "engine/storage/Preferences.h"
#include "play/board/LevelView.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/dialogs/UIOutOfMovesDialog.h"
#include "player/inventory/InventoryManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/Port.h"
#include "store/catalogue/BundleData.h"
#include "store/offers/UIEndOfGameBundle.h"
#include "store/purchases/Purchase.h"
#include "ui/screens/CanvasLoader.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(EndGamePurchaseManager);

namespace {

constexpr const char* CURRENT_ATTEMPTS_COUNTER = "EGP_attempt_counter";
constexpr const char* TARGET_ATTEMPTS = "EGP_attempt_target";  // 0: none has been drawn
// Sold with each bundle and spent again by GoOn. If GoOn finds no offer standing, it simply stays
// in the inventory.
constexpr VorlandexInventoryItem movesToKeep = VorlandexInventoryItem::beginWithAdditionalMoves;

// Null when the screen is closed, and also when the canvas holds a screen of another type.
UIOutOfMovesDialog* OpenOffer() {
    using SRResources::CanvasScreens::GUI_OutOfMoves;
    CanvasLoader* canvas = GUIManager::IsScreenOpen(GUI_OutOfMoves) ? GUIManager::GetGUI(GUI_OutOfMoves) : nullptr;
    return canvas ? dynamic_cast<UIOutOfMovesDialog*>(canvas->Screen()) : nullptr;
}

bool IsCloseLoss() {
    const LevelView* view = LevelView::Current();
    return view && view->Level() && view->Level()->ending.IsCloseLoss();
}

}  // namespace

EndGamePurchaseData EndGamePurchaseData::Read() {
    constexpr const char* group = "EndGamePurchase";
    return {.items = ParseBundleItems(RemoteValues::Get<std::string>(group, "rewards")),
            .sku = RemoteValues::Get<std::string>(group, "sku"),
            .bundle_id = RemoteValues::Get<std::string>(group, "bundle_id"),
            .discount_loca = RemoteValues::Get<std::string>(group, "discount_loca"),
            .min_attempts = RemoteValues::Get<int>(group, "min_attempts"),
            .max_attempts = RemoteValues::Get<int>(group, "max_attempts"),
            .only_close_loss = RemoteValues::Get<bool>(group, "only_close_loss"),
            .max_coins = RemoteValues::Get<int>(group, "max_coins"),
            .enabled = RemoteValues::Get<bool>(group, "enabled")};
}

void EndGamePurchaseManager::OnBegin() {
    Port<EndGamePurchasePort>::Register(this);
    RemoteValues::AddReader(SettingsTurn::EndGamePurchase, *this, [this] { Init(); });
    NotificationCenter::AddListener({this, &EndGamePurchaseManager::IncreaseAttemptCounter},
                                    NotificationType::GameLost);
    NotificationCenter::AddListener({this, &EndGamePurchaseManager::OnPurchase}, NotificationType::PurchaseSuccessful);
    // Both are asked anew each time, so a change of settings counts at once. While disabled,
    // nothing is for sale here. There is one product, so its name needn't be looked at.
    AddSeller({.products = [this] { return IsEnabled() ? std::vector{data.sku} : std::vector<std::string>(); },
               .contents = [this](std::string_view) { return Bundle().contents; }});
}

void EndGamePurchaseManager::OnDestroy() {
    // Another instance than the registered one may be destroyed too, and must not take the port
    // away from it.
    if (IsTheInstance()) Port<EndGamePurchasePort>::Register(nullptr);
}

void EndGamePurchaseManager::Init() {
    data = EndGamePurchaseData::Read();
    // Without a product or without prizes the group counts as switched off. This has to be settled
    // before ResetAttempts, which asks IsEnabled.
    data.enabled = data.enabled && !data.sku.empty() && !data.items.empty();
    // Draws only if there is no target yet. A new reading of the settings thus keeps the losses
    // counted so far.
    if (QXPrefs::GetInt(TARGET_ATTEMPTS) == 0) ResetAttempts();
}

// Its moves are a thing as well: the boost that brings as many. Where no level waits for them any more, it is kept.
Offer EndGamePurchaseManager::Bundle() const {
    std::vector<ChestPrizeData> contents = data.items;
    contents.push_back({movesToKeep, 1});
    return {.reason = data.bundle_id, .contents = std::move(contents), .product = data.sku};
}

// ---- when it is due

void EndGamePurchaseManager::ResetAttempts() {
    if (!IsEnabled()) return;
    // Limits given the wrong way round are put in order. The + 1 lets the upper one be drawn too:
    // 3 and 5 leave three values, 3, 4 and 5.
    const auto [least, most] = std::minmax(data.min_attempts, data.max_attempts);
    QXPrefs::SetInt(CURRENT_ATTEMPTS_COUNTER, 0);
    QXPrefs::SetInt(TARGET_ATTEMPTS, least + Random::Below(most - least + 1));
}

void EndGamePurchaseManager::IncreaseAttemptCounter() {
    if (IsEnabled()) QXPrefs::SetInt(CURRENT_ATTEMPTS_COUNTER, QXPrefs::GetInt(CURRENT_ATTEMPTS_COUNTER) + 1);
}

bool EndGamePurchaseManager::HasToShowBundle() const {
    // The counter may go past the target: with a target of 4, the bundle is due at 4 losses and
    // stays so at 5, until ResetAttempts draws anew. Showing it resets nothing. Exactly max_coins
    // still counts as few.
    return IsEnabled() && FindProduct(data.sku) &&
           QXPrefs::GetInt(CURRENT_ATTEMPTS_COUNTER) >= QXPrefs::GetInt(TARGET_ATTEMPTS) &&
           InventoryManager::Instance()->GetItemCount(VorlandexInventoryItem::coins) <= data.max_coins &&
           (!data.only_close_loss || IsCloseLoss());
}

// ---- below the offer to go on

void EndGamePurchaseManager::ShowBundle() {
    UIOutOfMovesDialog* offer = OpenOffer();
    if (!offer) return;
    // The callback is kept in setCloseable and may be called after the dialog is gone, so it holds
    // a handle and checks it.
    ShowBundleIn(offer->BundlePlace(), [offer = Handle<UIOutOfMovesDialog>(offer)](bool isCloseable) {
        if (offer) offer->SetCloseable(isCloseable);
    });
}

void EndGamePurchaseManager::ShowBundleIn(Object& place, std::function<void(bool)> newSetCloseable) {
    if (!HasToShowBundle()) return;
    // A panel can stand in one place only. One left below another screen is destroyed, and its
    // handle must then be empty for the next step to make a new one.
    if (panel && panel->Host().Parent() != &place) panel->Host().Destroy();
    if (!panel) {
        Object* made = Template::Make("store/EndOfGameBundle", &place);
        if (!made) return;
        panel = made->Get<UIEndOfGameBundle>();
    }
    setCloseable = std::move(newSetCloseable);
    panel->Show(data);
}

void EndGamePurchaseManager::HideBundle() {
    if (panel) panel->Hide();
}

void EndGamePurchaseManager::PurchaseBundle() {
    if (setCloseable) setCloseable(false);
    // Set before the shop is asked: OnPurchase hears of the same purchase, and would otherwise go
    // on with the level a second time.
    isAsking = true;
    Purchase(*this, Bundle(), PurchaseLocation::ENDGAME_BUNDLE, [this](bool hasPaid) {
        isAsking = false;
        if (setCloseable) setCloseable(true);
        // Thanks are due only if no level went on. Where it did, the player sees the moves at
        // once.
        if (hasPaid && !GoOn()) ThankForPurchase(Bundle().contents);
    });
}

// Nobody waits for it any more, but the offer may still stand, or stand again. Thanks follow after the level.
void EndGamePurchaseManager::OnPurchase(const Notification& note) {
    if (!isAsking && note.Get<std::string_view>() == data.sku) Start(GoOnSoon());
}

// When the purchase is stored.
Routine EndGamePurchaseManager::GoOnSoon() {
    // GoOn takes the boost out of the inventory, so the prizes must have arrived there first.
    co_await NextFrame();
    GoOn();
}

// False where the level has gone meanwhile: the moves stay with the player.
bool EndGamePurchaseManager::GoOn() {
    // Sent for every purchase that gets here, also where no level can go on.
    Analytics::Get().SendEvent("bundle_interact",
                               {{"action", "purchased"}, {"sku", data.sku}, {"bundle_id", data.bundle_id}});
    OutOfMovesManager* offers = OutOfMovesManager::Find();
    if (!offers || !offers->IsOffering()) return false;
    // Spent before the moves are handed over. If there is none to take, the level gets no moves.
    if (!InventoryManager::Instance()->Exchange("extra moves", {{movesToKeep, -1}})) return false;
    Preferences::SaveForGood();  // or a power cut would give them again
    offers->AcceptedOffer(offers->OfferedMoves());
    return true;
}
