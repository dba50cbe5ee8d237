/*
 * Carries the offer to go on from the message that asks for it to the answer the level gets. Each
 * request doubles the price, pauses the level's timer and brings up the dialog, in the endless
 * mode after a delay. Coins, a video and a refusal end in Answer, which closes the screens and
 * lets the level continue or give up. `isOfferDisplayed` ties the steps together: it is set when
 * the dialog first appears, and the ways to an answer check it, so late taps and callbacks are
 * ignored.
 */
#include "play/dialogs/OutOfMovesManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PlayerPrefsUtils.h"
#include "play/board/LevelView.h"
#include "play/dialogs/UIOutOfMovesDialog.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/Feature.h"
#include "play/videos/RewardedVideo.h"
#include "play/videos/VideoOffers.h"
#include "player/inventory/GameplaySettings.h"
#include "ports/AnalyticsPort.h"
#include "ports/EndGamePurchasePort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ui/screens/CanvasLoader.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/sound/MusicManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(OutOfMovesManager);

namespace {

// Stands in the cost of an answer for a refusal. Answer compares with it, so no real price may
// have this value.
constexpr int declined = -1;
constexpr const char* lostGamesKey = "ConsecutiveLostGames";
constexpr const char* videos = "Ads";
constexpr const char* dualOffer = "Extra Moves Ad Offer";
const ResourceRef& Screen() { return SRResources::CanvasScreens::GUI_OutOfMoves; }

EndGamePurchasePort& Bundle() { return Port<EndGamePurchasePort>::Get(); }

bool IsEndless() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    return level && level->start.isEndless;
}

}  // namespace

void OutOfMovesManager::OnBegin() {
    using enum NotificationType;
    using Manager = OutOfMovesManager;
    NotificationCenter::AddListener({this, &Manager::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &Manager::OnOfferToContinuePlaying}, OfferToContinuePlaying);
    NotificationCenter::AddListener({this, &Manager::OnGameWon}, GameWon);
    NotificationCenter::AddListener({this, &Manager::OnGameLost}, GameLost);
    NotificationCenter::AddListener({this, &Manager::OnKillLevel}, KillLevel);
}

void OutOfMovesManager::OnGameStart() {
    // While the endless mode has a new board, a start resets nothing: the price reached so far and
    // the flags carry over.
    if (EndlessModeManager::HasNewBoard()) return;
    Stop(lateOffer);
    multiplier = 1;
    isOfferDisplayed = false;
    isWinstreak = false;
    hadVideo = false;
}

void OutOfMovesManager::OnGameWon() { QXPrefs::SetInt(lostGamesKey, 0); }
void OutOfMovesManager::OnGameLost() { QXPrefs::SetInt(lostGamesKey, QXPrefs::GetInt(lostGamesKey) + 1); }

// Whoever gives up during his last move doesn't see the offer, which comes behind the clouds.
void OutOfMovesManager::OnKillLevel() {
    // Stopped before the flag is looked at, because during the wait of DisplayOfferLater the flag
    // is still false and the offer would appear after the level is gone.
    Stop(lateOffer);
    if (!std::exchange(isOfferDisplayed, false)) return;
    NotificationCenter::Post(NotificationType::HideInfoBar);
    Bundle().HideBundle();
    GUIManager::DisableGUI(Screen());
}

// ---- the offer

int OutOfMovesManager::GetCost() const {
    const GameplaySettings* settings = GameplaySettings::Instance();
    // Computed in 64 bits, as the multiplier can reach 2^30. The last coin pack is the ceiling: a
    // base price of 100 with multiplier 16 gives 1600, which a last pack of 1000 cuts to 1000.
    // Without packs only the range of int limits it.
    const std::int64_t price = settings->continueGameOfferPrice * multiplier;
    if (settings->coinPacks.empty()) return static_cast<int>(std::min<std::int64_t>(price, INT32_MAX));
    return static_cast<int>(std::min<std::int64_t>(price, settings->coinPacks.back()));
}

int OutOfMovesManager::OfferedMoves() const {
    constexpr int endlessLives = 3;
    return IsEndless() ? endlessLives : GameplaySettings::Instance()->level.continueGameExtraMoves;
}

