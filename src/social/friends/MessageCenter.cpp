/*
 * Turns the requests that the social network holds into letters, counts them, and carries out the
 * player's answers. A batch enters through OnReceivedFacebookRequests, which drops the letters
 * missing from it and hands unknown ones to Sort; Answer later leads to Give for wishes and to
 * Delete for gifts. The vector letters holds what is known, while leaving holds the ids under way,
 * which the counts and Letters skip. Answers to wishes are noted in the preferences and hearts in
 * Owed before the network is asked, so that a later run can go on from there.
 */
#include "social/friends/MessageCenter.h"

#include <algorithm>
#include <optional>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "map/MapViewManager.h"
#include "map/menu/NewInfoBar.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/LiveManager.h"
#include "player/inventory/Owed.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "services/news/NewsScreen.h"
#include "social/account/FacebookHelper.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/dialogs/WaitingCover.h"

REGISTER(MessageCenter);

using Quorvane::SocialAnswer;

namespace {

constexpr int gateNode = 40;  // where tickets are good for something

// "type=lifegift,answers=17" gives "lifegift" for "type"; empty where it doesn't say.
std::string ValueIn(std::string_view data, std::string_view key) {
    // Each round cuts off one pair and its comma. The last pair has no comma behind it, so min
    // stops remove_prefix from going past the end: with "answers=17" left, 10 characters go and
    // not 11.
    while (!data.empty()) {
        const std::string_view pair = data.substr(0, data.find(','));
        data.remove_prefix(std::min(pair.size() + 1, data.size()));
        const std::size_t middle = pair.find('=');
        // A pair must have exactly one "=". "type=a=b" is passed over because its first and last
        // "=" differ, and a bare "type" because it has none.
        if (pair.substr(0, middle) == key && middle == pair.rfind('=') && middle != pair.npos) {
            return std::string(pair.substr(middle + 1));
        }
    }
    return {};
}

std::optional<LetterKind> KindOf(std::string_view text) {
    const std::string type = ToLower(text);
    if (type == "lifedemand") return LetterKind::LifeDemand;
    if (type == "lifegift") return LetterKind::LifeGift;
    if (type == "ticketdemand") return LetterKind::TicketDemand;
    if (type == "ticketgift") return LetterKind::TicketGift;
    return {};
}

bool IsWish(LetterKind kind) { return kind == LetterKind::LifeDemand || kind == LetterKind::TicketDemand; }
bool IsAboutLives(LetterKind kind) { return kind == LetterKind::LifeDemand || kind == LetterKind::LifeGift; }

// A friend's game that was interrupted may send the same gift again, as another letter.
std::string NameOfGift(const RequestInfo& gift) {
    // Sender 5 with "answers=17" gives "5 for 17" whichever letter brings it, so both copies share
    // one debt. A gift that answers no wish has only its own id to go by.
    const std::string wish = ValueIn(gift.data, "answers");
    return wish.empty() ? gift.requestID : Text(gift.senderID, " for ", wish);
}
std::string DebtOf(const RequestInfo& gift) { return "heart of a friend " + NameOfGift(gift); }

// How far the answer to a wish has come.
enum class Progress { None, Begun, Sent };
constexpr std::string_view progressKey = "answer to ";

// The enum values are stored as plain numbers, so their order must stay. None is stored as no key
// at all and relies on a missing key being read as 0.
Progress ProgressOf(const RequestInfo& wish) {
    return static_cast<Progress>(QXPrefs::GetInt(Text(progressKey, wish.requestID)));
}
void Remember(const RequestInfo& wish, Progress progress) {
    const std::string key = Text(progressKey, wish.requestID);
    progress == Progress::None ? QXPrefs::DeleteKey(key) : QXPrefs::SetInt(key, static_cast<int>(progress));
    QXPrefs::Save();
}

// The game ended after the network had forgotten a wish, and before it heard so.
void ForgetAnswersToLettersThatAreGone(const std::vector<RequestInfo>& held) {
    for (const std::string& key : Preferences::Keys(progressKey)) {
        const std::string_view id = std::string_view(key).substr(progressKey.size());
        if (std::ranges::find(held, id, &RequestInfo::requestID) == held.end()) QXPrefs::DeleteKey(key);
    }
}

// The player's part is done, only the network hasn't heard of it.
bool IsSettled(const Letter& letter) {
    // Sort sends a settled letter straight to Delete, so neither the reply nor the payment is
    // repeated.
    return IsWish(letter.kind) ? ProgressOf(letter.request) == Progress::Sent : Owed::IsPaid(DebtOf(letter.request));
}

void TellOfChange() { NotificationCenter::Post(NotificationType::UpdateMessageCenter); }

}  // namespace

