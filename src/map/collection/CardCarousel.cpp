/*
 * Turns drags, flicks and scroll orders into the motion of four cards that stand for a whole ring.
 * Move shifts their places, and once the row is half a card further the cards change roles, not
 * places, while the one left over is refilled and waits where the next comes in. A flick or a
 * search sets a velocity that OnUpdate rolls on with, until Snap turns the rest into an eased
 * motion to the middle. Places are kept unmirrored; Arrange turns them into what is seen.
 */
#include "map/collection/CardCarousel.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/GameConstants.h"
#include "core/tween/Easing.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Panel.h"
#include "engine/time/Clock.h"
#include "map/collection/CharacterCard.h"
#include "ui/text/Localization.h"

REGISTER(CardCarousel);

namespace {

constexpr float snapSeconds = 0.5f;
// Lower bound for the time of a drag, so that a very quick one doesn't divide by zero.
constexpr double shortestFlick = 1.0 / 60;

}  // namespace

void CardCarousel::Describe(Class<CardCarousel>& c) {
    c.Field("cardsAnchor", &CardCarousel::cardsAnchor);
    c.Field("cards", &CardCarousel::cards);
    c.Field("flickFactor", &CardCarousel::flickFactor);
    c.Field("deceleration", &CardCarousel::deceleration);
    c.Field("minSpeedToSnap", &CardCarousel::minSpeedToSnap);
    c.Field("maxVelocity", &CardCarousel::maxVelocity);
    c.Field("autoScrollVelocity", &CardCarousel::autoScrollVelocity);
    c.Field("maxYDisplacement", &CardCarousel::maxYDisplacement);
    c.Field("maxCardAngle", &CardCarousel::maxCardAngle);
}

int CardCarousel::NumOfCards() { return GameConstants::NUM_OF_ISLANDS; }

int CardCarousel::GetCardIndexIncrementedBy(int card, int step) {
    const int count = NumOfCards();
    // The second remainder is for negative results: with 20 cards, 0 - 1 gives -1 and then 19.
    return ((card + step) % count + count) % count;
}

void CardCarousel::OnCreate() {
    // The spacing is read off the cards as they were laid out, before Arrange moves them. Numbers
    // are given out here because Settle starts from that of the centre card.
    _distanceBetweenCards = cards[1]->Host().Position().x - cards[0]->Host().Position().x;
    JumpToCard(0);
}

// ---- who shows what

int CardCarousel::CardAt(Role role) const { return cards[roles[role]]->CardNumber() - 1; }

void CardCarousel::Show(Role role, int card) {
    cards[roles[role]]->SetCardForCharacter(GetCardIndexIncrementedBy(card, 0));
}

void CardCarousel::JumpToCard(int card) {
    for (const Role role : {left, center, right, invisible}) Show(role, card + static_cast<int>(role) - 1);
}

void CardCarousel::Settle() {
    search.reset();
    snap.reset();
    _velocity = 0;
    _isScrollingRight = false;
    for (const Role role : {left, center, right, invisible}) {
        // The fourth card lands two spacings to the right, which fits _isScrollingRight being
        // false.
        PlaceOf(role) = (static_cast<float>(role) - 1) * _distanceBetweenCards;
    }
    JumpToCard(CenterCard());  // others are its neighbours now where islands were added
    Arrange();
}

// The farther from the middle, the lower and the more tilted. The neighbours look out from behind the centre card.
void CardCarousel::Arrange() {
    constexpr float sizeOfNeighbours = 0.86f;
    const float side = Localization::Onwards();
    for (std::size_t i = 0; i < cards.size(); ++i) {
        const float x = places[i] * side;
        // A neighbour at rest has a share of 0.5: half the tilt, an eighth of the drop and the
        // full shrink to 0.86. Depth changes at 0.25, half a spacing from the middle.
        const float share = std::min(1.0f, std::abs(x) / (2 * _distanceBetweenCards));
        cards[i]->Host().SetPosition({x, Eased(Ease::easeInCubic, 0.0f, -maxYDisplacement, share)});
        cards[i]->Host().SetRotation(x > 0 ? -share * maxCardAngle : share * maxCardAngle);
        cards[i]->Host().SetScale(Lerp(1.0f, sizeOfNeighbours, std::min(1.0f, 2 * share)));
        cards[i]->Host().Get<Panel>()->depth = share < 0.25f ? 1 : 0;
    }
}

// ---- moving

// In steps so small that no card is passed over, however long a frame took.
void CardCarousel::Move(float way) {
    // MoveALittle passes one card at most, so a way of 1.2 spacings is cut into 0.5, 0.5 and 0.2.
    const float longest = _distanceBetweenCards / 2;
    for (; std::abs(way) > longest; way -= std::copysign(longest, way)) MoveALittle(std::copysign(longest, way));
    MoveALittle(way);
    Arrange();
}

void CardCarousel::MoveALittle(float way) {
    if (way == 0) return;
    for (float& place : places) place += way;
    const bool goesRight = way > 0;
    // On a turn the waiting card has to change sides before the passes below bring it into the
    // row.
    if (std::exchange(_isScrollingRight, goesRight) != goesRight) goesRight ? WaitAt(left, -1) : WaitAt(right, 1);
    // With the left card at -1.5 spacings the centre card is at -0.5 and its right neighbour at
    // 0.5, so that one takes over.
    if (!goesRight && PlaceOf(left) <= -1.5f * _distanceBetweenCards) Pass(1);
    if (goesRight && PlaceOf(right) >= 1.5f * _distanceBetweenCards) Pass(-1);
}

