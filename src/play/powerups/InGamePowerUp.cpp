/*
 * Runs one power-up button beside the board, from tap to use. A tap that passes the checks in
 * OnClick goes straight to Use, or waits in queuedButton until the board is free and OnUpdate
 * picks it up. Use then begins the power-up, spells the kept letter or offers a purchase. Stock,
 * loans and jokers in the word come together in ShowCount, which must run after each change to any
 * of them.
 */
#include "play/powerups/InGamePowerUp.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/draw/Panel.h"
#include "engine/time/Clock.h"
#include "levels/Letters.h"
#include "play/board/LevelView.h"
#include "play/endless/EndlessModeManager.h"
#include "play/lessons/TutorialManager.h"
#include "play/powerups/PowerUpUse.h"
#include "play/powerups/UINeedsToBuyPowerupDialog.h"
#include "play/powerups/UINewPowerupDialog.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

REGISTER(InGamePowerUp);

namespace {

// Shared by all buttons, so at most one tap waits at a time.
Handle<InGamePowerUp> queuedButton;  // the last that was tapped while the board was busy

// A dialog that opens in the moment of the tap has stopped the game.
bool CanPlayerAct() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    return level && level->player.IsAwaited() && Clock::Scale() > 0;
}

}  // namespace

void InGamePowerUp::Describe(Class<InGamePowerUp>& c) {
    c.Field("icon", &InGamePowerUp::icon);
    c.Field("rechargingSprite", &InGamePowerUp::rechargingSprite);
    c.Field("amountBadge", &InGamePowerUp::amountBadge);
    c.Field("countLabel", &InGamePowerUp::countLabel);
    c.Field("addBadge", &InGamePowerUp::addBadge);
    c.Field("attentionHighlight", &InGamePowerUp::attentionHighlight);
    c.Field("keptLetter", &InGamePowerUp::keptLetter);
    c.Field("powerUpIndex", &InGamePowerUp::powerUpIndex);
    c.Field("socket", &InGamePowerUp::socket);
    c.Field("sparkles", &InGamePowerUp::sparkles);
    c.Handler("OnClick", &InGamePowerUp::OnClick);
}

void InGamePowerUp::OnCreate() {
    using Self = InGamePowerUp;  // there is a message of that name, too
    using enum NotificationType;
    const std::pair<Listener, NotificationType> listeners[] = {
        {{this, &Self::OnGameStart}, GameStart},
        {{this, &Self::OnPlayerStartedPlaying}, PlayerStartedPlaying},
        {{this, &Self::OnInventoryUpdated}, InventoryUpdated},
        {{this, &Self::OnCancelledBuying}, CancelledBuyingPowerUp},
        {{this, &Self::OnBalloonReward}, BalloonADRewarded},
        {{this, &Self::OnBoardAtRest}, PuzzleIdleState},
        {{this, &Self::OnWordUpdate}, WordBeingBuiltUpdate},
        {{this, &Self::OnUseBegan}, ClickedOnInGamePowerUp},
        {{this, &Self::OnUseEnded}, FinishedInGamePowerUp},
        {{this, &Self::OnFinishedTutorial}, FinishedTutorial},
    };
    for (const auto& [listener, type] : listeners) NotificationCenter::AddListener(listener, type);
}

void InGamePowerUp::OnGameStart() {
    const auto& offered = LevelView::CurrentLevel()->levelTemplate.inGamePowerUps;
    const auto slot = static_cast<std::size_t>(powerUpIndex);
    isOpen = isWaitingForPlayerToBuyPack = false;
    queuedButton = {};
    AttractAttention(false);
    // Hidden when the level offers fewer power-ups than this slot. A negative index turns into a
    // huge one and is hidden as well.
    Host().SetActive(slot < offered.size() && PowerUpUse::HasUse(offered[slot]));
    if (socket) socket->SetActive(!Host().IsActive() && !LevelView::CurrentLevel()->start.isEndless);
    if (!Host().IsActive()) return;
    // A hidden button has returned by now and keeps the item of an earlier level, so handlers that
    // act on the item have to check that it is active.
    item = offered[slot];
    icon->image = rechargingSprite->image = Items::GetSpriteName(item);
    ShowCount();
}

void InGamePowerUp::ShowCount() {
    count = InventoryManager::Instance()->GetItemCount(item);
    const PowerUpUse* use = PowerUpUse::Current();
    // What is lent comes on top of those that the player gets meanwhile.
    if ((use && use->IsLending(item)) || (count == 0 && TutorialManager::IsLent(item))) ++count;
    // With two in stock and one joker in the word, 1 is shown. The count itself keeps both until
    // the word is paid.
    const int left = count - JokersInWord();
    amountBadge->SetActive(left > 0);
    addBadge->SetActive(left <= 0);
    countLabel->SetText(Text(left));
    ShowRefill();
    // Has to follow ShowRefill, which fills the icon whenever count is above 0. Here the last
    // jokers are all in the word, so it is shown empty.
    if (count > 0 && left <= 0) icon->fill = 0;
}