std::optional<Letter> MessageCenter::Read(const RequestInfo& request) {
    const auto kind = KindOf(ValueIn(request.data, "type"));
    return kind ? std::optional(Letter{*kind, request}) : std::nullopt;
}

void MessageCenter::RequestLives() { AppRequests::RequestLives(); }

void MessageCenter::OnBegin() {
    Port<FriendsPort>::Register(this);
    // The callback isn't taken off SocialManager's list in OnDestroy, so it holds a Handle that it
    // can test, not a bare pointer.
    const Handle<MessageCenter> self = *this;
    SocialManager::Instance()->OnReceivedRequests.push_back([self](const SocialManager::Requests& batch) {
        if (self) self->OnReceivedFacebookRequests(batch);
    });
    NotificationCenter::AddListener({this, &MessageCenter::OnLoggedOut}, NotificationType::FB_LoggedOut);
}

void MessageCenter::OnDestroy() {
    if (IsTheInstance()) Port<FriendsPort>::Register(nullptr);
}

void MessageCenter::OnLoggedOut() {
    letters.clear();
    hasReceivedFacebookRequestsOnLaunch = false;
    TellOfChange();
}

std::vector<Letter> MessageCenter::Letters() const {
    std::vector<Letter> waiting = letters;
    std::erase_if(waiting, [this](const Letter& one) { return leaving.contains(one.request.requestID); });
    // Stable, so that letters of one kind keep the order in which they came: heart A, wish for a
    // heart B, heart C become B, A, C.
    std::ranges::stable_sort(waiting, {}, &Letter::kind);
    return waiting;
}

bool MessageCenter::Holds(const RequestInfo& request) const {
    return std::ranges::find(letters, request, &Letter::request) != letters.end() &&
           !leaving.contains(request.requestID);
}

template <class Condition>
int MessageCenter::Count(const Condition& counts) const {
    return static_cast<int>(std::ranges::count_if(
        letters, [&](const Letter& one) { return counts(one.kind) && !leaving.contains(one.request.requestID); }));
}

int MessageCenter::PendingRequests() const {
    return Count([](LetterKind) { return true; });
}
int MessageCenter::PendingLives() const { return Count(IsAboutLives); }
int MessageCenter::Hearts() const {
    return Count([](LetterKind kind) { return kind == LetterKind::LifeGift; });
}

// ---- what opens it

Feature MessageCenter::AsFeature() {
    return {.name = "messageCenter", .open = Open, .greet = [](int daysUnplayed) {
                MessageCenter* inbox = Find();
                if (!inbox || daysUnplayed <= 0) return;
                // The greeting and the first batch may come in either order, and the later one
                // opens the inbox. If the batch is still missing, the flag waits for it.
                inbox->opensToday = true;
                if (inbox->hasReceivedFacebookRequestsOnLaunch) inbox->OpenOnceToday();
            }};
}

void MessageCenter::Open() {
    NewInfoBar::Open(MenuScreen::News);
    auto* page = World::FindFirst<NewsScreen>();
    if (page && page->Host().IsActive()) page->OnSocialTabClickedMsg();
}

// The letters arrive some seconds after the start. Whoever plays by then sees the red number on the map.
void MessageCenter::OpenOnceToday() {
    const bool isPlaying = Port<ScreenFlowPort>::Get().CurrentState() == MenuState::Playing;
    WindowsManager* windows = WindowsManager::Find();
    // The exchange stands first, so the chance of the day is used up even where the inbox is empty
    // or a level is being played.
    if (!std::exchange(opensToday, false) || PendingRequests() == 0 || isPlaying || !windows) return;
    const auto open = [self = Handle(this)] {
        // The step may run long after it was queued, when the letters have been answered or this
        // object is gone, so both are tested again.
        if (!self || self->PendingRequests() == 0) return false;
        Open();
        return true;
    };
    windows->AddStepAfterLevel(open, Urgency::News);
}

// ---- what arrives

void MessageCenter::OnReceivedFacebookRequests(const SocialManager::Requests& batch) {
    // No answer must not pass for an empty list: every letter would be dropped as answered
    // elsewhere, and the hearts among them would go to Owed::Pay.
    if (!batch) return;
    const std::size_t answeredElsewhere = LetGoOfThoseAnsweredElsewhere(*batch);
    std::set<std::string_view> known(leaving.begin(), leaving.end());
    for (const Letter& letter : letters) known.insert(letter.request.requestID);
    std::vector<const RequestInfo*> newcomers;
    for (const RequestInfo& request : *batch) {
        // The insert also catches an id that comes twice in one batch: with 1 known, a batch of 1,
        // 2, 2 yields a single newcomer. They are gathered before any is sorted, because known
        // holds views into letters, which Sort may reallocate.
        if (known.insert(request.requestID).second) newcomers.push_back(&request);
    }
    const std::size_t before = letters.size();
    for (const RequestInfo* request : newcomers) Sort(*request);
    // Set only after the sorting, since Sort shows a banner for a new letter once this flag is
    // true. The letters of the first batch thus come without banners.
    const bool isFirst = !std::exchange(hasReceivedFacebookRequestsOnLaunch, true);
    if (isFirst || answeredElsewhere > 0 || letters.size() != before) TellOfChange();
    if (!isFirst) return;
    ForgetAnswersToLettersThatAreGone(*batch);
    OpenOnceToday();
}

