/*
 * Brings unread inbox messages to the player as letters and pays their gifts. Each change of the
 * inbox goes through OnInboxChanged, which queues ShowPopUp for new messages and clears away those
 * already paid. The debt id made from the message id ties it together: it keeps a letter from
 * paying twice and tells ThrowAway when deleting is allowed.
 */
#include "services/news/InboxManager.h"

#include <memory>
#include <vector>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "play/features/WindowsManager.h"
#include "play/hud/InfoBar.h"
#include "player/inventory/Items.h"
#include "player/inventory/Owed.h"
#include "ports/AnalyticsPort.h"
#include "ports/MakersLetter.h"
#include "ports/ModalDialogInfo.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/AppInbox.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(InboxManager);

using Quorvane::InboxMessage;
using Quorvane::QuorvaneSDK;

namespace {

constexpr int mostRewards = 5;

// One reading of a letter in three forms; change may hold more entries than prizes.
struct RewardList {
    std::vector<ChestPrizeData> prizes;
    EconomyChange change;  // as it is written in the letter, for the analytics
    std::string text;
};

// "reward_id_1": "coins", "reward_value_1": "100", and so up to 5.
RewardList ReadRewards(const InboxMessage& message) {
    RewardList list;
    // A gap doesn't end the list, unlike in links: reward 3 counts even when 2 is missing. Without
    // MessageData the list stays empty.
    for (int i = 1; i <= mostRewards && message.MessageData; ++i) {
        const std::string id = Quorvane::TextOf(message.MessageData->Get(Text("reward_id_", i)));
        const std::string text = Quorvane::TextOf(message.MessageData->Get(Text("reward_value_", i)));
        const int value = Items::GiftOf(RemoteValues::Parse<int>(text).value_or(0));
        if (id.empty() || value == 0) continue;
        // Noted before the item is recognized, so an id that the game doesn't know still reaches
        // the analytics, though it pays nothing.
        list.change.push_back({"item", id, value});
        VorlandexInventoryItem item;
        if (!Items::ParseItem(id, item)) continue;
        list.prizes.push_back({item, value});
        list.text += Text(Localization::Get(Items::NameKey(item)), " +", value, "\n");
    }
    return list;
}

std::string DebtOf(const InboxMessage& message) { return "letter " + message.MessageId; }

}  // namespace

void InboxManager::OnStart() {
    QuorvaneSDK::Inbox().OnInboxChanged.Add(Quorvane::WhileAlive(*this, [](const int&) { OnInboxChanged(); }));
    // Asks for an update once the SDK is up; the listener above is in place by then.
    QuorvaneSDK::OnQuorvaneSDKFullyStarted().OnCompleted(
        Quorvane::WhileAlive(*this, [] { QuorvaneSDK::Inbox().OnInboxUpdate(); }));
}

// Each waits for its turn. What had none is still in the inbox at the next start.
void InboxManager::OnInboxChanged() {
    WindowsManager* windows = WindowsManager::Find();
    const std::vector<InboxMessage> messages =
        QuorvaneSDK::Inbox().InboxMessages();  // the list changes under this loop
    for (const InboxMessage& message : messages) {
        if (message.IsRead) continue;
        // Booked earlier but still in the inbox, for instance when the game ended before the
        // message was deleted.
        if (Owed::IsKnown(DebtOf(message))) {
            ThrowAway(message);
        } else if (windows) {
            const bool isGift = WindowsManager::KnowsTheGame() && !ReadRewards(message).prizes.empty();
            windows->AddStepAfterLevel([message] { return ShowPopUp(message); }, isGift ? Urgency::Gift : Urgency::News,
                                       DebtOf(message));
        }
    }
}

// Only when what it paid is safe on the disk.
void InboxManager::ThrowAway(const InboxMessage& message) {
    // An unpaid letter stays in the inbox, and the next change tries again.
    if (!Owed::IsPaid(DebtOf(message))) return;
    QuorvaneSDK::Inbox().ReadMessage(message.MessageId);
    QuorvaneSDK::Inbox().DeleteMessage(message.MessageId);
}

bool InboxManager::ShowPopUp(const InboxMessage& message) {
    const RewardList rewards = ReadRewards(message);
    const std::string debt = DebtOf(message);
    // When the debt can't be added, nothing is paid or shown.
    if (!Owed::Add({.id = debt, .reason = "letter", .reward = {.chest = {rewards.prizes}}})) return false;
    // Has to come before Pay. LetterDialog lets the coins come when the player takes them.
    for (const ChestPrizeData& prize : rewards.prizes) InfoBar::HoldBack(prize);
    Owed::Pay(debt);
    Analytics::Get().SendEvent("compensation_received", {}, rewards.change);
    // The letter gets the plain Subtitle, since LetterDialog applies ArabicFix itself; title and
    // text are treated here.
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = StringExtension::ArabicFix(message.Title),
                        .textKey = StringExtension::ArabicFix(Text(rewards.text, "\n", message.Subtitle)),
                        .letter = std::make_shared<MakersLetter>(message.Subtitle, rewards.prizes)});
    ThrowAway(message);
    return true;
}
