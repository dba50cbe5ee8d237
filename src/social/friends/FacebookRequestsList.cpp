#include "social/friends/FacebookRequestsList.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "player/inventory/LiveManager.h"
#include "player/inventory/LivesCounterUI.h"
#include "ui/sound/SoundManager.h"

static const Registered<FacebookRequestsList> registered("FacebookRequestsList");

namespace {

constexpr float step = 178;   // from letter to letter
constexpr float first = 110;  // from the upper edge to the middle of the first
constexpr float last = 104;   // from the middle of the last to the lower edge
constexpr int nothing = -1;
constexpr const char* heart = "powerUpIcon_lives";

}  // namespace

void FacebookRequestsList::Describe(Class<FacebookRequestsList>& c) {
    c.Field("window", &FacebookRequestsList::window);
    c.Field("scroll", &FacebookRequestsList::scroll);
    c.Field("rows", &FacebookRequestsList::rows);
    c.Field("none", &FacebookRequestsList::none);
    c.Field("hearts", &FacebookRequestsList::hearts);
}

void FacebookRequestsList::OnEnable() {
    NotificationCenter::AddListener({this, &FacebookRequestsList::TakeNewLetters},
                                    NotificationType::UpdateMessageCenter);
    entries.clear();
    TakeNewLetters();
    for (const auto& item : items) item->Host().SetActive(false);
    std::ranges::fill(shown, nothing);
    arrived = 0;
    height = 0;
    scroll->SetProgress(0);
}

void FacebookRequestsList::OnDisable() {
    NotificationCenter::RemoveListener({this, &FacebookRequestsList::TakeNewLetters},
                                       NotificationType::UpdateMessageCenter);
}

// Those that come while it is open lie below the others: nothing moves under the finger.
void FacebookRequestsList::TakeNewLetters() {
    const MessageCenter* inbox = MessageCenter::Find();
    std::vector<Letter> letters = inbox ? inbox->Letters() : std::vector<Letter>();
    std::set<std::string_view> known;
    for (const Entry& entry : entries) known.insert(entry.letter.request.requestID);
    std::erase_if(letters, [&known](const Letter& one) { return known.contains(one.request.requestID); });
    const int before = static_cast<int>(entries.size());
    for (Letter& letter : letters) entries.push_back({std::move(letter)});
    none->SetActive(entries.empty());
    if (letters.empty()) return;
    std::ranges::replace_if(
        shown, [before](int index) { return index >= before; }, nothing);  // were rows without one
    height = 0;
}

void FacebookRequestsList::OnLateUpdate() {
    if (window->clipSize.y != height) Arrange();
    ShowVisible();
}

void FacebookRequestsList::Arrange() {
    height = window->clipSize.y;
    window->Host().Get<TouchArea>()->size = window->clipSize;
    rows->SetPosition({0, height / 2 - first});
    const float length = first + step * (static_cast<float>(entries.size()) - 1) + last;
    scroll->reach = {0, std::max(0.0f, length - height)};
    const int fitting = static_cast<int>(height / step) + 2;
    if (fitting > needed) {
        needed = fitting;
        shown.assign(needed, nothing);  // each has another entry now
    }
    if (arrived < needed && !arrival.IsRunning()) arrival = Start(LetRowsIn());
}

// From top to bottom, each with a soft tap. So no frame makes more than one.
Routine FacebookRequestsList::LetRowsIn() {
    while (arrived < needed) {
        co_await Seconds(0.05f);
        ++arrived;
        ShowVisible();
        if (arrived > std::ssize(entries)) continue;
        ItemOf(arrived - 1).DropIn();
        SoundManager::Play(SoundEvent::DropTile, 0.2f);
    }
}

void FacebookRequestsList::ShowVisible() {
    const float scrolled = scroll->content->Position().y;
    const int top = std::max(0, static_cast<int>(std::floor((scrolled - first + step / 2) / step)));
    for (int index = top; index < top + arrived; ++index) {
        int& known = shown[index % needed];
        if (known == index) continue;
        known = index;
        ShowEntry(index);
    }
}

MessageCenterItem& FacebookRequestsList::ItemOf(int index) {
    const std::size_t number = index % needed;
    while (items.size() <= number) {
        items.emplace_back(Template::Make("social/Letter", rows.Get())->Get<MessageCenterItem>());
    }
    return *items[number];
}

void FacebookRequestsList::ShowEntry(int index) {
    const bool exists = index < std::ssize(entries);
    if (!exists && index % needed >= std::ssize(items)) return;
    MessageCenterItem& item = ItemOf(index);
    item.Host().SetActive(exists);
    if (!exists) return;
    item.SetNumber(index + 1);
    item.PutAt({0, -step * static_cast<float>(index)});
    item.onButton = [this, index] { Answer(index); };
    item.SetData(entries[index].letter, entries[index].stage);
}

void FacebookRequestsList::Answer(int index) {
    Entry& entry = entries[index];
    if (entry.stage != LetterStage::AtRest) return;
    entry.stage = LetterStage::InProgress;
    ShowEntry(index);
    const Handle<FacebookRequestsList> self = *this;
    const RequestInfo request = entry.letter.request;
    MessageCenter::Instance()->Answer(entry.letter, [self, request](bool isDone) {
        if (self) self->Finish(request, isDone);
    });
}

void FacebookRequestsList::Finish(const RequestInfo& request, bool isDone) {
    const auto entry = std::ranges::find(entries, request, [](const Entry& one) { return one.letter.request; });
    if (entry == entries.end()) return;
    entry->stage = isDone ? LetterStage::Done : LetterStage::AtRest;
    const int index = static_cast<int>(entry - entries.begin());
    if (!Host().IsActive() || needed == 0 || shown[index % needed] != index) return;
    ShowEntry(index);
    const MessageCenterItem& item = ItemOf(index);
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
    co_await Until([this] { return hearts->FlyingCount() == 0; });
    if (counter) counter->Swell();
}