// A heart whose taking was confirmed by nobody is paid now: it has left the network.
std::size_t MessageCenter::LetGoOfThoseAnsweredElsewhere(const std::vector<RequestInfo>& held) {
    std::set<std::string_view> ids;
    for (const RequestInfo& request : held) ids.insert(request.requestID);
    return std::erase_if(letters, [&ids](const Letter& letter) {
        if (ids.contains(letter.request.requestID)) return false;
        if (letter.kind == LetterKind::LifeGift) Owed::Pay(DebtOf(letter.request));
        return true;
    });
}

void MessageCenter::Sort(const RequestInfo& request) {
    const std::optional<Letter> letter = Read(request);
    if (!letter) {
        const std::string type = ValueIn(request.data, "type");
        if (!type.empty() && type != "multiplayer") Log::Error("Facebook Request not handled ", type);
    }
    // What the player won't see is deleted at the network, or later batches would bring it again.
    // If that fails, Delete releases the id and the next batch leads to another try.
    if (!letter || IsSettled(*letter) || !IsWelcome(*letter)) return Delete(request);
    // The player has already answered this wish, but the outcome was never noted, so it is sent
    // again without asking. Only a failure puts it into the inbox, after Give has cleared the note
    // and released the id.
    if (IsWish(letter->kind) && ProgressOf(request) == Progress::Begun) {
        return Give(*letter, [self = Handle(this), letter = *letter](bool isSent) {
            if (isSent || !self) return;
            self->letters.push_back(letter);  // the player decides anew
            TellOfChange();
        });
    }
    letters.push_back(*letter);
    if (hasReceivedFacebookRequestsOnLaunch) {
        NotificationCenter::Post(NotificationType::ShowNewFacebookRequestBanner, request);
    }
}

// The same heart doesn't come twice. Tickets are for who stands before the gate, one from each friend.
bool MessageCenter::IsWelcome(const Letter& letter) const {
    const auto holds = [this, &letter](const auto& isSame) {
        return std::ranges::any_of(letters, [&](const Letter& other) {
            return other.kind == letter.kind && isSame(other.request, letter.request);
        });
    };
    if (letter.kind == LetterKind::LifeGift) {
        // Compares sender and data but not the id, since a repeated gift has a new one. The search
        // covers letters under way too, so a heart that is just being accepted still keeps its
        // twin out.
        return ValueIn(letter.request.data, "answers").empty() ||
               !holds([](const RequestInfo& a, const RequestInfo& b) {
                   return a.senderID == b.senderID && a.data == b.data;
               });
    }
    if (letter.kind != LetterKind::TicketGift) return true;
    MapViewManager* maps = MapViewManager::Find();
    // Only a player exactly at the gate gets the ticket; at node 39 or 41, or without a map, it is
    // refused and Sort deletes it.
    return maps && maps->Progress().LastUnlockedNodeIndex() == gateNode &&
           !holds([](const RequestInfo& a, const RequestInfo& b) { return a.senderID == b.senderID; });
}

// ---- what the player answers

void MessageCenter::Answer(const Letter& letter, const Done& then) {
    const std::string id = letter.request.requestID;
    if (!leaving.insert(id).second) return then(false);  // an earlier tap is on its way
    const auto finish = [self = Handle(this), id, then](bool isDone) {
        // Needed for failures that come before Delete or Give, such as full lives. Where those
        // have released the id already, erasing it again does nothing.
        if (self && !isDone) self->leaving.erase(id);
        then(isDone);
        TellOfChange();
    };
    switch (letter.kind) {
        case LetterKind::TicketDemand:
        case LetterKind::LifeDemand:
            return Send(letter, finish);
        case LetterKind::TicketGift:
            return Delete(letter.request, [finish](const SocialAnswer& answer) { finish(answer.error.empty()); });
        case LetterKind::LifeGift:
            return AcceptLife(letter.request, finish);
    }
}

