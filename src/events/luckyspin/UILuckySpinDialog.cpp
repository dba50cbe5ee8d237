/*
 * Runs the screen around the wheel: it offers a turn for a video or for coins, plays the turn and
 * shows the prize. Both buttons ask LuckySpinManager for a slot, and Spin hands that slot to the
 * wheel, whose callback opens the reward panel. A routine refreshes the buttons, numbers and
 * speech twice a second, and the start and end of a turn refresh them at once. Whether the wheel
 * is turning decides what can be pressed and whether the screen may close.
 */
#include "events/luckyspin/UILuckySpinDialog.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "engine/base/Text.h"
#include "events/luckyspin/LuckySpinManager.h"
#include "play/hud/InfoBar.h"
#include "play/videos/RewardedVideo.h"
#include "player/inventory/Items.h"
#include "ui/text/ShownNumber.h"

REGISTER(UILuckySpinDialog);

void UILuckySpinDialog::Describe(Class<UILuckySpinDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("spinWheelComp", &UILuckySpinDialog::spinWheelComp);
    c.Field("RewardPanel", &UILuckySpinDialog::RewardPanel);
    c.Field("rewardSprite", &UILuckySpinDialog::rewardSprite);
    c.Field("RewardAmountText", &UILuckySpinDialog::RewardAmountText);
    c.Field("adButton", &UILuckySpinDialog::adButton);
    c.Field("priceButton", &UILuckySpinDialog::priceButton);
    c.Field("closeButton", &UILuckySpinDialog::closeButton);
    c.Field("Clock", &UILuckySpinDialog::Clock);
    c.Field("clockText", &UILuckySpinDialog::clockText);
    c.Field("numberOfSpinsText", &UILuckySpinDialog::numberOfSpinsText);
    c.Field("spinPriceText", &UILuckySpinDialog::spinPriceText);
    c.Field("dancer", &UILuckySpinDialog::dancer);
    c.Field("speech", &UILuckySpinDialog::speech);
    c.Handler("BuySpinMsg", &UILuckySpinDialog::BuySpinMsg);
    c.Handler("OnSpinButtonClickedMsg", &UILuckySpinDialog::OnSpinButtonClickedMsg);
}

void UILuckySpinDialog::ShowData() {
    const LuckySpinManager* manager = LuckySpinManager::Instance();
    if (!manager || !manager->IsEnabled()) return;
    RewardPanel->SetActive(false);
    spinWheelComp->Init(manager->Settings().GetRewardListData());
    // Passed as a question rather than a number, because a video watched here moves the end of the
    // pause.
    clockText->Show([] { return LuckySpinManager::Instance()->getSecondsLeftForAd(); });
    // ShowData may run again on an open screen. Without this a second refreshing routine would
    // join the first.
    StopAll();
    said = {};
    Start(KeepButtonsUpToDate());
}

void UILuckySpinDialog::ComeBack() {
    UIScreenBase::ComeBack();
    // Forgetting the last line lets Say speak it again, though the state may be the same as
    // before.
    said = {};
    Start(KeepButtonsUpToDate());
}

void UILuckySpinDialog::CloseScreen() {
    if (!spinWheelComp->IsSpinning()) UIScreenBase::CloseScreen();
}

// ---- the buttons

Routine UILuckySpinDialog::KeepButtonsUpToDate() {
    while (true) {
        ShowButtons();
        // Time passing and videos becoming available change the buttons without a call to this
        // screen, so it keeps asking.
        co_await RealSeconds(0.5);
    }
}

// While the wheel turns they step back.
void UILuckySpinDialog::ShowButtons() {
    const LuckySpinManager& manager = *LuckySpinManager::Instance();
    const bool isResting = !spinWheelComp->IsSpinning();
    // With 2 turns left but no video to watch, the price button takes over, if turns for coins are
    // enabled. The pause plays no part here: turns still in stock can be used while it runs, and
    // then the clock stays hidden.
    const bool isForVideo = manager.FreeSpins() > 0 && CanWatchVideo();
    adButton->SetActive(isResting && isForVideo);
    priceButton->SetActive(isResting && !isForVideo && manager.Settings().IsHCSpinEnabled());
    closeButton->SetActive(isResting);
    Clock->SetActive(isResting && !isForVideo && manager.getSecondsLeftForAd() > 0);
    numberOfSpinsText->SetText(Text(manager.FreeSpins()));
    spinPriceText->SetText(GroupedDigits(manager.currentSpinCost()));
    Say(!isResting ? "" : manager.FreeSpins() > 0 ? "luckySpin.greeting" : "luckySpin.waiting");
}

// The dancer has one line for each state, and none while the wheel turns.
void UILuckySpinDialog::Say(std::string_view textKey) {
    // ShowButtons comes here twice a second, so an unchanged line must stop here or the speech
    // would start over each time. Only a view is kept, so the key has to live on, as the literals
    // do.
    if (std::exchange(said, textKey) == textKey) return;
    speech->Host().SetActive(false);
    if (!textKey.empty()) Start(speech->Say(std::string(textKey), false));
}

void UILuckySpinDialog::OnSpinButtonClickedMsg() {
    // A second turn would overwrite the callback of the first, whose prize would then never be
    // shown.
    if (spinWheelComp->IsSpinning()) return;
    LuckySpinManager::Instance()->SpinWithAD([self = Handle<UILuckySpinDialog>(*this)](int slot) {
        // The screen may be gone when the video ends. The manager books the prize by itself, so
        // only the show is dropped.
        if (self) self->Spin(slot);
    });
}

void UILuckySpinDialog::BuySpinMsg() {
    if (spinWheelComp->IsSpinning()) return;
    // No slot means that no turn was bought, and the wheel stays still.
    if (const auto slot = LuckySpinManager::Instance()->BuySpinTokens()) Spin(*slot);
}

// ---- a turn

void UILuckySpinDialog::Spin(int slot) {
    const ChestPrizeData prize =
        LuckySpinManager::Instance()->Settings().GetRewardListData()[static_cast<std::size_t>(slot)].prize;
    RewardPanel->SetActive(false);
    dancer->Dance();
    spinWheelComp->SpinTheWheel(slot, [this, prize] { ShowRewardZone(prize); });
    // Must follow SpinTheWheel, since the wheel counts as turning only from then on. It spares the
    // buttons the wait of up to half a second for the next refresh.
    ShowButtons();
}

void UILuckySpinDialog::ShowRewardZone(const ChestPrizeData& prize) {
    NotificationCenter::Post(NotificationType::LuckySpinPrizeSelected, prize);
    const bool isCoins = prize.item == VorlandexInventoryItem::coins;
    rewardSprite->ShowWithin(isCoins ? "coins" : Items::GetSpriteName(prize.item), 330);
    RewardAmountText->SetText(Items::AmountOf(prize));
    RewardPanel->SetActive(true);
    MyTween::ValueTo(*this, 0.2f, 1, 0.5f, [this](float size) { RewardPanel->SetScale(size); },
                     {.ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
    // The manager held the prize back from the info bar when it was booked. Coins are let in now,
    // starting from the panel.
    if (isCoins) InfoBar::LetCome(prize.count, RewardPanel->WorldPosition());
    dancer->Hop();
    ShowButtons();
}
