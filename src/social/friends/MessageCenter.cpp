#include "social/friends/MessageCenter.h"

#include <algorithm>
#include <optional>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "map/MapViewManager.h"
#include "player/inventory/LiveManager.h"
#include "player/inventory/Owed.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ui/dialogs/WaitingCover.h"

static const Registered<MessageCenter> registered("MessageCenter");

namespace {

constexpr int gateNode = 40;  // where tickets are good for something

// "type=lifegift,level=3"; empty where it doesn't say.
std::string TypeIn(std::string_view data) {
    while (!data.empty()) {
        const std::string_view pair = data.substr(0, data.find(','));
        data.remove_prefix(std::min(pair.size() + 1, data.size()));
        const std::size_t middle = pair.find('=');
        if (pair.substr(0, middle) == "type" && middle == pair.rfind('=') && middle != pair.npos) {
            return std::string(pair.substr(middle + 1));
        }
    }
    return {};
}

std::optional<LetterKind> KindOf(std::string type) {
    std::ranges::transform(type, type.begin(), [](unsigned char c) { return std::tolower(c); });
    if (type == "lifedemand") return LetterKind::LifeDemand;
    if (type == "lifegift") return LetterKind::LifeGift;
    if (type == "ticketdemand") return LetterKind::TicketDemand;
    if (type == "ticketgift") return LetterKind::TicketGift;
    return {};
}

std::string DebtOf(const RequestInfo& gift) { return "heart of a friend " + gift.requestID; }
std::string AnswerTo(const RequestInfo& wish) { return "answered " + wish.requestID; }  // is a key

// The player's part is done, only the network hasn't heard of it.
bool IsSettled(const RequestInfo& request) {
    return QXPrefs::HasKey(AnswerTo(request)) || Owed::IsPaid(DebtOf(request));
}

void Say(const std::string& key) {
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = key + ".title", .textKey = key + ".text"});
}

}  // namespace

void MessageCenter::OnBegin() {
    const Handle<MessageCenter> self = *this;
    SocialManager::Instance()->OnReceivedRequests.push_back([self](const SocialManager::Requests& batch) {
        if (self) self->OnReceivedFacebookRequests(batch);
    });
    NotificationCenter::AddListener({this, &MessageCenter::OnLoggedOut}, NotificationType::FB_LoggedOut);
}

void MessageCenter::OnLoggedOut() {
    letters.clear();
    hasReceivedFacebookRequestsOnLaunch = false;
    NotificationCenter::Post(NotificationType::UpdateMessageCenter);
}

std::vector<Letter> MessageCenter::Letters() const {
    std::vector<Letter> waiting = letters;
    std::erase_if(waiting, [this](const Letter& one) { return leaving.contains(one.request.requestID); });
    std::ranges::stable_sort(waiting, {}, &Letter::kind);
    return waiting;
}

int MessageCenter::PendingRequests() const {
    return static_cast<int>(
        std::ranges::count_if(letters, [this](const Letter& one) { return !leaving.contains(one.request.requestID); }));
}

// ---- what arrives

void MessageCenter::OnReceivedFacebookRequests(const SocialManager::Requests& batch) {
    if (!batch) return;
    std::set<std::string_view> held;
    for (const RequestInfo& request : *batch) held.insert(request.requestID);
    const std::size_t answeredElsewhere =
        std::erase_if(letters, [&](const Letter& one) { return !held.contains(one.request.requestID); });

    std::set<std::string> known = leaving;
    for (const Letter& letter : letters) known.insert(letter.request.requestID);
    const std::size_t before = letters.size();
    for (const RequestInfo& request : *batch) {
        if (known.insert(request.requestID).second) Sort(request);
    }
    const bool isFirst = !hasReceivedFacebookRequestsOnLaunch;
    hasReceivedFacebookRequestsOnLaunch = true;
    if (isFirst || answeredElsewhere > 0 || letters.size() != before) {
        NotificationCenter::Post(NotificationType::UpdateMessageCenter);
    }
}

