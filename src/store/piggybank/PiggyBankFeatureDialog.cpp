/*
 * Shows the jar with what it has saved and sells its breaking or, in one of the full states, a
 * shake. ShowData reads the state once and lays out the dialog for it; OnUpdate then refreshes
 * just the buttons and the price. Both purchases share isBusy, which locks the buttons until the
 * answer comes, and a paid one closes the dialog. A purchase of the jar that arrives while none is
 * awaited here is noted by OnPurchase, and the next OnUpdate closes.
 */
#include "store/piggybank/PiggyBankFeatureDialog.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "play/videos/RewardedVideo.h"
#include "store/piggybank/PiggyBankManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(PiggyBankFeatureDialog);

using enum PiggyBankState;

void PiggyBankFeatureDialog::Describe(Class<PiggyBankFeatureDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("jar", &PiggyBankFeatureDialog::jar);
    c.Field("stage", &PiggyBankFeatureDialog::stage);
    c.Field("paper", &PiggyBankFeatureDialog::paper);
    c.Field("description", &PiggyBankFeatureDialog::description);
    c.Field("progress", &PiggyBankFeatureDialog::progress);
    c.Field("buyButton", &PiggyBankFeatureDialog::buyButton);
    c.Field("buyFace", &PiggyBankFeatureDialog::buyFace);
    c.Field("price", &PiggyBankFeatureDialog::price);
    c.Field("buyCostLabel", &PiggyBankFeatureDialog::buyCostLabel);
    c.Field("internetSign", &PiggyBankFeatureDialog::internetSign);
    c.Field("discount", &PiggyBankFeatureDialog::discount);
    c.Field("discountTag", &PiggyBankFeatureDialog::discountTag);
    c.Field("shakeButton", &PiggyBankFeatureDialog::shakeButton);
    c.Field("shakeAmount", &PiggyBankFeatureDialog::shakeAmount);
    c.Handler("OnClickPurchase", &PiggyBankFeatureDialog::OnClickPurchase);
    c.Handler("OnClickShake", &PiggyBankFeatureDialog::OnClickShake);
    c.Handler("OnClickHelpButton", &PiggyBankFeatureDialog::OnClickHelpButton);
}

void PiggyBankFeatureDialog::ShowData() {
    // Indexed by the number of the state, so the order must match that of PiggyBankState. The
    // plain full state and the first discount share a text.
    constexpr const char* keys[] = {"piggybank.screen.unbreakable", "piggybank.screen.breakable",
                                    "piggybank.screen.full", "piggybank.screen.full", "piggybank.screen.fullshake"};
    constexpr float height = 552, withShake = 700;
    if (!PiggyBankData::Enabled()) return CloseScreen();
    state = PiggyBankData::State();
    isBusy = isBroken = false;
    const int least = PiggyBankData::MinValue();
    const std::string text = Format(CountedText(keys[static_cast<int>(state)], least), {Text(least)});
    description->SetText(StringExtension::ArabicFix(text));
    progress->Init(0, PiggyBankData::Bank(), PiggyBankData::MaxValue());
    discount->SetActive(state == FULL_DISCOUNT_1);
    discountTag->SetText(PiggyBankData::DiscountTag());
    const bool canShake = state == FULL_DISCOUNT_2;
    shakeButton->SetActive(canShake);
    shakeAmount->SetText(Text("+", PiggyBankData::ShakeCoinAmount()));
    // With the shake button the paper grows from 552 to 700, and the second value is half of the
    // difference, 74.
    paper->SetHeight(canShake ? withShake : height, canShake ? (withShake - height) / 2 : 0);
    stage->SetPosition({0, canShake ? 100.0f : 0.0f});
    UpdatePriceButton();
    // Has to come before Land, whose squash takes the lid's resting place from the state set here.
    jar->Show(state);
    jar->Land();
}

void PiggyBankFeatureDialog::OnCreate() {
    UIScreenBase::OnCreate();
    // Added once at creation and not in ShowData, which would add another listener with each
    // showing.
    NotificationCenter::AddListener({this, &PiggyBankFeatureDialog::OnPurchase}, NotificationType::PurchaseSuccessful);
}

// The connection comes and goes, and the shop takes its time to tell the price, or to confirm a payment.
void PiggyBankFeatureDialog::OnUpdate() {
    // Closing is left to this update, so it doesn't happen in the middle of the notification that
    // brought the purchase.
    if (isBroken) return CloseScreen();
    UpdatePriceButton();
}

// Nobody waits for it any more: the burst follows when the map is free.
void PiggyBankFeatureDialog::OnPurchase(const Notification& note) {
    const auto product = note.Get<std::string_view>();
    // The jar is sold under two product ids, at the full and at the reduced price, and either one
    // breaks it.
    const bool isJar = product == PiggyBankData::Sku() || product == PiggyBankData::DiscountSku();
    // While isBusy is set, the callback of OnClickPurchase or OnClickShake does the closing.
    if (isJar && !isBusy) isBroken = true;
}

void PiggyBankFeatureDialog::UpdatePriceButton() {
    const bool isOnline = ConnectivityPollManager::HasInternet();
    // May be null, for example before the shop has told its products; the price is then hidden and
    // the label left alone.
    const IAPProduct* product = FindProduct(PiggyBankManager::BreakOffer(state).product);
    const bool isOnItsWay = PiggyBankManager::IsOnItsWay();
    // Relies on the order of the states: whatever comes after UNBREAKABLE can be broken.
    const bool canBuy = state > UNBREAKABLE && isOnline && !isBusy && !isOnItsWay;
    buyButton->isInteractable = canBuy;
    buyFace->image = canBuy ? "buttonAction" : "buttonPaper";
    internetSign->SetActive(!isOnline);
    price->SetActive(isOnline && product);
    if (isOnItsWay) {
        buyCostLabel->SetText(Localization::Get("offer.onItsWay", true));
    } else if (product) {
        buyCostLabel->SetText(StringExtension::ArabicFix(product->price));
    }
    shakeButton->Get<Button>()->isInteractable = isOnline && !isBusy;
}

void PiggyBankFeatureDialog::OnClickPurchase() {
    // The exchange sets the flag and returns its old value: the first tap gets false and goes on,
    // a second gets true and stops. Hiding is checked first, so a tap on a closing dialog doesn't
    // touch the flag.
    if (IsHiding() || std::exchange(isBusy, true)) return;
    PiggyBankManager::BreakPiggyBank(*this, PiggyBankManager::BreakOffer(state), PurchaseLocation::PIGGY_BANK,
                                     [this](bool hasPaid) {
                                         // Released whether or not it was paid, so the player can
                                         // try again after a failed or cancelled purchase.
                                         isBusy = false;
                                         if (hasPaid) CloseScreen();
                                     });
}

void PiggyBankFeatureDialog::OnClickShake() {
    if (IsHiding() || std::exchange(isBusy, true)) return;
    // The answer may come after the dialog has gone, so a handle is kept and checked before the
    // flag is touched.
    PiggyBankManager::ShakePiggyBank([self = Handle<PiggyBankFeatureDialog>(*this)](bool hasPaid) {
        if (!self) return;
        self->isBusy = false;
        if (hasPaid) self->CloseScreen();
    });
}

void PiggyBankFeatureDialog::OnClickHelpButton() {
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_PiggyBankDialog);
}
