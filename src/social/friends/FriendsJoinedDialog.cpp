/*
 * Gives coins for friends who have joined and shows who they are. Welcome writes the coins down as
 * a debt first and only then queues the dialog, so they don't depend on its being seen. Closing
 * the message on top, by either button, leads to Collect, which pays the debt and may go on to
 * OfferBonus. Hearts for the friends go their own way through the send button and the ticks.
 */
#include "social/friends/FriendsJoinedDialog.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/inventory/Owed.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "social/account/SocialManager.h"
#include "social/friends/AppRequests.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(FriendsJoinedDialog);

namespace {

using Item = VorlandexInventoryItem;

constexpr const char* rewardsKey = "NumFriendsJoinedForRewardBonus";
constexpr const char* bonusKey = "HasAlreadyGivenBonusForXFriendsJoined";

// GiftOf is applied to the amount for one friend and the result multiplied: if it comes to 5,
// three friends bring 15.
int CoinsFor(std::size_t friends) {
    return static_cast<int>(friends) * Items::GiftOf(RemoteValues::Get<int>("Social", "rewardPerJoinedFriend", 5));
}

// The same happens whichever button closes it.
void Tell(const std::string& title, const std::string& text, const std::function<void()>& then) {
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = title, .textKey = text, .onOk = then, .onCancel = then, .held = "coins"});
}

}  // namespace

void FriendsJoinedDialog::Describe(Class<FriendsJoinedDialog>& c) {
    c.Include<SelectableFriendsRowDialogBase>();
    c.Field("title", &FriendsJoinedDialog::title);
    c.Handler("OnSendLiveButtonMsg", &FriendsJoinedDialog::OnSendLiveButtonMsg);
}

void FriendsJoinedDialog::Welcome(const std::vector<std::string>& ids, Urgency urgency) {
    // The id of the debt is made of the friends' ids, as in "friends joined 12 34". The same
    // friends in the same order give the same id, and Collect pays by it.
    std::string debt = "friends joined";
    for (const std::string& id : ids) debt += " " + id;
    const Debt coins{
        .id = debt, .reason = "reward_joined_friend", .reward = {.chest = {{{Item::coins, CoinsFor(ids.size())}}}}};
    // It lives until the function ends, so the new debt and the raised counter fall into one
    // transaction. It has to stand before Owed::Add.
    const Preferences::Transaction together;
    // If the debt isn't taken on, nothing is counted and no dialog is queued.
    if (!Owed::Add(coins)) return;
    QXPrefs::SetInt(rewardsKey, QXPrefs::GetInt(rewardsKey) + 1);
    const auto show = [ids, coins] {
        ShowNewcomers(ids, coins);
        return true;
    };
    WindowsManager::Instance()->AddStepAfterLevel(show, urgency, {}, 2);  // friends, and coins for them
}

void FriendsJoinedDialog::ShowNewcomers(const std::vector<std::string>& ids, const Debt& coins) {
    auto* dialog = GUIManager::ShowGUI<FriendsJoinedDialog>(SRResources::CanvasScreens::GUI_FriendsJoinedDialog);
    if (!dialog) return;
    std::vector<Friend> friends;
    for (const std::string& id : ids) {
        friends.push_back({.score = {.user = {id, SocialManager::Instance()->GetFriendFirstNameForId(id), {}}}});
    }
    dialog->ShowFriends(std::move(friends));
    // Read from the debt instead of worked out anew, so the text names the sum that was promised
    // even if the remote value has changed since.
    const std::string count = Text(coins.reward.chest.prizes.front().count);
    const std::string news = Format(Localization::Get("friendsJoinedReward.title"), {Text(ids.size())});
    dialog->title->SetText(StringExtension::ArabicFix(news));
    Tell(news, Format(Localization::Get("friendsJoinedReward.text"), {count}), [=] { Collect(coins); });
}

void FriendsJoinedDialog::Collect(const Debt& coins) {
    // Without a payment there is nothing to report, and no bonus is offered either.
    if (!Owed::Pay(coins.id)) return;
    Analytics::Get().TrackEconomyChange(coins.reason, coins.reward.chest.prizes.front().count);
    const int wanted = RemoteValues::Get<int>("Social", "numFriendsToTriggerJoinedRewardBonus", 5);
    // The bonus is for once: it needs the counter to have reached the wanted number, 5 by default,
    // and the mark not to be set yet.
    if (QXPrefs::GetInt(bonusKey) != 1 && QXPrefs::GetInt(rewardsKey) >= wanted) OfferBonus();
}

void FriendsJoinedDialog::OfferBonus() {
    const int coins = Items::GiftOf(RemoteValues::Get<int>("Social", "rewardBonusForXFriendsJoined", 20));
    Tell("friendsJoinedBonusReward.title", Format(Localization::Get("friendsJoinedBonusReward.text"), {Text(coins)}),
         [coins] {
             // Asked again at the moment of closing, since the mark may have been set after this
             // offer was shown. It is set in the callback given to Exchange.
             if (QXPrefs::GetInt(bonusKey) == 1) return;
             InventoryManager::Instance()->Exchange("rewardBonusForXFriendsJoined", {{Item::coins, coins}},
                                                    [] { QXPrefs::SetInt(bonusKey, 1); });
             Analytics::Get().TrackEconomyChange("rewardBonusForXFriendsJoined", coins);
         });
}

void FriendsJoinedDialog::OnSendLiveButtonMsg() {
    if (IsHiding()) return;
    // The ticks are read before the screen closes. With none left, the button just closes it.
    const std::vector<std::string> ids = TickedIds();
    CloseScreen();
    if (!ids.empty()) AppRequests::SendLifeTo(ids);
}
