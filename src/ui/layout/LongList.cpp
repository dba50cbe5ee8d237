/*
 * Shows a long list through a small pool of rows. Show and Lengthen set the number of entries,
 * Arrange turns step, margin and window size into the place of the first row and the way the view
 * can go, and each late update makes missing rows and then gives rows that came free to the
 * entries now in sight. The vectors made and shown grow together, and shown remembers which entry
 * a row holds, so an unchanged row isn't filled again. Step must not be zero, as its length is a
 * divisor throughout.
 */
#include "ui/layout/LongList.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/Template.h"
#include "ui/text/Localization.h"

REGISTER(LongList);

namespace {

constexpr int nothing = -1;

}  // namespace

void LongList::Describe(Class<LongList>& c) {
    c.Field("window", &LongList::window);
    c.Field("rows", &LongList::rows);
    c.Field("row", &LongList::row);
    c.Field("step", &LongList::step);
    c.Field("margin", &LongList::margin);
}

Vec2 LongList::Step() const { return Localization::ReadsFromTheRight() ? step : Vec2{-step.x, step.y}; }
float LongList::Length() const { return std::abs(IsAcross() ? step.x : step.y); }

void LongList::Show(int newCount, Fill newFill) {
    count = newCount;
    fill = std::move(newFill);
    // Forgets what the rows hold, so that ShowVisible fills them anew even where the same index
    // stays in place.
    std::ranges::fill(shown, nothing);
    Arrange();
    window->Host().Get<ScrollView>()->SetProgress(0);
    for (const Handle<Object>& one : made) one->SetActive(false);
    // Runs at once rather than at the next late update, so the first rows are there in this frame.
    // With a count of 0 fill isn't called, which is why Clear may pass an empty one.
    OnLateUpdate();
}

void LongList::Lengthen(int newCount) {
    const int before = std::exchange(count, newCount);
    // With 10 entries, rows for 10 and 11 may already be recorded in shown, though inactive.
    // Unless they are forgotten here, ShowVisible takes them as done and the new entries stay
    // hidden.
    std::ranges::replace_if(
        shown, [before](int index) { return index >= before; }, nothing);  // were rows without an entry
    Arrange();
}

float LongList::Whole() const { return 2 * margin + Length() * static_cast<float>(count); }

// The first row lies at the edge of the window, the way ends where the last one has come in. A few that stand side by
// side share the middle.
void LongList::Arrange() {
    room = Room();
    window->Host().Get<TouchArea>()->size = window->clipSize;
    // A unit vector along the list that carries the sign of Step, so the lengths below can stay
    // positive.
    const Vec2 direction = Step() / Length();
    const float edge = IsAcross() ? std::max(0.0f, (room - Whole()) / 2) : 0;
    // Measured from the middle of the window to the middle of row 0. With room 600, steps of 100,
    // margin 10 and no edge that is 10 + 50 - 300 = -240.
    rows->SetPosition(direction * (edge + margin + Length() / 2 - room / 2));
    // The content moves against the direction of the list. 20 such rows take 2020, so the reach is
    // 1420 long; a list that fits gets 0.
    window->Host().Get<ScrollView>()->reach = direction * -std::max(0.0f, Whole() - room);
}

void LongList::ScrollTo(int index) {
    // The progress at which the entry lies in the middle of the window. In the same list entry 5
    // wants 10 + 550 - 300 = 260 of 1420, about 0.18; the clamp keeps entries near the ends from
    // pulling the list too far.
    const float wanted = margin + Length() * (static_cast<float>(index) + 0.5f) - room / 2;
    const float way = Whole() - room;
    if (way > 0) window->Host().Get<ScrollView>()->SetProgress(std::clamp(wanted / way, 0.0f, 1.0f));
}

void LongList::OnLateUpdate() {
    if (Room() != room) Arrange();
    MakeRows();
    ShowVisible();
}

void LongList::MakeRows() {
    constexpr int aFrame = 2;
    // Two more than fit whole, since a row may be cut at both ends: 650 / 100 gives 6 + 2 = 8.
    const int needed = std::min(count, static_cast<int>(room / Length()) + 2);
    for (int i = 0; i < aFrame && std::ssize(made) < needed; ++i) {
        Object* one = Template::Make(row, rows.Get());
        // The next late update tries again, as made is still too short.
        if (!one) return;
        made.emplace_back(one);
        shown.push_back(nothing);
    }
}

int LongList::FirstVisible() const {
    const ScrollView& view = *window->Host().Get<ScrollView>();
    // A step along one axis leaves the other part of reach at 0, so the sum is its length. At
    // progress 0.3 of 1420 the list has moved 426, and (426 - 10) / 100 makes entry 4 the first.
    const float moved = view.Progress() * (std::abs(view.reach.x) + std::abs(view.reach.y));
    return std::max(0, static_cast<int>(std::floor((moved - margin) / Length())));
}

void LongList::ShowVisible() {
    const int size = static_cast<int>(made.size());
    const int first = FirstVisible();
    for (int index = first; index < first + size; ++index) {
        // With 8 rows and first 4, entries 4 to 11 use rows 4 to 7 and then 0 to 3. Moving on to
        // first 5 changes just row 4, which goes from entry 4 to 12. When the pool grows the
        // modulo changes too, and the comparison below finds the rows to fill again. An empty pool
        // never gets here.
        int& known = shown[static_cast<std::size_t>(index % size)];
        if (known == index) continue;
        known = index;
        Object& one = *made[static_cast<std::size_t>(index % size)];
        one.SetPosition(PlaceOf(index));
        one.SetActive(index < count);
        if (index < count) fill(one, index);
    }
}

Object* LongList::RowOf(int index) const {
    const auto place = std::ranges::find(shown, index);
    // A negative index would match rows marked as nothing, and one past the end would match rows
    // that are recorded but inactive.
    if (index < 0 || index >= count || place == shown.end()) return nullptr;
    return made[static_cast<std::size_t>(place - shown.begin())].Get();
}

void LongList::Refresh(int index) {
    if (Object* one = RowOf(index)) fill(*one, index);
}

void LongList::RefreshAll() {
    std::ranges::fill(shown, nothing);
    ShowVisible();
}