// Paid with the word; until then each can still come back.
int InGamePowerUp::JokersInWord() const {
    if (item != VorlandexInventoryItem::joker || !LevelView::CurrentLevel()) return 0;
    const PowerUpUse* use = PowerUpUse::Current();
    // The kept letter has no tile either once it is in the word, and would pass for a joker. Three
    // letters without a tile, one of them the kept one, make two jokers.
    const bool hasKeptLetter = use && use->IsKeepingLetter() && !use->KeptLetter();
    const auto jokers = std::ranges::count(LevelView::CurrentLevel()->word.Letters(), nullptr, &WordLetter::tile);
    return static_cast<int>(jokers) - (hasKeptLetter ? 1 : 0);
}

void InGamePowerUp::OnUpdate() {
    if (isAttracting) {
        attractingAge += Clock::Delta();
        // One pulse takes 4/3 seconds: alpha climbs from 0 to 1 in two thirds of a second and
        // falls back. It stays 0 while the age is still negative.
        const float wave = std::cos(attractingAge * std::numbers::pi_v<float> * 1.5f);
        attentionHighlight->color.a = attractingAge > 0 ? 0.5f - 0.5f * wave : 0;
    }
    ShowKeptLetter();
    UseWhenAwaited();
    const int second = static_cast<int>(Clock::RealNow());
    // Redraws the refill once a second instead of every frame, by real time, so it goes on while
    // the game stands still.
    if (std::exchange(shownSecond, second) != second) ShowRefill();
}

void InGamePowerUp::ShowKeptLetter() {
    const PowerUpUse* use = item == VorlandexInventoryItem::letterSlotPowerUp ? PowerUpUse::Current() : nullptr;
    const char letter = use ? use->KeptLetter() : '\0';
    // The text is looked up only when the letter has changed.
    if (std::exchange(shownLetter, letter) == letter) return;
    keptLetter->Host().Parent()->SetActive(letter);
    if (letter) keptLetter->SetText(Letters::Of(Localization::Language()).GetCharacterToDisplay(letter));
}

void InGamePowerUp::ShowRefill() {
    const InventoryManager& inventory = *InventoryManager::Instance();
    const int period = count > 0 ? 0 : inventory.GetRefillRule(item).period;
    const auto secondsLeft = static_cast<float>(period > 0 ? inventory.GetSecondsToReplenish(item) : 0);
    // With a period of 600 seconds and 150 left, the icon is three quarters full. Without a refill
    // to wait for, it is full.
    icon->fill = period > 0 ? 1 - secondsLeft / static_cast<float>(period) : 1;
}

void InGamePowerUp::ShowAsFree(bool isFree) {
    if (auto* panel = Host().Get<Panel>()) panel->layer = isFree ? Layer("GUI_Alerts") : Layer();
    // Comes before the badges are set for a free one, since it would overwrite them. When the free
    // state ends, this call alone brings the usual ones back.
    ShowCount();
    if (!isFree) return;
    addBadge->SetActive(false);
    amountBadge->SetActive(true);
    countLabel->SetText("+1");
}

// What was offered and not taken is gone.
void InGamePowerUp::OnFinishedTutorial() {
    if (Host().IsActive()) ShowCount();
}

// ---- a tap

// While tiles fall it waits for them, unless another one is tapped meanwhile.
void InGamePowerUp::OnClick() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    const PowerUpUse* use = PowerUpUse::Current();
    if (GUIManager::IsScreenOpen(SRResources::CanvasScreens::GUI_FreePowerupDialog)) return;
    // Taps are dropped, not queued, while the button is closed, another use is running or a lesson
    // forbids this item.
    if (!isOpen || !level || !use || use->IsRunning() || !TutorialManager::CanUse(item)) return;
    if (EndlessModeManager::HasPlayerToWait()) return;
    SoundManager::Play(SoundEvent::SelectPowerUp_Start);
    if (CanPlayerAct()) return Use();
    // Replaces the button that waited before; UseWhenAwaited runs it later.
    queuedButton = this;
}

void InGamePowerUp::OnBoardAtRest() {
    constexpr std::size_t manyLetters = 14;
    if (!Host().IsActive()) return;
    if (item == VorlandexInventoryItem::findLongestWord) {
        // Lights up from 15 selectable letters on; at 14 the glow goes out again.
        AttractAttention(LevelView::CurrentLevel()->grid.FindSelectableLetters().size() > manyLetters);
    }
}