std::string OutOfMovesManager::GetLocalizedOfferText(bool isForPurchaseReminder) const {
    constexpr const char* dialogs[] = {"offerExtraMovesDialog.text", "offerExtraEnergyForEndlessDialog.text"};
    constexpr const char* reminders[] = {"offerExtraMovesPurchaseReminder.text",
                                         "offerExtraEnergyForEndlessPurchaseReminder.text"};
    // The bool serves as index: 0 takes the text for moves, 1 the one for the endless mode.
    const char* textKey = (isForPurchaseReminder ? reminders : dialogs)[IsEndless()];
    return Format(CountedText(textKey, OfferedMoves()), {Text(OfferedMoves()), GroupedDigits(GetCost())});
}

void OutOfMovesManager::OnOfferToContinuePlaying() {
    constexpr std::int64_t highest = 1 << 30;
    // Doubled before the price is shown, so the first offer in a level already costs twice the
    // base price, the next ones 4 and 8 times. ReturnToOffer doesn't come through here, so the way
    // back from the shop keeps the price.
    multiplier = std::min(multiplier * 2, highest);
    if (TilePuzzleController* level = LevelView::CurrentLevel()) ++level->timerPauses;
    if (!IsEndless()) return DisplayOffer();
    lateOffer = Start(DisplayOfferLater());
}

// After the last round, the player sees first who has won it.
Routine OutOfMovesManager::DisplayOfferLater() {
    co_await Seconds(2);
    DisplayOffer();
}

void OutOfMovesManager::DisplayOffer() {
    // Info bar, music and sound belong to the first showing. When ReturnToOffer leads here the
    // flag is already set, and only the dialog and the bundle come up again.
    if (!std::exchange(isOfferDisplayed, true)) {
        NotificationCenter::Post(NotificationType::ShowInfoBar);
        Start(HushMusic());
        SoundManager::Play(SoundEvent::ExtraMovesOfferIn);
    }
    const bool isBundleDue = Bundle().HasToShowBundle();
    if (auto* dialog = GUIManager::ShowGUI<UIOutOfMovesDialog>(Screen())) {
        dialog->Init(GetCost(), GetLocalizedOfferText(false), isBundleDue);
    }
    if (isBundleDue) Bundle().ShowBundle();
}

void OutOfMovesManager::ReturnToOffer() {
    if (isOfferDisplayed) DisplayOffer();
}

// It falls silent, then keeps who is thinking company.
Routine OutOfMovesManager::HushMusic() {
    MusicManager* music = MusicManager::Find();
    if (!music) co_return;
    music->FadeOutCurrentSource(1);
    co_await RealSeconds(1.5);
    // An answer may have come during the wait. Answer has then begun to fade the music in, and
    // lowering it to a quarter would work against that.
    if (isOfferDisplayed) music->FadeCurrentSourceToVolume(0.25f, 2);
}

// ---- going on

void OutOfMovesManager::OnAcceptedOfferMsg(bool isWinStreakWarning) {
    if (!isOfferDisplayed) return;
    // The price is fixed here and copied into the callback, so what BuyMoves charges is what was
    // asked for at the tap, even if the shop comes in between.
    const Offer price{.reason = "extra moves", .coins = GetCost()};
    const bool isAtShop = shop.Want({.offer = price,
                                     .origin = "BuyingExtraMovesOrTime",
                                     .name = "extraMovesOrTime",
                                     .buy = [=, this] { BuyMoves(price, isWinStreakWarning); },
                                     .question = GetLocalizedOfferText(true),
                                     .isDue = [this] { return isOfferDisplayed; },
                                     .stay = [this] { ReturnToOffer(); }});
    if (isAtShop) Bundle().HideBundle();
}

void OutOfMovesManager::BuyMoves(const Offer& price, bool isWinStreakWarning) {
    // The flag is checked before Buy, so no coins are taken for an offer that has been answered or
    // has gone with its level.
    if (!isOfferDisplayed || !Buy(price)) return;
    EconomyChange change = ToEconomyChange(price);
    change.insert(change.begin(), {"item", "extra_moves", 1});
    change.push_back({"screen", "winstreak", isWinStreakWarning ? 1 : 0});
    Analytics::Get().TrackItemExchange(change);
    Answer({.winStreak = isWinStreakWarning, .cost = price.coins, .moves = OfferedMoves()});
}

void OutOfMovesManager::AcceptedOffer(int moves) { Answer({.winStreak = isWinstreak, .moves = moves}); }

// ---- a video instead of coins

int OutOfMovesManager::ExtraMovesOfferMoves() const {
    return IsVideoDue() ? RemoteValues::Get<int>(videos, "extraMovesOfferMoves", 3)
                        : RemoteValues::Get<int>(dualOffer, "moves");
}

bool OutOfMovesManager::CanViewAdForExtraMoves() const {
    return ConnectivityPollManager::HasInternet() && (IsVideoDue() || IsDualOfferOpen());
}

