/*
 * Hands purchases to StorePurchaseManager and puts their outcome into words. A purchase goes in
 * with its offer and origin, and comes back later either through the caller's `then` or as a
 * thank-you dialog built here from the delivered contents. Restoring goes straight to the shop and
 * ends in a dialog of its own. Nothing is kept here between calls.
 */
#include "store/purchases/Purchase.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "engine/base/Text.h"
#include "player/inventory/Items.h"
#include "ports/ModalDialogInfo.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "store/purchases/StorePurchaseManager.h"
#include "store/purchases/Subscription.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr auto coins = VorlandexInventoryItem::coins;

// Unlimited lives are counted in hours, so the number gets a suffix for hours; other items show
// their count with grouped digits.
std::string Line(const ChestPrizeData& prize) {
    const std::string name = Localization::Get(Items::NameKey(prize.item));
    if (prize.item == VorlandexInventoryItem::unlimitedLives) {
        return Text(name, ": ", prize.count, Localization::Get("unlimitedLives.hoursAmountSuffix"));
    }
    return Text(name, ": ", GroupedDigits(prize.count));
}

}  // namespace

void Purchase(Component& asks, const Offer& offer, PurchaseLocation origin, std::function<void(bool)> then) {
    StorePurchaseManager::Instance()->StartPurchase(asks, {offer, origin}, std::move(then));
}

void TellOfLatePurchase() { ModalDialogsManager::Say("purchaseLate"); }

void RestorePurchases() {
    if (!ConnectivityPollManager::HasInternetWithErrorDisplay()) return;
    Quorvane::QuorvaneSDK::Shop().RestorePurchases([](bool hasAny) {
        // The stored subscription state is brought up to date before the dialog opens, so whatever
        // the player sees next already fits the answer.
        Subscription::Refresh();
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                 ModalDialogInfo{.titleKey = hasAny ? "restore.done.title" : "restore.none.title",
                                                 .textKey = hasAny ? "restore.done.text" : "restore.none.text"});
    });
}

void ThankForPurchase(const std::vector<ChestPrizeData>& contents, std::function<void()> onClosed) {
    if (contents.empty()) {
        // Nothing to show counts as closed at once, so a caller that goes on in `onClosed` isn't
        // left waiting.
        if (onClosed) onClosed();
        return;
    }
    // A lone coin prize gets its own title and a sentence with the number in it. Coins together
    // with lives are listed instead, one line per prize.
    const bool isOnlyCoins = contents.size() == 1 && contents[0].item == coins;
    std::string text;
    if (isOnlyCoins) {
        text = Format(Localization::Get("purchasingCoinsSuccessful.text"), {GroupedDigits(contents[0].count)});
    } else {
        for (const ChestPrizeData& prize : contents) text += (text.empty() ? "" : "\n") + Line(prize);
    }
    // The text is already put together and localized, though it travels as `textKey`. Both ways
    // out of the dialog lead to `onClosed`, and the first prize lends its picture.
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = isOnlyCoins ? "purchasingCoinsSuccessful.title" : "purchaseDone.title",
                        .textKey = StringExtension::ArabicFix(text),
                        .onOk = onClosed,
                        .onCancel = onClosed,
                        .held = std::string(Items::GetSpriteName(contents[0].item))});
}
