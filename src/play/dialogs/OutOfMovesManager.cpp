#include "play/dialogs/OutOfMovesManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "play/board/LevelView.h"
#include "play/dialogs/UIOutOfMovesDialog.h"
#include "play/inventory/GameplaySettings.h"
#include "play/inventory/InventoryManager.h"
#include "ports/MessagePayloads.h"
#include "ui/screens/CanvasLoader.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<OutOfMovesManager> registered("OutOfMovesManager");

namespace {

constexpr int declined = -1;
constexpr const char* lostGamesKey = "ConsecutiveLostGames";
const ResourceRef& Screen() { return SRResources::CanvasScreens::GUI_OutOfMoves; }

}  // namespace

void OutOfMovesManager::OnBegin() {
    using enum NotificationType;
    using Manager = OutOfMovesManager;
    NotificationCenter::AddListener({this, &Manager::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &Manager::OnOfferToContinuePlaying}, OfferToContinuePlaying);
    NotificationCenter::AddListener({this, &Manager::OnClosedCoinPacks}, ClosedVirtualCurrencyPacksDialog);
    NotificationCenter::AddListener({this, &Manager::OnGameWon}, GameWon);
    NotificationCenter::AddListener({this, &Manager::OnGameLost}, GameLost);
}

void OutOfMovesManager::OnGameStart() {
    multiplier = 1;
    isOfferDisplayed = false;
}

void OutOfMovesManager::OnGameWon() { QXPrefs::SetInt(lostGamesKey, 0); }
void OutOfMovesManager::OnGameLost() { QXPrefs::SetInt(lostGamesKey, QXPrefs::GetInt(lostGamesKey) + 1); }

int OutOfMovesManager::GetCost() const {
    const GameplaySettings* settings = GameplaySettings::Instance();
    const std::int64_t price = settings->continueGameOfferPrice * multiplier;
    if (settings->coinPacks.empty()) return static_cast<int>(std::min<std::int64_t>(price, INT32_MAX));
    return static_cast<int>(std::min<std::int64_t>(price, settings->coinPacks.back()));
}

int OutOfMovesManager::OfferedMoves() const { return GameplaySettings::Instance()->level.continueGameExtraMoves; }

void OutOfMovesManager::OnOfferToContinuePlaying() {
    constexpr std::int64_t highest = 1 << 30;
    multiplier = std::min(multiplier * 2, highest);
    DisplayOffer();
}

void OutOfMovesManager::DisplayOffer() {
    NotificationCenter::Post(NotificationType::ShowInfoBar);
    isOfferDisplayed = true;
    const std::string text = Format(Localization::Get("outOfMoves.text"), {Text(OfferedMoves())});
    if (auto* dialog = GUIManager::ShowGUI<UIOutOfMovesDialog>(Screen())) {
        dialog->Init(GetCost(), StringExtension::ArabicFix(text));
    }
    SoundManager::Play(SoundEvent::ExtraMovesOfferIn);
}

void OutOfMovesManager::OnAcceptedOfferMsg() {
    if (!isOfferDisplayed) return;
    const int cost = GetCost();
    InventoryManager* inventory = InventoryManager::Instance();
    if (inventory->SubToItem(VorlandexInventoryItem::coins, cost)) return Answer(cost, OfferedMoves());
    NotificationCenter::Post(
        NotificationType::NeedsMoreVirtualCurrency,
        NeedsMoreVirtualCurrencyInfo{
            .originPoint = "BuyingExtraMovesOrTime", .cost = cost, .triedToBuyItem = "extraMovesOrTime"});
}

void OutOfMovesManager::OnClosedCoinPacks() {
    if (isOfferDisplayed) DisplayOffer();
}

void OutOfMovesManager::RejectedOffer() { Answer(declined, 0); }

// The flag falls first: a second tap finds no offer.
void OutOfMovesManager::Answer(int cost, int moves) {
    if (!std::exchange(isOfferDisplayed, false)) return;
    SoundManager::Play(SoundEvent::ExtraMovesOfferOut);
    const OfferData answer{.cost = cost, .moves = moves};
    NotificationCenter::Post(NotificationType::UserProcessedOfferToContinuePlayingDialog, answer);
    NotificationCenter::Post(NotificationType::HideInfoBar);
    if (CanvasLoader* canvas = GUIManager::GetGUI(Screen())) canvas->Screen()->CloseScreen();

    const LevelView* view = LevelView::Current();
    if (!view || !view->Level()) return;
    LevelEnding& ending = view->Level()->ending;
    cost == declined ? ending.GiveUp() : ending.ContinueWith(moves);
}