void CardCarousel::WaitAt(Role neighbour, int step) {
    Show(invisible, CardAt(neighbour) + step);
    PlaceOf(invisible) = PlaceOf(neighbour) + static_cast<float>(step) * _distanceBetweenCards;
}

void CardCarousel::Pass(int step) {
    if (step > 0) {
        // Roles 0 1 2 3 become 1 2 3 0: the card that went out on the left is refilled and waits
        // on the right.
        std::ranges::rotate(roles, roles.begin() + 1);
        WaitAt(right, 1);
    } else {
        std::ranges::rotate(roles, roles.end() - 1);
        WaitAt(left, -1);
    }
    if (search) --search->cardsLeft;
}

// ---- the finger

void CardCarousel::OnPress(bool isDown) {
    if (!isTouchable) return;
    if (isDown) {
        _startTimeDragging = Clock::RealNow();
        _aggregateDeltaX = 0;
        // Stops a roll; a search or a snap under way survives a mere press.
        _velocity = 0;
    } else if (!search && !snap) {
        Snap();  // whoever stops a rolling row and lets go
    }
}

void CardCarousel::OnDrag(Vec2 pixels) {
    if (!isTouchable || isZooming || pixels.x == 0) return;
    search.reset();
    snap.reset();
    const Affine& place = cardsAnchor->WorldTransform();
    // Screen pixels for one unit of the anchor: at 2, a drag of 10 pixels moves the row by 5.
    const float unit = std::hypot(place.a, place.b) * std::hypot(Camera::MainToScreen().a, Camera::MainToScreen().b);
    const float way = pixels.x / std::max(unit, 0.001f) * Localization::Onwards();
    _aggregateDeltaX += way;
    Move(way);
}

void CardCarousel::OnDragEnd() {
    if (!isTouchable) return;
    // The mean speed since the press counts: with the default factor and limit, 300 units in 0.25
    // seconds give 1200, cut to 1000.
    const double seconds = std::max(Clock::RealNow() - _startTimeDragging, shortestFlick);
    _velocity = std::clamp(_aggregateDeltaX / static_cast<float>(seconds) * flickFactor, -maxVelocity, maxVelocity);
    snap.reset();
    if (snapsAtOnce || _velocity == 0) Snap();
}

// ---- by itself

void CardCarousel::ScrollToCard(int card, int direction) {
    snap.reset();
    _velocity = 0;
    search = Search{GetCardIndexIncrementedBy(card, 0), direction, NumOfCards()};
}

void CardCarousel::OnUpdate() {
    // A search sets the velocity anew before Roll uses it, so deceleration can't wear it down.
    if (search) SearchOn();
    if (_velocity != 0) Roll();
    if (snap) GoOnSnapping();
}

void CardCarousel::SearchOn() {
    if (CenterCard() != search->card && search->cardsLeft > 0) {
        _velocity = autoScrollVelocity * static_cast<float>(search->direction);
        return;
    }
    search.reset();
    // Snap would take a velocity as a wish for the next card.
    _velocity = 0;
    Snap();
}

void CardCarousel::Roll() {
    Move(_velocity * Clock::Delta());
    const float speed = std::abs(_velocity) - deceleration;
    if (speed >= minSpeedToSnap) {
        _velocity = std::copysign(speed, _velocity);
    } else {
        // The old velocity is still there, and its sign tells Snap the direction.
        Snap();
    }
}

// In the direction of the motion the next card comes, unless the centre card has yet to reach the middle.
void CardCarousel::Snap() {
    const float place = PlaceOf(center);
    Role target = center;
    if (_velocity > 0 && place > 0) target = left;
    if (_velocity < 0 && place < 0) target = right;
    _velocity = 0;
    // With a spacing of 300, a velocity above 0 and the centre card at 30, the left card is at
    // -270 and the way is 270.
    snap = SnapMotion{-PlaceOf(target)};
}

void CardCarousel::GoOnSnapping() {
    snap->time += Clock::Delta() / snapSeconds;
    const float next = Eased(Ease::easeOutSine, 0.0f, snap->way, std::min(snap->time, 1.0f));
    // Moves by the difference since the last frame, so the way holds even when roles change
    // meanwhile.
    Move(next - std::exchange(snap->done, next));
    if (snap->time < 1 && snap->way != 0) return;
    snap.reset();
    CompleteSnap();
}

void CardCarousel::CompleteSnap() {
    const float rest = PlaceOf(center);  // of rounding
    for (float& place : places) place -= rest;
    Arrange();
    // Taken out before it runs, so the action may set a new one.
    if (const auto action = std::exchange(onSnapAnimationComplete, {})) action();
}

// ---- a card in place of another

CharacterCard& CardCarousel::CoverCenter() {
    CharacterCard& fresh = *cards[roles[invisible]];
    PlaceOf(invisible) = PlaceOf(center);
    Arrange();
    fresh.SetCardForCharacter(CenterCard(), true);
    // After Arrange, which gives it the same depth as the card beneath.
    fresh.Host().Get<Panel>()->depth = 2;
    return fresh;
}

void CardCarousel::ReplaceCenter() {
    // The old centre card becomes the waiting one and goes to the left. The direction has to say
    // right to match, or the next move would look for it on the wrong side.
    std::swap(roles[invisible], roles[center]);
    _isScrollingRight = true;
    WaitAt(left, -1);
    Arrange();
}
