/*
 * Lays out a column of feature buttons at a screen edge and folds what doesn't fit into a tile
 * that opens a panel. Show takes the signs, sorts them and calls Arrange, which chooses the folded
 * or the expanded layout. A click folds the other columns and slides this one in expanded; Fold
 * slides it out, rearranges it there and slides it back. The signs present at opening are stored
 * in the preferences, and the news dot is worked out against them.
 */
#include "map/menu/ExpandFeaturesButton.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "core/prefs/QXPrefs.h"
#include "core/tween/MyTween.h"
#include "engine/draw/UiFrame.h"
#include "map/menu/FeatureButtons.h"

REGISTER(ExpandFeaturesButton);

namespace {

constexpr float distance = 212;
constexpr std::size_t mostOutside = 3;

// Unfolded they stand two by two, a little smaller, from the column's own place inwards.
constexpr float expandedScale = 0.9f;
constexpr float rowDistance = 182;
constexpr Vec2 firstInPanel{-14, -26};
constexpr float columnDistance = 172;
constexpr Vec2 panelTop{52, 90};
constexpr float panelEdges = 108;

constexpr float outOfSight = 420;

// In the list of those that the player has seen. What waits to be collected is news again.
std::string Entry(const ExpandFeaturesButton::Element& each) {
    // The spaces around each name make the search match whole words, so a sign "shop" isn't found
    // in "workshop", and "shop!" differs from "shop".
    return " " + std::string(each.feature) + (each.isToCollect ? "! " : " ");
}

bool ComesFirst(const ExpandFeaturesButton::Element& one, const ExpandFeaturesButton::Element& other) {
    // Pairs compare from the left and true ranks above false: first what is to be collected, then
    // what is ending.
    return std::pair(one.isToCollect, one.isEnding) > std::pair(other.isToCollect, other.isEnding);
}

}  // namespace

void ExpandFeaturesButton::Describe(Class<ExpandFeaturesButton>& c) {
    c.Field("drawer", &ExpandFeaturesButton::drawer);
    c.Field("elements", &ExpandFeaturesButton::elements);
    c.Field("dismisser", &ExpandFeaturesButton::dismisser);
    c.Field("panel", &ExpandFeaturesButton::panel);
    c.Field("foot", &ExpandFeaturesButton::foot);
    c.Field("tile", &ExpandFeaturesButton::tile);
    c.Field("held", &ExpandFeaturesButton::held);
    c.Field("news", &ExpandFeaturesButton::news);
    c.Handler("OnExpandFeatures", &ExpandFeaturesButton::OnClick);
}

// There is one at each edge.
void ExpandFeaturesButton::OnCreate() { tile->SetName(Host().Parent()->Name() + "Tile"); }

void ExpandFeaturesButton::OnDisable() {
    // If isFolding stayed set, Fold would return early from then on.
    _isExpanded = isFolding = false;
    if (drawer) drawer->SetPosition({});
}

void ExpandFeaturesButton::OnClick() {
    if (_isExpanded) return Fold();
    for (auto* other : Host().GetInParents<FeatureButtons>()->Host().GetAllInChildren<ExpandFeaturesButton>()) {
        other->Fold();
    }
    RememberAll();
    _isExpanded = true;
    Arrange();
    Slide(outOfSight, 0);
}

void ExpandFeaturesButton::Fold() {
    // While the drawer is sliding out, further calls end here, so one fold starts one slide.
    if (!_isExpanded || std::exchange(isFolding, true)) return;
    Slide(0, outOfSight, [this] {
        // The layout changes while the drawer is 420 units away, so the jump from panel to column
        // isn't seen.
        _isExpanded = isFolding = false;
        Arrange();
        Slide(outOfSight, 0);
    });
}

void ExpandFeaturesButton::Slide(float from, float to, std::function<void()> arrived) {
    // At the left edge this is -1, so an away of 420 puts the drawer at x = -420.
    const float outwards = -Inwards();
    MyTween::ValueTo(*this, from, to, 0.2f,
                     [this, outwards](float away) {
                         drawer->SetPosition({away * outwards, 0});
                     },
                     {.ease = to == 0 ? Ease::easeOutCubic : Ease::easeInCubic, .OnComplete = std::move(arrived)});
}

void ExpandFeaturesButton::ComeIn() {
    const float edge = -Inwards() * outOfSight;
    float delay = 0;
    const auto comeIn = [&](Object& each) {
        const Vec2 place = each.Position();
        // Moved aside at once, because the tween begins after a delay and the button would stand
        // in its place until then. The place read above is the goal, so the layout has to be done
        // before.
        each.SetPosition({place.x + edge, place.y});
        MyTween::ValueTo(*this, edge, 0, 0.45f,
                         [&each, place](float away) {
                             each.SetPosition({place.x + away, place.y});
                         },
                         {.delay = delay += 0.06f, .ease = Ease::easeOutBack});
    };
    for (const Element& each : signs) {
        if (each.button->Host().IsActive()) comeIn(each.button->Host());
    }
    if (tile->IsActive()) comeIn(*tile);
}

void ExpandFeaturesButton::MoveOne(int turn) {
    if (signs.empty()) return;
    // The turn may run past the end: with 5 signs, turn 7 reaches index 2. If that sign is folded
    // away, nothing hops.
    FeatureButton& one = *signs[static_cast<std::size_t>(turn) % signs.size()].button;
    if (one.Host().IsActive()) one.Hop();
}

