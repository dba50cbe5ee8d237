/*
 * Lists the player's friends, lets the player tick some and asks those for lives through
 * AppRequests. ShowData makes sure of the permission, then UpdateView asks for friends who play
 * and after them for the others, showing each answer as it comes. All views are drawn from
 * entries: Populate adds to it, Toggle and OnSelectAllMsg change its ticks, and ShowCount brings
 * the number and the tick for all up to date after each change.
 */
#include "social/friends/FacebookFriendsSelectorDialog.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Json.h"
#include "ports/ModalDialogInfo.h"
#include "social/account/FacebookHelper.h"
#include "social/account/SocialManager.h"
#include "social/friends/AppRequests.h"

REGISTER(FacebookFriendsSelectorDialog);

namespace {

constexpr std::string_view players = "me/friends";
constexpr std::string_view others = "me/invitable_friends";

std::string PictureOf(const Json& person) {
    // The pointer goes down three levels at once, and contains is false where one of them is
    // missing.
    const Json::json_pointer url("/picture/data/url");
    return person.contains(url) && person[url].is_string() ? person[url].get<std::string>() : "";
}

std::vector<FriendData> ReadFriends(const std::string& reply) {
    std::vector<FriendData> friends;
    const Json json = ReadJson(reply);
    if (!json.is_object() || !json.contains("data") || !json["data"].is_array()) return friends;
    for (const Json& one : json["data"]) {
        // Without an id a person could neither be asked nor be told from others in Populate.
        if (!one.is_object() || TextIn(one, "id").empty()) continue;
        friends.push_back({.id = TextIn(one, "id"), .name = TextIn(one, "name"), .picture = PictureOf(one)});
    }
    return friends;
}

}  // namespace

void FacebookFriendsSelectorDialog::Describe(Class<FacebookFriendsSelectorDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("list", &FacebookFriendsSelectorDialog::list);
    c.Field("waiting", &FacebookFriendsSelectorDialog::waiting);
    c.Field("nobody", &FacebookFriendsSelectorDialog::nobody);
    c.Field("allTick", &FacebookFriendsSelectorDialog::allTick);
    c.Field("count", &FacebookFriendsSelectorDialog::count);
    c.Handler("OnSelectAllMsg", &FacebookFriendsSelectorDialog::OnSelectAllMsg);
    c.Handler("SendRequestsMsg", &FacebookFriendsSelectorDialog::SendRequestsMsg);
    c.Handler("OnMoreButtonMsg", &FacebookFriendsSelectorDialog::OnMoreButtonMsg);
}

// ---- who is there

void FacebookFriendsSelectorDialog::ShowData() {
    entries.clear();
    list->Clear();
    nobody->SetActive(false);
    waiting->SetActive(true);
    ShowCount();
    // Started before the permission is asked for, so the time for logging in counts too.
    Start(LosePatience());
    FacebookHelper& session = *FacebookHelper::Instance();
    if (session.HasPermission("user_friends")) return UpdateView();
    // Listens before LogIn is called, so that the update can't be missed.
    NotificationCenter::AddListener({this, &FacebookFriendsSelectorDialog::UpdateView},
                                    NotificationType::FacebookPermissionsUpdated);
    session.LogIn("user_friends");
}

void FacebookFriendsSelectorDialog::UpdateView() {
    // The second question starts only when the first is done, so friends who play stand at the top
    // of the list.
    CallFacebookEndPoint(std::string(players),
                         [this] { CallFacebookEndPoint(std::string(others), [this] { EndWaiting(); }); });
}

void FacebookFriendsSelectorDialog::EndWaiting() {
    waiting->SetActive(false);
    nobody->SetActive(entries.empty());
}

// An answer may never come. One that comes later still counts.
Routine FacebookFriendsSelectorDialog::LosePatience() {
    co_await RealSeconds(20);
    // If answers come after all, the chain in UpdateView ends with EndWaiting once more, which
    // hides the sign for nobody when there are entries.
    EndWaiting();
}

