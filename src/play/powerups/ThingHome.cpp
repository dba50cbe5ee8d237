/*
 * Lets a picture of a gift fly to the place where the player will find it. Send looks for a home
 * that welcomes the thing, makes a flying copy of the picture and hands both to Fly. At the end of
 * the flight the copy is destroyed and the home swells for a moment.
 */
#include "play/powerups/ThingHome.h"

#include <algorithm>

#include "core/tween/Easing.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"
#include "play/powerups/InGamePowerUp.h"
#include "ui/effects/FXUtils.h"
#include "ui/sound/SoundManager.h"

REGISTER(ThingHome);

void ThingHome::Describe(Class<ThingHome>& c) { c.Field("isForLives", &ThingHome::isForLives); }

// A power-up button takes only its own item. Any other home takes either hearts or all the rest,
// which would include coins if Of didn't turn them away first.
bool ThingHome::Welcomes(VorlandexInventoryItem thing) const {
    if (const auto* button = Host().Get<InGamePowerUp>()) return button->PowerUp() == thing;
    const bool isHeart = thing == VorlandexInventoryItem::lives || thing == VorlandexInventoryItem::unlimitedLives;
    return isHeart == isForLives;
}

ThingHome* ThingHome::Of(VorlandexInventoryItem thing) {
    if (thing == VorlandexInventoryItem::coins) return nullptr;
    // The first home that fits wins, in the order of the roots.
    for (const Object* root : World::Roots()) {
        for (ThingHome* home : root->GetAllInChildren<ThingHome>()) {
            if (home->Welcomes(thing)) return home;
        }
    }
    return nullptr;
}

bool ThingHome::Send(const Sprite& picture, VorlandexInventoryItem thing) {
    ThingHome* home = Of(thing);
    Object* flying = home ? Template::Make("parts/FlyingThing") : nullptr;
    if (!flying) return false;
    auto* copy = flying->Get<Sprite>();
    copy->image = picture.image;
    copy->size = picture.Size();
    const Affine& place = picture.Host().WorldTransform();
    flying->SetPosition(picture.Host().WorldPosition());
    // The length of the first column of the matrix is the scale, whatever the rotation: (1.2, 1.6)
    // gives 2.
    flying->SetScale(Vec2{place.a, place.b}.Length());
    flying->SetActive(true);
    copy->Start(Fly(*flying, *home));
    return true;
}

// Up, and down on an arc.
Routine ThingHome::Fly(Handle<Object> thing, Handle<ThingHome> home) {
    constexpr float flight = 0.7f, sizeAtHome = 0.4f;
    const Vec2 start = thing->Position(), size = thing->Scale();
    // Unscaled time keeps it flying when the game is slowed. A home that vanishes ends the flight
    // early.
    for (float passed = 0; home && passed < flight; passed += Clock::UnscaledDelta()) {
        const float t = Eased(Ease::easeInOutQuad, 0.0f, 1.0f, passed / flight);
        const Vec2 end = home->Host().WorldPosition();
        const Vec2 top{Lerp(start.x, end.x, 0.3f), std::max(start.y, end.y) + 300 * size.y};
        // A quadratic curve that top pulls upwards but that doesn't touch it. Between two ends at
        // height 0 and at size 1, top lies at 300 and the middle of the flight at 150.
        thing->SetPosition(Lerp(Lerp(start, top, t), Lerp(top, end, t), t));
        thing->SetScale(size * Lerp(1.0f, sizeAtHome, t * t));
        co_await NextFrame();
    }
    thing->Destroy();
    // Runs on the home, as the flying object is being destroyed.
    if (home) home->Start(home->Swell());
}

Routine ThingHome::Swell() {
    constexpr float length = 0.3f;
    if (FXUtils* effects = FXUtils::Find()) effects->CreateArrivalEffect(Host().WorldPosition());
    SoundManager::Play(SoundEvent::SpecialTileAppear);
    for (float passed = 0; passed < length; passed += Clock::UnscaledDelta()) {
        const float share = passed / length;
        // Largest halfway: 1 + 0.8 * 0.5 * 0.5 = 1.2.
        Host().SetScale(1 + 0.8f * share * (1 - share));
        co_await NextFrame();
    }
    // The last frame falls short of the full length, so the scale is set exactly.
    Host().SetScale(1);
}
