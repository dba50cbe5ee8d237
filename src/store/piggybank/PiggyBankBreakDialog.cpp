/*
 * Opens the jar and pays the debt behind it. Init chooses the way: three taps lead to Break, while
 * a shaken jar goes through ShakeOut by itself. Both end in ShowGold, which pays, waits and
 * closes. CloseScreen pays as well, so leaving early doesn't skip the payment, and Pay can run
 * more than once with the same debt id.
 */
#include "store/piggybank/PiggyBankBreakDialog.h"

#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "play/hud/InfoBar.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(PiggyBankBreakDialog);

namespace {

constexpr int hitsToBreak = 3;
constexpr double betweenTaps = 0.5;
constexpr double goldInSight = 3.5;

}  // namespace

void PiggyBankBreakDialog::Describe(Class<PiggyBankBreakDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("jar", &PiggyBankBreakDialog::jar);
    c.Field("hint", &PiggyBankBreakDialog::hint);
    c.Field("amountLabel", &PiggyBankBreakDialog::amountLabel);
    c.Field("description", &PiggyBankBreakDialog::description);
    c.Handler("OnClick", &PiggyBankBreakDialog::OnClick);
}

void PiggyBankBreakDialog::Init(const Debt& newDebt, bool hasOnlyGold) {
    debt = newDebt;
    isShaken = hasOnlyGold;
    // The reward must hold at least one prize, and the first is taken as the coins.
    const int coins = debt.reward.chest.prizes.front().count;
    amountLabel->SetText(Text("+", coins));
    description->SetText(
        StringExtension::ArabicFix(Format(Localization::Get("purchasingCoinsSuccessful.text"), {Text(coins)})));
    jar->Show(PiggyBankState::FULL);
    hint->SetActive(!isShaken);
    if (isShaken) Start(ShakeOut());
}

void PiggyBankBreakDialog::ComeBack() {
    UIScreenBase::ComeBack();
    // Once the opening has begun it isn't resumed but closed, which pays; with fewer than three
    // hits the player can go on tapping.
    if (isGold || isShaken || count >= hitsToBreak) CloseScreen();
}

void PiggyBankBreakDialog::OnClick() {
    if (isGold) return CloseScreen();
    if (isShaken || count >= hitsToBreak) return;
    // A negative time means no tap yet, so the first counts at once. A tap 0.3 seconds after a
    // counted one is dropped and doesn't prolong the wait.
    if (timeOfLastTap >= 0 && Clock::RealNow() - timeOfLastTap < betweenTaps) return;
    timeOfLastTap = Clock::RealNow();
    hint->SetActive(false);
    jar->Hit(++count);
    if (count == hitsToBreak) Start(Break());
}

Routine PiggyBankBreakDialog::Break() {
    // As long as the trembling of the last hit, which turns the same figure as the burst.
    co_await RealSeconds(0.35);
    co_await jar->Burst();
    co_await ShowGold();
}

Routine PiggyBankBreakDialog::ShakeOut() {
    co_await RealSeconds(0.6);
    co_await jar->Rattle();
    co_await ShowGold();
}

Routine PiggyBankBreakDialog::ShowGold() {
    // From here on a tap closes the dialog.
    isGold = true;
    amountLabel->Host().SetActive(true);
    MyTween::ValueTo(*this, 0.3f, 1, 0.35f, [this](float size) { amountLabel->Host().SetScale(size); },
                     {.ease = Ease::easeOutBack, .useRealTime = true});
    Pay();
    jar->HandOut();
    co_await RealSeconds(goldInSight);
    CloseScreen();
}

// The coins fly from the heap to the purse.
void PiggyBankBreakDialog::Pay() {
    InfoBar::sourceOfCoins = jar->Host().WorldPosition();
    Owed::Pay(debt.id);
}

void PiggyBankBreakDialog::CloseScreen() {
    Pay();
    UIScreenBase::CloseScreen();
}