void InGamePowerUp::UseWhenAwaited() {
    if (queuedButton != this || !CanPlayerAct()) return;
    // Cleared before Use, so that one tap counts once. If the player has to wait in endless mode
    // by now, the tap is lost.
    queuedButton = {};
    if (!EndlessModeManager::HasPlayerToWait()) Use();
}

void InGamePowerUp::Use() {
    PowerUpUse& use = *PowerUpUse::Current();
    const bool isJoker = item == VorlandexInventoryItem::joker;
    // Other power-ups can't start while a joker is in the word.
    if (!isJoker && use.JokersInWord() > 0) return;
    if (isJoker && LevelView::CurrentLevel()->word.IsFull()) {
        return NotificationCenter::Post(NotificationType::EncouragePlayer,
                                        std::string_view("feedback.wordMaximumLength"));
    }
    // Comes before the stock is checked, because a letter that is already kept costs nothing more
    // to spell.
    if (item == VorlandexInventoryItem::letterSlotPowerUp && use.IsKeepingLetter()) return use.SpellKeptLetter();
    // Jokers in the word are spoken for: with one in stock and one in the word, nothing is left
    // and the offer opens.
    if (count - (isJoker ? use.JokersInWord() : 0) <= 0) {
        if (use.HasPresentOf(item) && UINewPowerupDialog::Give(item)) return;  // nobody pays for it
        isWaitingForPlayerToBuyPack = true;
        UINeedsToBuyPowerupDialog::Offer(item);
        return NotificationCenter::Post(NotificationType::NeedsToBuyPowerUpPack, item);
    }
    use.Begin(item, Host().WorldPosition());
}

// It stands out from the others, which sink with the rest of the screen.
void InGamePowerUp::OnUseBegan() {
    // Runs in every button, so whichever use begins, a waiting tap is dropped.
    queuedButton = {};
    if (!Host().IsActive() || !PowerUpUse::Current()->IsUsing(item)) return;
    constexpr int aboveShade = 15;
    Host().Get<Panel>()->depth = aboveShade;
    Host().SetScale(1.06f);
}

void InGamePowerUp::OnUseEnded() {
    if (!Host().IsActive()) return;
    // Undone on every visible button, whichever was in use, so none stays raised.
    Host().Get<Panel>()->depth = 0;
    Host().SetScale(1);
    ShowCount();
}

// ---- what the player holds

// What was bought for this is used at once.
void InGamePowerUp::OnInventoryUpdated(const Notification& note) {
    if (note.Get<VorlandexInventoryItem>() != item || !Host().IsActive()) return;
    // Taken before ShowCount renews the count: only a rise is celebrated, while spending just
    // updates the number.
    const int before = count;
    ShowCount();
    if (count <= before) return;
    SoundManager::Play(SoundEvent::PowerUpReplenished);
    Host().SetScale(1);
    // Runs on real time, so it also plays while the game is stopped.
    MyTween::ScaleFrom(*this, {1.3f, 1.3f}, 0.5f, {.ease = Ease::easeOutElastic, .useRealTime = true});
    Start(Sparkle());
    // The flag is cleared as it is read, so one purchase leads to one use.
    if (std::exchange(isWaitingForPlayerToBuyPack, false)) Start(UseSoon());
}

Routine InGamePowerUp::Sparkle() {
    sparkles->Play();
    co_await Seconds(2);
    sparkles->Stop();
}

Routine InGamePowerUp::UseSoon() {
    co_await Seconds(0.5);
    // Goes through the same checks as a tap, and waits in the queue if the board is busy after the
    // half second.
    OnClick();
}

void InGamePowerUp::OnCancelledBuying(const Notification& note) {
    if (note.Get<VorlandexInventoryItem>() == item) isWaitingForPlayerToBuyPack = false;
}

void InGamePowerUp::OnBalloonReward(const Notification& note) {
    // Uses the reward without looking at the waiting flag, since it was asked for by way of the
    // balloon.
    if (note.Get<VorlandexInventoryItem>() == item && Host().IsActive()) Start(UseSoon());
}

// ---- a glow for who may need it

void InGamePowerUp::OnWordUpdate(const Notification& note) {
    if (item != VorlandexInventoryItem::joker || !Host().IsActive()) return;
    // The joker glows once the word holds more than one character, and stops when it is shorter
    // again.
    AttractAttention(note.Get<std::string_view>().size() > 1);
    ShowCount();
}

// Not while the player goes on without it.
void InGamePowerUp::AttractAttention(bool isOn) {
    constexpr float patience = 2;
    // Starts two seconds below zero, which keeps the glow dark that long. Each further word update
    // in this time starts the wait anew; once it pulses, updates leave the rhythm alone.
    if (!isAttracting || attractingAge < 0) attractingAge = -patience;
    isAttracting = isOn;
    attentionHighlight->Host().SetActive(isOn);
}