// Where the network doesn't tell of others, it may tell of those who play.
void FacebookFriendsSelectorDialog::CallFacebookEndPoint(const std::string& endPoint,
                                                         const std::function<void()>& onComplete) {
    const Handle<FacebookFriendsSelectorDialog> self = *this;
    SocialManager::Instance()->Network().Ask(endPoint, [=](const Quorvane::SocialAnswer& answer) {
        // The dialog may be gone by the time the network answers.
        if (!self) return;
        const bool hasNobody = !answer.error.empty() || ReadFriends(answer.result).empty();
        // The comparison ends the detour: if asking for others brings nobody, players are asked
        // once more, and if that fails too, Populate adds nothing and onComplete still runs.
        // Friends who come a second time are left out by Populate.
        if (hasNobody && endPoint != players) return self->CallFacebookEndPoint(std::string(players), onComplete);
        self->Populate(answer.result);
        onComplete();
    });
}

void FacebookFriendsSelectorDialog::Populate(const std::string& reply) {
    for (FriendData& data : ReadFriends(reply)) {
        const auto isIt = [&data](const Entry& one) { return one.data.id == data.id; };
        // The search reads data.id, so the move must come after it. Somebody already listed keeps
        // the old entry and its tick.
        if (std::ranges::none_of(entries, isIt)) entries.push_back({.data = std::move(data)});
    }
    ShowEntries();
}

void FacebookFriendsSelectorDialog::ShowEntries() {
    if (!entries.empty()) waiting->SetActive(false);
    list->Show(static_cast<int>(entries.size()), [this](Object& row, int index) {
        const Entry& entry = entries[static_cast<std::size_t>(index)];
        auto& item = *row.Get<FriendInviteItem>();
        row.SetName(Text("person", index + 1));
        // The row remembers its index, not the entry. That holds because entries only grows at its
        // end while the dialog shows; sorting or removing would need the rows to be shown anew.
        item.onClick = [this, index] { Toggle(index); };
        item.SetFriendData(entry.data);
        item.SetSelected(entry.isSelected);
    });
    ShowCount();
}

// ---- who is asked

void FacebookFriendsSelectorDialog::Toggle(int index) {
    bool& isSelected = entries[static_cast<std::size_t>(index)].isSelected;
    isSelected = !isSelected;
    list->Refresh(index);
    ShowCount();
}

void FacebookFriendsSelectorDialog::ShowCount() {
    const std::size_t selected = SelectedIds().size();
    count->SetText(Text(selected));
    count->Host().Parent()->SetActive(selected > 0);
    // Without the first condition an empty list would show the tick, as 0 equals 0.
    allTick->SetActive(selected > 0 && selected == entries.size());
}

// A second tap leaves out all.
void FacebookFriendsSelectorDialog::OnSelectAllMsg() {
    // With 3 of 5 ticked, all 5 become ticked; with 5 of 5, none stays.
    const bool areAll = SelectedIds().size() == entries.size();
    for (Entry& entry : entries) entry.isSelected = !areAll;
    list->RefreshAll();
    ShowCount();
}

std::vector<std::string> FacebookFriendsSelectorDialog::SelectedIds() const {
    std::vector<std::string> ids;
    for (const Entry& entry : entries) {
        if (entry.isSelected) ids.push_back(entry.data.id);
    }
    return ids;
}

void FacebookFriendsSelectorDialog::SendRequestsMsg() {
    if (IsHiding()) return;
    // A copy of the ids, so the request doesn't depend on entries once the dialog closes.
    const std::vector<std::string> ids = SelectedIds();
    if (ids.empty()) {
        return NotificationCenter::Post(
            NotificationType::UI_ShowModalDialog,
            ModalDialogInfo{.titleKey = "inviteFriendsError.title", .textKey = "inviteFriendsError.noFriendSelected"});
    }
    CloseScreen();
    AppRequests::RequestLives(ids);
}

void FacebookFriendsSelectorDialog::OnMoreButtonMsg() {
    if (IsHiding()) return;
    CloseScreen();
    // Ticks made here aren't taken along: the player chooses anew on the network's own screen.
    AppRequests::RequestLives();
}
