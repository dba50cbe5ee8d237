#include "social/friends/FacebookRequestsList.h"

#include <algorithm>
#include <cmath>

#include "core/tween/MyTween.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "player/inventory/LivesCounterUI.h"

static const Registered<FacebookRequestsList> registered("FacebookRequestsList");

namespace {

constexpr float step = 184;   // from letter to letter
constexpr float first = 112;  // from the upper edge to the middle of the first
constexpr float last = 104;   // from the middle of the last to the lower edge
constexpr int nothing = -1;

}  // namespace

void FacebookRequestsList::Describe(Class<FacebookRequestsList>& c) {
    c.Field("window", &FacebookRequestsList::window);
    c.Field("scroll", &FacebookRequestsList::scroll);
    c.Field("rows", &FacebookRequestsList::rows);
    c.Field("none", &FacebookRequestsList::none);
    c.Field("hearts", &FacebookRequestsList::hearts);
}

void FacebookRequestsList::OnEnable() {
    entries.clear();
    if (const MessageCenter* inbox = MessageCenter::Find()) {
        for (const Letter& letter : inbox->Letters()) entries.push_back({letter});
    }
    none->SetActive(entries.empty());
    std::ranges::fill(shown, nothing);
    height = 0;
    Start(DropIn());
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
    const int needed = std::min(static_cast<int>(height / step) + 2, static_cast<int>(entries.size()));
    while (std::ssize(items) < needed) AddRow();
}

void FacebookRequestsList::AddRow() {
    Object* row = Template::Make("social/Letter", rows.Get());
    items.emplace_back(row->Get<MessageCenterItem>());
    shown.assign(items.size(), nothing);  // each has another entry now
}

void FacebookRequestsList::ShowVisible() {
    const int count = static_cast<int>(items.size());
    const float scrolled = scroll->content->Position().y;
    const int top = std::max(0, static_cast<int>(std::floor((scrolled - first + step / 2) / step)));
    for (int index = top; index < top + count; ++index) {
        int& known = shown[index % count];
        if (known == index) continue;
        known = index;
        ShowEntry(index);
    }
}

void FacebookRequestsList::ShowEntry(int index) {
    MessageCenterItem& item = *items[index % items.size()];
    const bool exists = index < std::ssize(entries);
    item.Host().SetActive(exists);
    if (!exists) return;
    item.SetNumber(index + 1);
    item.Host().SetPosition({0, -step * static_cast<float>(index)});
    item.onButton = [this, index] { Answer(index); };
    item.SetData(entries[index].letter, entries[index].stage);
}

// From top to bottom.
Routine FacebookRequestsList::DropIn() {
    scroll->SetProgress(0);
    window->alpha = 0;
    co_await NextFrame();
    window->alpha = 1;
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (!items[i]->Host().IsActive()) continue;
        const Vec2 place = items[i]->Host().Position();
        items[i]->Host().SetPosition(place + Vec2{0, 140});
        MyTween::MoveTo(*items[i], place, 0.3f,
                        {.delay = 0.05f * static_cast<float>(shown[i]),
                         .ease = Ease::easeOutBack,
                         .coordinateSystem = CoordinateSystem::Local});
    }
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
    if (items.empty() || shown[index % items.size()] != index) return;
    ShowEntry(index);
    if (!isDone || !Host().IsActive()) return;
    const MessageCenterItem& item = *items[index % items.size()];
    const auto* counter = World::FindFirst<LivesCounterUI>();
    if (entry->letter.kind == LetterKind::LifeDemand) {
        hearts->Spawn(item.PlaceOfButton(), item.PlaceOfPortrait(), "powerUpIcon_lives", 1, 1);
    } else if (entry->letter.kind == LetterKind::LifeGift && counter) {
        hearts->Spawn(item.PlaceOfButton(), counter->Host().WorldPosition(), "powerUpIcon_lives", 1, 1);
    }
}
