/*
 * Shows the coin balance, counts its changes and decides when, where and on which layer the bar
 * stands. Requests to show it are tallied in _showCount, and it hides when the last is withdrawn.
 * A coin update goes through CountTo to CompleteCount, which either hides the bar or lets it
 * settle on its usual layer. A nonzero _animId means that a count is running, and showing, hiding
 * and layering all depend on it.
 */
#include "play/hud/InfoBar.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/draw/Anchor.h"
#include "engine/draw/Panel.h"
#include "player/inventory/InventoryManager.h"
#include "ports/Port.h"
#include "ports/RewardChest.h"
#include "ports/ScreenFlowPort.h"
#include "ports/StorePort.h"
#include "ui/effects/SpriteSpawner.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/screens/ScreenBase.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(InfoBar);

namespace {

using Item = InventoryManager::Item;

constexpr float countDelay = 1.5f;
constexpr float longestCount = 2;
constexpr float secondsPerCoin = 0.01f;
constexpr float secondsToCountDown = 0.5f;

}  // namespace

void InfoBar::Describe(Class<InfoBar>& c) {
    c.Field("coinsLabel", &InfoBar::coinsLabel);
    c.Field("flyingCoins", &InfoBar::flyingCoins);
    c.Field("purse", &InfoBar::purse);
    c.Field("plus", &InfoBar::plus);
    c.Field("iapSaleBanner", &InfoBar::iapSaleBanner);
}

int InfoBar::Balance() {
    const InventoryManager* inventory = InventoryManager::Find();
    // With 500 coins owned and 100 held back, 400 are shown.
    return inventory ? inventory->GetItemCount(Item::coins) - heldBack : 0;
}

void InfoBar::HoldBack(const ChestPrizeData& prize) {
    if (prize.item == Item::coins) heldBack += prize.count;
}

void InfoBar::LetCome(int coins, Vec2 from) {
    // OnStart and OnGameStart may have reset the sum since the coins were held back, so it stops
    // at zero.
    heldBack = std::max(0, heldBack - coins);
    // Set before the message, because CountTo reads it to send the coins off.
    sourceOfCoins = from;
    NotificationCenter::Post(NotificationType::InventoryUpdated, Item::coins);
}

void InfoBar::OnStart() {
    heldBack = 0;
    NotificationCenter::AddListener({this, &InfoBar::OnShow}, NotificationType::ShowInfoBar);
    NotificationCenter::AddListener({this, &InfoBar::OnHide}, NotificationType::HideInfoBar);
    NotificationCenter::AddListener({this, &InfoBar::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &InfoBar::OnInventoryUpdated}, NotificationType::InventoryUpdated);
    NotificationCenter::AddListener({this, &InfoBar::ChooseHeight}, NotificationType::ChangedLanguage);
    NotificationCenter::AddListener({this, &InfoBar::ShowSaleBanner}, NotificationType::ReceivedStoreProducts);
    ShowCurrency(Balance());
    Host().SetActive(false);
}

// A hidden bar's count has ended with it.
void InfoBar::OnDisable() {
    if (_animId != 0) SoundManager::Stop(SoundEvent::CoinLoop);
    _animId = 0;
    _shouldHideAfterCurrencyUpdated = false;
}

void InfoBar::OnShow() {
    ++_showCount;
    ChooseLayer();
    ChooseHeight();
    // A running count owns the label; writing the balance now would make the figure jump.
    if (_animId == 0) ShowCurrency(Balance());
    ShowSaleBanner();
    Host().Get<ScreenBase>()->Show();
}

void InfoBar::ShowSaleBanner() {
    if (iapSaleBanner) iapSaleBanner->SetActive(Port<StorePort>::Get().IsSaleOn());
}

void InfoBar::OnHide() {
    if (_showCount > 1) {
        --_showCount;
        ChooseLayer();
        ChooseHeight();
        return;
    }
    // The last request is withdrawn during a count. _showCount stays at 1, and CompleteCount calls
    // this again when _animId is 0.
    if (_showCount == 1 && _animId != 0) {
        _shouldHideAfterCurrencyUpdated = true;
        return;
    }
    _showCount = 0;
    if (Host().IsActive()) Host().Get<ScreenBase>()->Hide(false);
}

