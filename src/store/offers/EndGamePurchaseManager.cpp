#include "store/offers/EndGamePurchaseManager.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/object/Template.h"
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

static const Registered<EndGamePurchaseManager> registered("EndGamePurchaseManager");

namespace {

constexpr const char* CURRENT_ATTEMPTS_COUNTER = "EGP_attempt_counter";
constexpr const char* TARGET_ATTEMPTS = "EGP_attempt_target";  // 0: none has been drawn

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
    AddSeller({.products = [this] { return IsEnabled() ? std::vector{data.sku} : std::vector<std::string>(); },
               .contents = [this](std::string_view) { return data.items; }});
}

void EndGamePurchaseManager::OnDestroy() {
    if (IsTheInstance()) Port<EndGamePurchasePort>::Register(nullptr);
}

void EndGamePurchaseManager::Init() {
    data = EndGamePurchaseData::Read();
    data.enabled = data.enabled && !data.sku.empty() && !data.items.empty();
    if (QXPrefs::GetInt(TARGET_ATTEMPTS) == 0) ResetAttempts();
}

// ---- when it is due

void EndGamePurchaseManager::ResetAttempts() {
    if (!IsEnabled()) return;
    const auto [least, most] = std::minmax(data.min_attempts, data.max_attempts);
    QXPrefs::SetInt(CURRENT_ATTEMPTS_COUNTER, 0);
    QXPrefs::SetInt(TARGET_ATTEMPTS, least + Random::Below(most - least + 1));
}

void EndGamePurchaseManager::IncreaseAttemptCounter() {
    if (IsEnabled()) QXPrefs::SetInt(CURRENT_ATTEMPTS_COUNTER, QXPrefs::GetInt(CURRENT_ATTEMPTS_COUNTER) + 1);
}

bool EndGamePurchaseManager::HasToShowBundle() const {
    return IsEnabled() && FindProduct(data.sku) &&
           QXPrefs::GetInt(CURRENT_ATTEMPTS_COUNTER) >= QXPrefs::GetInt(TARGET_ATTEMPTS) &&
           InventoryManager::Instance()->GetItemCount(VorlandexInventoryItem::coins) <= data.max_coins &&
           (!data.only_close_loss || IsCloseLoss());
}

// ---- below the offer to go on

void EndGamePurchaseManager::ShowBundle() {
    UIOutOfMovesDialog* offer = OpenOffer();
    if (!offer || !HasToShowBundle()) return;
    if (!panel) {
        Object* made = Template::Make("store/EndOfGameBundle", &offer->BundlePlace());
        if (!made) return;
        panel = made->Get<UIEndOfGameBundle>();
    }
    panel->Show(data);
}

void EndGamePurchaseManager::HideBundle() {
    if (panel) panel->Hide();
}

void EndGamePurchaseManager::SetCloseable(bool isCloseable) {
    if (UIOutOfMovesDialog* offer = OpenOffer()) offer->SetCloseable(isCloseable);
}

void EndGamePurchaseManager::PurchaseBundle() {
    const Offer offer{.reason = data.bundle_id, .contents = data.items, .product = data.sku};
    SetCloseable(false);
    isAsking = true;
    Purchase(*this, offer, PurchaseLocation::ENDGAME_BUNDLE, [this](bool hasPaid) {
        isAsking = false;
        SetCloseable(true);
        if (hasPaid && !GoOn()) ThankForPurchase(data.items);
    });
}

// Nobody waits for it any more, but the offer may still stand, or stand again. Thanks follow after the level.
void EndGamePurchaseManager::OnPurchase(const Notification& note) {
    if (!isAsking && note.Get<std::string_view>() == data.sku) GoOn();
}

// False where the level has gone meanwhile.
bool EndGamePurchaseManager::GoOn() {
    Analytics::Get().SendEvent("bundle_interact",
                               {{"action", "purchased"}, {"sku", data.sku}, {"bundle_id", data.bundle_id}});
    OutOfMovesManager* offers = OutOfMovesManager::Find();
    if (!offers || !offers->IsOffering()) return false;
    offers->AcceptedOffer(offers->OfferedMoves());
    return true;
}
