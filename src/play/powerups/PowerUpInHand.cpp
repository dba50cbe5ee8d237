/*
 * Flies one picture between its button, a waiting place and the tile it strikes. Each change of
 * course goes through Go, which starts from the present position, so a flight cut short turns
 * without a jump. OnUpdate works out position, tilt and size from the share of the flight done,
 * and switches the object off when a strike or a return ends.
 */
#include "play/powerups/PowerUpInHand.h"

#include <algorithm>
#include <cmath>

#include "core/tween/Easing.h"
#include "engine/draw/Sprite.h"
#include "engine/time/Clock.h"

REGISTER(PowerUpInHand);

namespace {

constexpr float flightSeconds = 0.25f;
constexpr float strikeSeconds = 0.14f;
constexpr Vec2 besideTile{104, 104};  // so that it stays in sight
constexpr float size = 1.6f;

}  // namespace

void PowerUpInHand::OnCreate() {
    rest = Host().Position();
    Host().SetActive(false);
}

void PowerUpInHand::Go(Way newWay, Vec2 place) {
    way = newWay;
    from = Host().Position();
    to = place;
    age = 0;
}

void PowerUpInHand::TakeFrom(Vec2 newButton, const Image& picture) {
    Host().Get<Sprite>()->image = picture;
    Host().SetWorldPosition(newButton);
    // Read back after setting the world position, which turns the button's place into the parent's
    // coordinates, as all the other places are.
    button = Host().Position();
    Go(Way::Holding, rest);
    Host().SetActive(true);
    // Sets the pose at once; otherwise the last use's tilt and size would stay until the next
    // update.
    OnUpdate();
}

void PowerUpInHand::HoldOver(Vec2 place) {
    if (Host().IsActive()) Go(Way::Holding, Host().Parent()->ToLocal(place) + besideTile);
}

float PowerUpInHand::Strike() {
    if (!Host().IsActive()) return 0;
    // HoldOver aimed beside the tile, so taking the offset off again gives the tile itself. A
    // second call must not start over, or it would take the offset off twice.
    if (way != Way::Striking) Go(Way::Striking, to - besideTile);
    return strikeSeconds;
}

void PowerUpInHand::PutAway(bool isUsed) {
    if (isUsed) {
        Strike();
    } else if (Host().IsActive()) {
        Go(Way::Returning, button);
    }
}

void PowerUpInHand::OnUpdate() {
    age += Clock::Delta();
    const float share = std::min(age / (way == Way::Striking ? strikeSeconds : flightSeconds), 1.0f);
    if (way != Way::Holding && share >= 1) return Host().SetActive(false);
    const Ease ease = way == Way::Striking ? Ease::easeInCubic : Ease::easeOutCubic;
    Host().SetPosition(Eased(ease, from, to, share));
    const float swing = way == Way::Striking ? 50 * share : 5 * std::sin(age * 3);
    Host().SetRotation(14 + swing);
    // Grows on the way out of the button and shrinks on the way back: with share 0.5 the scale is
    // 1 + 0.6 * 0.5 = 1.3. Between tiles it keeps its full size.
    const float grown = from == button ? share : way == Way::Returning ? 1 - share : 1;
    Host().SetScale(1 + (size - 1) * grown);
}
