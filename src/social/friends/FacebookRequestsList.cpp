/*
 * Shows the inbox's letters as rows of a long list and lets each be answered there. It works on
 * its own copy of them, emptied and refilled at each opening; while it is open, letters are only
 * appended, so a row's index keeps pointing at the same entry. A tap in Answer moves the entry
 * from AtRest to InProgress and hands the letter to MessageCenter. The reply comes back to Finish,
 * which settles the stage and lets hearts fly.
 */
#include "social/friends/FacebookRequestsList.h"

#include <algorithm>
#include <limits>
#include <set>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/object/World.h"
#include "player/inventory/LiveManager.h"
#include "player/inventory/LivesCounterUI.h"
#include "ui/sound/SoundManager.h"

REGISTER(FacebookRequestsList);

namespace {

constexpr const char* heart = "powerUpIcon_lives";

}  // namespace

void FacebookRequestsList::Describe(Class<FacebookRequestsList>& c) {
    c.Field("list", &FacebookRequestsList::list);
    c.Field("none", &FacebookRequestsList::none);
    c.Field("hearts", &FacebookRequestsList::hearts);
}

void FacebookRequestsList::OnEnable() {
    NotificationCenter::AddListener({this, &FacebookRequestsList::TakeNewLetters},
                                    NotificationType::UpdateMessageCenter);
    entries.clear();
    list->Show(0, [this](Object& row, int index) { Fill(row, index); });
    TakeNewLetters();
    Start(LetRowsIn());
}

void FacebookRequestsList::OnDisable() {
    NotificationCenter::RemoveListener({this, &FacebookRequestsList::TakeNewLetters},
                                       NotificationType::UpdateMessageCenter);
}

// Those that come while it is open lie below the others: nothing moves under the finger.
void FacebookRequestsList::TakeNewLetters() {
    const MessageCenter* inbox = MessageCenter::Find();
    std::vector<Letter> letters = inbox ? inbox->Letters() : std::vector<Letter>();
    // The views point into the strings of entries, so the set has to be done with before the
    // push_back below can move them. With a and b in entries and a, b, c in the inbox, only c is
    // left to append.
    std::set<std::string_view> known;
    for (const Entry& entry : entries) known.insert(entry.letter.request.requestID);
    std::erase_if(letters, [&known](const Letter& one) { return known.contains(one.request.requestID); });
    for (Letter& letter : letters) entries.push_back({std::move(letter)});
    none->SetActive(entries.empty());
    // The letters have been moved out, but the vector keeps its size, so empty() still tells
    // whether there was anything new.
    if (!letters.empty()) list->Lengthen(static_cast<int>(entries.size()));
}

void FacebookRequestsList::Fill(Object& row, int index) {
    // While the rows drop in, only those below arrived can be seen: with arrived at 2, rows 0 and
    // 1.
    row.SetActive(index < arrived);
    auto& item = *row.Get<MessageCenterItem>();
    item.SetNumber(index + 1);
    item.PutAt(list->PlaceOf(index));
    item.onButton = [this, index] { Answer(index); };
    item.SetData(entries[index].letter, entries[index].stage);
}

// From top to bottom, each with a soft tap. What isn't in sight needs no entrance.
Routine FacebookRequestsList::LetRowsIn() {
    constexpr float between = 0.05f;
    arrived = 0;
    co_await Seconds(between);
    while (Object* row = list->RowOf(arrived)) {
        // The count goes up before Refresh gets the old index, so Fill finds index < arrived and
        // switches the row on in time for DropIn.
        list->Refresh(arrived++);
        row->Get<MessageCenterItem>()->DropIn();
        SoundManager::Play(SoundEvent::DropTile, 0.2f);
        co_await Seconds(between);
    }
    // From here on index < arrived holds for every row, also for letters that come later. The loop
    // then refreshes those that the entrance didn't reach, beginning with the first one that had
    // no row.
    int next = std::exchange(arrived, std::numeric_limits<int>::max());
    for (; next < std::ssize(entries); ++next) list->Refresh(next);
}

void FacebookRequestsList::Answer(int index) {
    Entry& entry = entries[index];
    // A second tap while the reply is pending, or after it is done, sends nothing.
    if (entry.stage != LetterStage::AtRest) return;
    entry.stage = LetterStage::InProgress;
    list->Refresh(index);
    // The reply may come when the list is gone, hence the handle. The request is copied because
    // entries may have been emptied or have grown by then.
    const Handle<FacebookRequestsList> self = *this;
    const RequestInfo request = entry.letter.request;
    MessageCenter::Instance()->Answer(entry.letter, [self, request](bool isDone) {
        if (self) self->Finish(request, isDone);
    });
}

void FacebookRequestsList::Finish(const RequestInfo& request, bool isDone) {
    // Looked up by request instead of by index, as the list may have been opened anew since the
    // tap. After a failure the letter is AtRest again and can be tapped once more.
    const auto entry = std::ranges::find(entries, request, [](const Entry& one) { return one.letter.request; });
    if (entry == entries.end()) return;
    entry->stage = isDone ? LetterStage::Done : LetterStage::AtRest;
    const int index = static_cast<int>(entry - entries.begin());
    // The stage is kept even if the row is out of sight; just the refresh and the effects are left
    // out.
    const Object* row = Host().IsActive() ? list->RowOf(index) : nullptr;
    if (!row) return;
    list->Refresh(index);
    const auto& item = *row->Get<MessageCenterItem>();
    if (entry->letter.kind == LetterKind::LifeGift) {
        auto* counter = World::FindFirst<LivesCounterUI>();
        if (isDone) {
            Start(FlyToCounter(item.PlaceOfButton()));
        } else if (counter && LiveManager::Instance()->IsFull()) {
            counter->Shake();
        }
    } else if (isDone && entry->letter.kind == LetterKind::LifeDemand) {
        hearts->Spawn(item.PlaceOfButton(), item.PlaceOfPortrait(), heart, 1, 1);
    }
}

Routine FacebookRequestsList::FlyToCounter(Vec2 from) {
    const Handle<LivesCounterUI> counter = World::FindFirst<LivesCounterUI>();
    if (!counter) co_return;
    hearts->Spawn(from, counter->Host().WorldPosition(), heart, 1, 1);
    // The counter swells once no heart of this spawner is in the air. It is checked again because
    // it may have vanished during the wait.
    co_await Until([this] { return hearts->FlyingCount() == 0; });
    if (counter) counter->Swell();
}