// The map alone asks for a bar beneath the dialogs; only from there a way leads to the store. What changes is seen
// above them all, also above thanks for a purchase.
void InfoBar::ChooseLayer() {
    // On the map the first request is the map's own, so only a second one means a dialog.
    // Elsewhere one is enough.
    const bool isForDialog = _showCount > (Port<ScreenFlowPort>::Get().IsViewingMap() ? 1 : 0);
    Panel& panel = *Host().Get<Panel>();
    const bool isCounting = _animId != 0;
    panel.layer = isCounting ? "GUI_Alerts" : isForDialog ? "GUI_Screens" : "GUI_HUD";
    panel.isTouchable = !isForDialog && !isCounting;
    plus->SetActive(!isForDialog);
}

// In a level the upper edge belongs to moves and score, the lower corners to round buttons, and what lies above them
// to the power-up in use. A dialog comes back from a pause while it still holds.
void InfoBar::ChooseHeight() {
    auto* corner = purse->Get<Anchor>();
    if (!corner) return;
    const bool isInLevel = !isLevelCovered && Port<ScreenFlowPort>::Get().IsInLevel();
    const float side = Localization::ReadsFromTheRight() ? 1 : -1;  // the lives stand on the other one
    // The offset points inwards from either edge: -192 from the edge at 1, +192 from the edge at
    // 0.
    corner->place = isInLevel ? Vec2{0.5f, 0} : Vec2{0.5f + side / 2, 1};
    corner->offset = isInLevel ? Vec2{0, 104} : Vec2{-192 * side, -84};
}

void InfoBar::OnGameStart() {
    heldBack = 0;
    // Zeroed before the call, so neither early return in OnHide applies and the bar goes even in
    // the middle of a count.
    if (std::exchange(_showCount, 0) > 0) OnHide();
}

void InfoBar::OnInventoryUpdated(const Notification& note) {
    // A prize that is paid but held back leaves the balance as it was and starts nothing. During a
    // count the label is somewhere in between, so any coin update starts over from there.
    if (note.Get<Item>() != Item::coins || (_animId == 0 && Balance() == _currentCurrency)) return;
    if (_animId != 0) {
        MyTween::StopAnimation(*this, _animId);
        // Ends the sound and carries out a hide that was waiting, which is why the bar's activity
        // is tested only afterwards.
        CompleteCount();
    }
    if (!Host().IsActive()) {
        // OnShow writes the new balance to the label. Without the old figure put back, CountTo
        // would find nothing gained.
        const int before = _currentCurrency;
        OnShow();
        ShowCurrency(before);
        _shouldHideAfterCurrencyUpdated = true;
    }
    CountTo(Balance());
}

void InfoBar::CountTo(int coins) {
    const int gained = coins - _currentCurrency;
    if (gained > 0) {
        SoundManager::Loop(SoundEvent::CoinLoop);
        flyingCoins->Spawn(sourceOfCoins, purse->WorldPosition(), "coin", gained, longestCount);
    }
    // 50 coins take half a second, 200 or more take two. A loss takes half a second whatever its
    // size.
    const float seconds =
        gained > 0 ? std::min(longestCount, static_cast<float>(gained) * secondsPerCoin) : secondsToCountDown;
    _animId = MyTween::ValueTo(*this, static_cast<float>(_currentCurrency), static_cast<float>(coins), seconds,
                               [this](float value) { ShowCurrency(static_cast<int>(value)); },
                               {.delay = countDelay, .OnComplete = [this] { CompleteCount(); }, .useRealTime = true});
    // Only now is _animId set, which lifts the bar above the dialogs.
    ChooseLayer();
}

void InfoBar::CompleteCount() {
    SoundManager::Stop(SoundEvent::CoinLoop);
    _animId = 0;
    if (std::exchange(_shouldHideAfterCurrencyUpdated, false)) return OnHide();
    Start(Settle());
}

// Not before the last coin has come, and whoever speaks of them has gone: the next dialog has a title of its own there.
Routine InfoBar::Settle() {
    const Handle<ScreenBase> speaker = ScreenStack::Newer().current;
    // With no current screen at the start, only the flying coins are waited for.
    while (flyingCoins->FlyingCount() > 0 || (speaker && ScreenStack::Newer().current == speaker)) {
        co_await NextFrame();
    }
    // If another count has begun meanwhile, _animId keeps the bar on the upper layer.
    ChooseLayer();
}

void InfoBar::ShowCurrency(int coins) {
    _currentCurrency = coins;
    coinsLabel->SetText(GroupedDigits(coins));
}
