// Cards on an arc that a finger drags or flicks past; behind the last comes the first again. Four cards are enough:
// three show, and the fourth waits where the next one comes in.
//
// "Left" is towards lower numbers. Where people read from the right, the row is laid out mirrored.
#pragma once

#include <array>
#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "engine/input/TouchArea.h"

class CharacterCard;

class CardCarousel : public Component, public TouchListener {
  public:
    // The sign of the velocity.
    static constexpr int SCROLL_LEFT = 1;  // lower numbers come in from the left
    static constexpr int SCROLL_RIGHT = -1;

    // Units of the cards' parent, and seconds.
    float flickFactor = 1;
    float deceleration = 0.1f;  // each frame
    float minSpeedToSnap = 0.5f;
    float maxVelocity = 1000;
    float autoScrollVelocity = 1000;
    float maxYDisplacement = 200;
    float maxCardAngle = 15;

    bool isTouchable = true;
    bool isZooming = false;    // drags have to wait
    bool snapsAtOnce = false;  // each drag moves on by one card at most

    static int NumOfCards();  // one for each island that is revealed
    static int GetCardIndexIncrementedBy(int card, int step);

    CharacterCard& Center() { return *cards[roles[center]]; }
    int CenterCard() { return CardAt(center); }
    std::span<const Handle<CharacterCard>> Cards() const { return cards; }

    void JumpToCard(int card);
    void ScrollToCard(int card, int direction);
    void Snap();
    // At rest, with the centre card in the middle.
    void Settle();
    std::function<void()> onSnapAnimationComplete;  // once

    // The waiting card comes to lie on the centre card; then it takes its place.
    CharacterCard& CoverCenter();
    void ReplaceCenter();

    void OnPress(bool isDown) override;
    void OnDrag(Vec2 pixels) override;
    void OnDragEnd() override;

    void OnCreate() override;
    void OnEnable() override { Settle(); }
    void OnUpdate() override;
    static void Describe(Class<CardCarousel>& c);

  private:
    enum Role : std::size_t { left, center, right, invisible };
    struct Search {
        int card;
        int direction;
        int cardsLeft;  // a whole round at most
    };
    struct SnapMotion {
        float way;
        float time = 0;
        float done = 0;
    };

    int CardAt(Role role) const;
    float& PlaceOf(Role role) { return places[roles[role]]; }
    void Show(Role role, int card);

    void Move(float way);
    void MoveALittle(float way);
    void WaitAt(Role neighbour, int step);  // the invisible card, beside that one
    void Pass(int step);                    // the cards have moved by one
    void Arrange();

    void SearchOn();
    void Roll();
    void GoOnSnapping();
    void CompleteSnap();

    Handle<Object> cardsAnchor;
    std::vector<Handle<CharacterCard>> cards;

    std::array<std::size_t, 4> roles{0, 1, 2, 3};  // which of the cards
    std::array<float, 4> places{};                 // of the cards, before mirroring
    float _distanceBetweenCards = 0;
    bool _isScrollingRight = false;

    float _aggregateDeltaX = 0;
    double _startTimeDragging = 0;
    float _velocity = 0;
    std::optional<Search> search;
    std::optional<SnapMotion> snap;
};