void MessageCenter::Sort(const RequestInfo& request) {
    const std::string type = TypeIn(request.data);
    const std::optional<LetterKind> kind = KindOf(type);
    if (!kind && !type.empty() && type != "multiplayer") Log::Error("Facebook Request not handled ", type);
    if (!kind || IsSettled(request) || !IsWelcome({*kind, request})) return DeleteRequest(request, {});
    letters.push_back({*kind, request});
    if (hasReceivedFacebookRequestsOnLaunch) {
        NotificationCenter::Post(NotificationType::ShowNewFacebookRequestBanner, request);
    }
}

// Tickets are for who stands before the gate, one from each friend.
bool MessageCenter::IsWelcome(const Letter& letter) const {
    if (letter.kind != LetterKind::TicketGift) return true;
    MapViewManager* maps = MapViewManager::Find();
    return maps && maps->Progress().LastUnlockedNodeIndex() == gateNode &&
           std::ranges::none_of(letters, [&letter](const Letter& other) {
               return other.kind == letter.kind && other.request.senderID == letter.request.senderID;
           });
}

// ---- what the player answers

void MessageCenter::Answer(const Letter& letter, const AppRequests::Done& then) {
    const std::string id = letter.request.requestID;
    if (!leaving.insert(id).second) return then(false);  // an earlier tap is on its way
    const Handle<MessageCenter> self = *this;
    const auto finish = [self, id, then](bool isDone) {
        if (self && !isDone) self->leaving.erase(id);
        then(isDone);
    };
    switch (letter.kind) {
        case LetterKind::TicketDemand:
        case LetterKind::LifeDemand:
            return Send(letter, finish);
        case LetterKind::TicketGift:
            return DeleteRequest(letter.request, finish);
        case LetterKind::LifeGift:
            return AcceptLife(letter.request, finish);
    }
}

// From here on the letter is out of the inbox, unless the network keeps it.
void MessageCenter::DeleteRequest(const RequestInfo& request, const AppRequests::Done& then) {
    leaving.insert(request.requestID);
    const Handle<MessageCenter> self = *this;
    SocialManager::Instance()->DeleteRequest(request.requestID, [self, request, then](bool isDeleted) {
        if (!self) return;
        if (isDeleted) {
            self->Strike(request);
            QXPrefs::DeleteKey(AnswerTo(request));
        } else {
            self->leaving.erase(request.requestID);
        }
        if (then) then(isDeleted);
        NotificationCenter::Post(NotificationType::UpdateMessageCenter);
    });
}

void MessageCenter::Strike(const RequestInfo& request) {
    std::erase_if(letters, [&request](const Letter& one) { return one.request == request; });
}

// That it is sent is written down before the network is asked to forget the wish: nobody gets it twice.
void MessageCenter::Send(const Letter& letter, const AppRequests::Done& then) {
    const bool isLife = letter.kind == LetterKind::LifeDemand;
    const RequestInfo request = letter.request;
    const Handle<MessageCenter> self = *this;
    AppRequests::Reply(request, isLife ? "facebook.lifeGiftRequest" : "facebook.ticketGiftRequest",
                       isLife ? "lifegift" : "ticketgift", [self, request, then](bool isSent) {
                           if (isSent) {
                               QXPrefs::SetInt(AnswerTo(request), 1);
                               QXPrefs::Save();
                               if (self) {
                                   self->Strike(request);
                                   self->DeleteRequest(request, {});
                               }
                           }
                           then(isSent);
                       });
}

// Owed before the network is asked to forget the gift: if the game ends in between, the next start pays.
void MessageCenter::AcceptLife(const RequestInfo& request, const AppRequests::Done& then) {
    if (LiveManager::Instance()->IsFull()) {
        Say("ticketGift.livesFull");
        return then(false);
    }
    if (SocialManager::Instance()->IsLoggedIn()) {
        Owed::Add({.id = DebtOf(request),
                   .reason = "heart of a friend",
                   .reward = {.chest = {{{VorlandexInventoryItem::lives, 1}}}}});
    }
    const auto cover = std::make_shared<WaitingCover>();
    DeleteRequest(request, [=](bool isDeleted) {
        cover->Lift();
        if (isDeleted) Owed::Pay(DebtOf(request));
        Analytics::Get().SendEvent(isDeleted ? "Player Accepted Facebook Life" : "Player Accept Facebook Life Failed");
        if (!isDeleted) Say("facebook.lifeAccept.failed");
        then(isDeleted);
    });
}