bool OutOfMovesManager::IsDualOfferOpen() const {
    // Open once a level, outside the endless mode, and while today's count is below the cap: with
    // a cap of 3, a count of 2 still opens it and 3 closes it.
    return RemoteValues::Get<bool>(dualOffer, "isDualOfferEnabled") && !hadVideo && !IsEndless() &&
           PlayerPrefsUtils::GetTimesDoneTodayForItem(dualOffer) < RemoteValues::Get<int>(dualOffer, "offerCap");
}

bool OutOfMovesManager::IsVideoDue() const {
    if (!IsVideoOfferOn(VideoOffer::ExtraMoves)) return false;
    // With the default of 3, two losses in a row are too few and the third makes the video due. By
    // default the current level must also be a close loss; with that setting off, the level isn't
    // looked at.
    if (QXPrefs::GetInt(lostGamesKey) < RemoteValues::Get<int>(videos, "extraMovesLossFrequency", 3)) return false;
    if (!RemoteValues::Get<bool>(videos, "extraMovesCloseLossOnly", true)) return true;
    const TilePuzzleController* level = LevelView::CurrentLevel();
    return level && level->ending.IsCloseLoss();
}

void OutOfMovesManager::OnPlayVideoButtonMsg(int moves) {
    if (!isOfferDisplayed) return;
    // The losses start over as soon as a video can be watched, before it has paid out. That can
    // change what ExtraMovesOfferMoves returns, so the callback uses the number passed in with the
    // tap.
    if (CanWatchVideo()) QXPrefs::SetInt(lostGamesKey, 0);
    // The video may outlast this object, so the callback holds a handle instead of `this`. Today's
    // count goes up even if the manager is gone; the moves need it alive and the offer still open.
    const auto then = [self = Handle<OutOfMovesManager>(*this), moves](bool hasPaid) {
        if (!hasPaid) return;
        PlayerPrefsUtils::IncrementTimesDoneTodayForItem(dualOffer);
        if (!self) return;
        self->hadVideo = true;
        self->AcceptedOffer(moves);
    };
    WatchVideo("ExtraMoves", {.reason = "extra moves"}, then, {{"moves", "extra", moves}});
}

// ---- giving up

void OutOfMovesManager::RejectedOffer() {
    if (!isOfferDisplayed) return;
    if (AllThatIsAtStake().empty()) return RealRejectedOffer();
    isWinstreak = true;
    UIScreenBase* warning = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_WinStreakExtraMoves);
    // If the warning can't be shown, the refusal goes through at once, or the level would wait for
    // an answer that nobody can give.
    if (!warning) return RealRejectedOffer();
    const std::function<void()> accept = [this] { OnAcceptedOfferMsg(true); };
    const std::function<void()> decline = [this] { RealRejectedOffer(); };
    warning->QueueInit({accept, decline, GetCost()});
}

void OutOfMovesManager::RealRejectedOffer() { Answer({.cost = declined}); }

// The flag falls first: a second tap, or a video that pays out late, finds no offer.
void OutOfMovesManager::Answer(const OfferData& answer) {
    if (!std::exchange(isOfferDisplayed, false)) return;
    SoundManager::Play(SoundEvent::ExtraMovesOfferOut);
    if (MusicManager* music = MusicManager::Find()) music->FadeInCurrentSource(1);
    NotificationCenter::Post(NotificationType::UserProcessedOfferToContinuePlayingDialog, answer);
    NotificationCenter::Post(NotificationType::HideInfoBar);
    const bool isDeclined = answer.cost == declined;
    // A refusal resets the bundle's attempts only if the bundle was due; an accepted offer resets
    // them whenever the bundle is enabled.
    if (Bundle().IsEnabled() && (!isDeclined || Bundle().HasToShowBundle())) Bundle().ResetAttempts();
    Bundle().HideBundle();
    for (const ResourceRef* screen : {&Screen(), &SRResources::CanvasScreens::GUI_WinStreakExtraMoves}) {
        CanvasLoader* canvas = GUIManager::IsScreenOpen(*screen) ? GUIManager::GetGUI(*screen) : nullptr;
        if (canvas) canvas->Screen()->CloseScreen();
    }

    TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level) return;
    // Takes back the pause that OnOfferToContinuePlaying added. Showing the offer again adds none
    // and the flag lets a single answer through, so the two stay in balance.
    --level->timerPauses;
    isDeclined ? level->ending.GiveUp() : level->ending.ContinueWith(answer.moves);
}