// From here on the letter is out of the inbox, unless the network keeps it.
void MessageCenter::Delete(const RequestInfo& request, const Quorvane::SocialNetwork::Then& then) {
    leaving.insert(request.requestID);
    SocialManager::Instance()->DeleteRequest(request.requestID,
                                             [self = Handle(this), request, then](const SocialAnswer& answer) {
                                                 // With the inbox gone, then isn't called either.
                                                 // AcceptLife counts on this when it uses self
                                                 // unchecked in its callback.
                                                 if (!self) return;
                                                 if (answer.error.empty()) {
                                                     self->Strike(request);
                                                     Remember(request, Progress::None);
                                                 } else {
                                                     self->leaving.erase(request.requestID);
                                                 }
                                                 if (then) then(answer);
                                             });
}

void MessageCenter::Strike(const RequestInfo& request) {
    std::erase_if(letters, [&request](const Letter& one) { return one.request == request; });
}

void MessageCenter::Send(const Letter& letter, const Done& then) {
    const std::string text = IsAboutLives(letter.kind) ? "facebook.lifeGiftRequest" : "facebook.ticketGiftRequest";
    const auto cover = std::make_shared<WaitingCover>();
    Give(letter, [=](bool isSent) {
        cover->Lift();
        ModalDialogsManager::Say(text + (isSent ? ".success" : ".failed"));
        then(isSent);
    });
}

// Interrupted anywhere, it is begun anew by the next run.
void MessageCenter::Give(const Letter& letter, const Done& then) {
    const bool isLife = IsAboutLives(letter.kind);
    const RequestInfo wish = letter.request;
    leaving.insert(wish.requestID);
    // Noted before the reply leaves: if the run ends now, Sort finds Begun in the next one and
    // sends again. After Sent it only deletes the wish, so the friend isn't answered twice.
    Remember(wish, Progress::Begun);
    AppRequests::Reply(wish, isLife ? "facebook.lifeGiftRequest" : "facebook.ticketGiftRequest",
                       isLife ? "lifegift" : "ticketgift", [self = Handle(this), wish, then](bool isSent) {
                           Remember(wish, isSent ? Progress::Sent : Progress::None);
                           if (self && isSent) {
                               self->Strike(wish);
                               // Struck beforehand, because the wish is fulfilled whether or not
                               // the deletion succeeds. If it fails, a later batch brings the wish
                               // back to Sort, which sees Sent and deletes it again.
                               self->Delete(wish);
                           } else if (self) {
                               self->leaving.erase(wish.requestID);
                           }
                           then(isSent);
                       });
}

// Owed before the network is asked to forget the gift: if the game or the power ends in between, the next start pays.
void MessageCenter::AcceptLife(const RequestInfo& gift, const Done& then) {
    if (LiveManager::Instance()->IsFull()) {
        ModalDialogsManager::Say("ticketGift.livesFull");
        return then(false);
    }
    const auto finish = [then](bool isPaid) {
        Analytics::Get().SendEvent(isPaid ? "Player Accepted Facebook Life" : "Player Accept Facebook Life Failed");
        if (!isPaid) ModalDialogsManager::Say("facebook.lifeAccept.failed");
        then(isPaid);
    };
    if (!SocialManager::Instance()->IsLoggedIn()) return finish(false);
    const std::string debt = DebtOf(gift);
    // The result decides whether the debt may be cancelled below. One left by an earlier try must
    // stay, as the network may have let go of the gift since.
    const bool isFirstTry = Owed::Add(
        {.id = debt, .reason = "heart of a friend", .reward = {.chest = {{{VorlandexInventoryItem::lives, 1}}}}});
    if (!Preferences::SaveForGood()) {
        if (isFirstTry) Owed::Cancel(debt);
        return finish(false);
    }
    const auto cover = std::make_shared<WaitingCover>();
    const auto end = [=] {
        cover->Lift();
        finish(Owed::IsPaid(debt));
    };
    Delete(gift, [self = Handle(this), debt, isFirstTry, end](const SocialAnswer& answer) {
        // A lost answer doesn't tell whether the gift was deleted, so the list is fetched anew. If
        // the gift is missing there, LetGoOfThoseAnsweredElsewhere pays; if it is still held, the
        // debt stays open and end reports a failure.
        if (answer.isLost) return self->LookWhetherItIsGone(end);
        const bool isRefused = !answer.error.empty();
        // On a repeated try a refusal doesn't cancel: the earlier try may itself have removed the
        // gift, so the heart is still due and gets paid.
        if (isRefused && isFirstTry) Owed::Cancel(debt);  // another device has taken it
        Owed::Pay(debt);
        end();
    });
}

// Who lost the answer can still see what lies in the inbox.
void MessageCenter::LookWhetherItIsGone(const std::function<void()>& then) {
    SocialManager::Instance()->GetRequests([self = Handle(this), then](const SocialManager::Requests& batch) {
        // Without this object the list is ignored, but then runs all the same, since it lifts the
        // waiting cover.
        if (self) self->OnReceivedFacebookRequests(batch);
        then();
    });
}