// ---- what the player has seen inside

std::string ExpandFeaturesButton::KnownKey() const { return "KnownSigns_" + Host().Parent()->Name(); }

void ExpandFeaturesButton::RememberAll() const {
    std::string all;
    for (const Element& each : signs) all += Entry(each);
    QXPrefs::SetString(KnownKey(), all);
}

// ---- where they stand

void ExpandFeaturesButton::Show(std::vector<Element> current) {
    signs = std::move(current);
    // A stable sort keeps the caller's order among signs of equal rank.
    std::ranges::stable_sort(signs, ComesFirst);
    Arrange();
}

void ExpandFeaturesButton::Arrange() {
    // An open panel closes by itself once the signs fit into the column.
    _isExpanded = _isExpanded && signs.size() > Room();
    dismisser->SetActive(_isExpanded);
    panel->Host().SetActive(_isExpanded);
    elements->SetScale(_isExpanded ? expandedScale : 1);
    _isExpanded ? ArrangeExpanded() : ArrangeFolded();
}

void ExpandFeaturesButton::ArrangeFolded() {
    const auto isUrgent = [](const Element& each) { return each.isToCollect || each.isEnding; };
    const auto urgent = static_cast<std::size_t>(std::ranges::count_if(signs, isUrgent));
    // With room for 5, five signs all stand outside. Of seven with four urgent, three stay outside
    // and four go into the tile; with none urgent, all seven go in. The sorting has put the urgent
    // ones first.
    const std::size_t outside = signs.size() > Room() ? std::min(urgent, mostOutside) : signs.size();
    float height = 0;
    for (std::size_t i = 0; i < signs.size(); ++i) {
        Object& sign = signs[i].button->Host();
        sign.SetActive(i < outside);
        if (i >= outside) continue;
        sign.SetPosition({0, height});
        height -= distance;
    }
    tile->SetActive(outside < signs.size());
    // The height has dropped by one distance for each sign, so the tile takes the next place: -636
    // after three.
    tile->SetPosition({0, height});
    if (tile->IsActive()) ShowHeld(std::span(signs).subspan(outside));
}

void ExpandFeaturesButton::ArrangeExpanded() {
    const float inwards = Inwards();
    tile->SetActive(false);
    for (std::size_t i = 0; i < signs.size(); ++i) {
        // The last of an odd number has a row to itself and is centred: with 5 signs, index 4 gets
        // 0.5.
        const bool isAlone = i + 1 == signs.size() && i % 2 == 0;
        const float across = isAlone ? 0.5f : static_cast<float>(i % 2);
        const Vec2 place = firstInPanel + Vec2{across * columnDistance, -rowDistance * static_cast<float>(i / 2)};
        Object& sign = signs[i].button->Host();
        sign.SetActive(true);
        // Dividing by the scale cancels the shrinking of elements for the distances, so that just
        // the signs get smaller.
        sign.SetPosition(Vec2{place.x * inwards, place.y} * (1 / expandedScale));
    }
    // Adding 1 rounds up to whole rows: 5 signs need 3, which gives 108 + 182 * 3 = 654.
    panel->size.y = panelEdges + rowDistance * static_cast<float>((signs.size() + 1) / 2);
    panel->Host().SetPosition({panelTop.x * inwards, panelTop.y});
    foot->SetPosition({-56 * inwards, 2 - panel->size.y});
}

// The dot tells of what came since the tile was last opened.
void ExpandFeaturesButton::ShowHeld(std::span<const Element> inside) {
    constexpr float size = 52;
    constexpr std::array<Vec2, 4> places{{{-28, 44}, {28, 44}, {-28, -10}, {28, -10}}};
    // There are four places, so held must not have more than four entries.
    const std::size_t shown = std::min(inside.size(), held.size());
    const std::string known = QXPrefs::GetString(KnownKey());
    bool isNew = false;
    for (std::size_t i = 0; i < held.size(); ++i) {
        held[i]->Host().SetActive(i < shown);
        if (i >= shown) continue;
        const bool isAlone = i + 1 == shown && i % 2 == 0;
        held[i]->Host().SetPosition({isAlone ? 0 : places[i].x, places[i].y});
        held[i]->ShowWithin(inside[i].picture, size);
    }
    // Looks at all signs in the tile, including those that have no picture on it.
    for (const Element& each : inside) isNew |= known.find(Entry(each)) == std::string::npos;
    news->SetActive(isNew);
    const Vec2 place = news->Position();
    // Sets the side and keeps the distance, so repeated calls leave the dot where it is.
    news->SetPosition({std::copysign(place.x, Inwards()), place.y});
}

// Below the hearts and above the round buttons. On a wide screen the islands lie between the columns.
std::size_t ExpandFeaturesButton::Room() const {
    constexpr float above = 274, below = 550, halfSign = 110, besidePath = 1500;
    const auto* frame = Host().GetInParents<UiFrame>();
    if (!frame || frame->Size().x < besidePath) return mostOutside;
    // The 1 is the first sign, which needs no distance. A safe height of 1570 leaves 636, and 636
    // / 212 = 3 makes room for 4.
    return 1 + static_cast<std::size_t>((frame->SafeArea().Size().y - above - below - halfSign) / distance);
}

// Multiplying an x by this mirrors one layout for both edges: 1 on the left, -1 on the right.
float ExpandFeaturesButton::Inwards() const { return Host().WorldPosition().x < 0 ? 1 : -1; }
