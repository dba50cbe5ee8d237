/*
 * Plays the freeing in beats that Tell counts in real time while it slows and even stops the game
 * clock. Play sets the scene, remembers the row and the caged card, and starts Tell, which sets
 * off the other routines so that some run side by side. They step by unscaled time and so keep to
 * the beats at whatever speed the game runs. Clock, tilt and light reach beyond this object, and
 * OnDisable puts them back if the scene is cut short.
 */
#include "map/collection/Freeing.h"

#include <cmath>
#include <numbers>

#include "core/tween/Easing.h"
#include "creatures/Character.h"
#include "engine/time/Clock.h"
#include "map/CardBackdrop.h"
#include "map/collection/CardCarousel.h"
#include "map/collection/CharacterCard.h"
#include "ui/sound/SoundManager.h"

REGISTER(Freeing);

namespace {

// The hold on the clock goes by this name: Tell sets it and OnDisable releases it, so both must
// use the same one.
constexpr std::string_view slowMotion = "freeing a creature";
// Beats in real seconds. With the 0.1 that Tell adds at the end they make 1 + 0.1 + 0.3 + 0.8 +
// 0.4 = 2.6.
constexpr float rattleTime = 1, crackTime = 0.1f, leapTime = 0.3f, gazeTime = 0.8f, homeTime = 0.3f;

}  // namespace

void Freeing::Describe(Class<Freeing>& c) {
    c.Field("picture", &Freeing::picture);
    c.Field("backdrop", &Freeing::backdrop);
    c.Field("door", &Freeing::door);
    c.Field("lockParts", &Freeing::lockParts);
    c.Field("splinters", &Freeing::splinters);
    c.Field("trail", &Freeing::trail);
    c.Field("leaper", &Freeing::leaper);
    c.Field("creature", &Freeing::creature);
    c.Field("flash", &Freeing::flash);
}

// Also where the player leaves in the middle of it.
void Freeing::OnDisable() {
    // A clock left at a scale of 0.15 would slow the whole game after this object is gone.
    Clock::ReleaseScale(slowMotion);
    if (cardOfCreature) cardOfCreature->Host().SetRotation(0);
    LightCards(0);
    Host().Destroy();
}

void Freeing::Play(const LevelScenery& scenery, CardCarousel& row, Object& banner) {
    CharacterCard& cagedCard = row.Center();
    // Cards count from 1, indices from 0: card number 12 becomes index 11.
    const int card = cagedCard.CardNumber() - 1;
    Host().SetActive(true);
    backdrop->Get<CardBackdrop>()->Show(scenery, card, false);
    creature->SetCard(card);
    creature->IdleWith("Leap");
    picture->alpha = 0;
    leaper->SetScale(0.01f);
    flash->color.a = 0;
    trail->color.a = 0;
    cards = row;
    cardOfCreature = cagedCard;
    Start(Tell(banner));
}

Routine Freeing::Tell(Handle<Object> banner) {
    Clock::HoldScale(slowMotion, 0.5f);
    Start(Rattle());
    co_await RealSeconds(rattleTime);

    // Here the game clock stands still. A wait in game time would never end, hence RealSeconds.
    Clock::HoldScale(slowMotion, 0);
    SoundManager::Play(SoundEvent::BTB_OpenCage);
    flash->color.a = 1;
    picture->alpha = 1;
    co_await RealSeconds(crackTime);

    Clock::HoldScale(slowMotion, 0.15f);
    SoundManager::Play(SoundEvent::BTB_Freed);
    Start(FadeFlash());
    Start(BreakLock());
    Start(Leap());
    co_await RealSeconds(leapTime);
    if (banner) Start(Unroll(banner));
    co_await RealSeconds(gazeTime);

    Clock::ReleaseScale(slowMotion);
    Start(SoarHome());
    // The extra tenth lets SoarHome take its last step before the object goes.
    co_await RealSeconds(homeTime + 0.1);
    Host().Destroy();
}

// Three times, each stronger; then it is awake.
Routine Freeing::Rattle() {
    const Handle<CharacterCard> card = cardOfCreature;
    constexpr float burst = rattleTime / 3, shakes = 3;
    for (float age = 0; card && age < rattleTime; age += Clock::UnscaledDelta()) {
        // Bursts last a third of a second, so age 0.5 gives strength 2 and way 0.5. Fading reaches
        // 0 at way 1 / 1.3, about 0.77, and the cage rests until the next burst. The tilt stays
        // within 1.6, then 3.2, then 4.8.
        const float strength = 1 + std::floor(age / burst);
        const float way = std::fmod(age, burst) / burst;
        const float fading = std::max(0.0f, 1 - way * 1.3f);
        card->Host().SetRotation(strength * 1.6f * fading * std::sin(way * shakes * 2 * std::numbers::pi_v<float>));
        LightCards(std::min(1.0f, age / rattleTime * 1.4f));
        if (strength > 2) card->Wake();
        co_await NextFrame();
    }
    if (card) card->Host().SetRotation(0);
    LightCards(0);  // behind the flash
}

// The stronger it strains, the brighter its keyhole, and the darker all other cards.
void Freeing::LightCards(float strain) {
    if (!cards) return;
    for (const Handle<CharacterCard>& card : cards->Cards()) {
        const bool isCaged = card.Get() == cardOfCreature.Get();
        card->SetLight(isCaged ? strain : 0, isCaged ? 0 : strain);
    }
}

Routine Freeing::FadeFlash() {
    for (float age = 0; age < 0.25f; age += Clock::UnscaledDelta()) {
        flash->color.a = 1 - age / 0.25f;
        co_await NextFrame();
    }
    flash->color.a = 0;
}

// Its parts fly off to the left, each on an arc of its own.
Routine Freeing::BreakLock() {
    const Vec2 keyhole{155, -20};  // from where they come to rest
    std::vector<Vec2> places;
    std::vector<float> turns;
    for (const Handle<Object>& part : lockParts) {
        places.push_back(part->Position());
        turns.push_back(part->Rotation());
    }
    splinters->Emit(14);
    for (float age = 0; age < leapTime + gazeTime; age += Clock::UnscaledDelta()) {
        const float way = std::min(1.0f, age / leapTime);
        const float drift = std::max(0.0f, age - leapTime);
        for (std::size_t i = 0; i < lockParts.size(); ++i) {
            // With three parts side is -1, 0 and 1, so the arcs peak at 30, 50 and 70 halfway.
            // After leapTime way stays at 1, the arc is gone, and only drift still moves and turns
            // the part.
            const auto side = static_cast<float>(i) - 1;
            const Vec2 arc{0, (50 + 20 * side) * 4 * way * (1 - way)};
            const Vec2 apart = Vec2{side * 5, -4 - 2 * side} * drift;
            lockParts[i]->SetPosition(Eased(Ease::easeOutCubic, keyhole, places[i], way) + arc + apart);
            lockParts[i]->SetRotation(turns[i] + (1 - way) * (160 + 90 * side) - 8 * side * drift);
        }
        co_await NextFrame();
    }
}

// The door swings round its hinge, and out it comes; then it hangs in the air.
Routine Freeing::Leap() {
    const Vec2 place = leaper->Position(), cage{70, -560};
    for (float age = 0; age < leapTime + gazeTime; age += Clock::UnscaledDelta()) {
        const float way = std::min(1.0f, age / leapTime);
        // Sets in after the leap and nears 26 at the end of the gaze, sin(0.8 * 2) being almost 1.
        // SoarHome takes over from that height.
        const float drift = 26 * std::sin(std::max(0.0f, age - leapTime) * 2);
        door->SetScale({Eased(Ease::easeOutBack, -1.0f, 1.0f, way), 1});
        trail->color.a = way * way;
        leaper->SetPosition(Eased(Ease::easeOutCubic, cage, place, way) + Vec2{0, drift});
        leaper->SetScale(Eased(Ease::easeOutBack, 0.2f, 1.0f, way));
        co_await NextFrame();
    }
}

Routine Freeing::Unroll(Handle<Object> banner) {
    banner->SetActive(true);
    // The banner isn't part of this object and may go meanwhile, so it is checked again after each
    // frame.
    for (float age = 0; banner && age < 0.3f; age += Clock::UnscaledDelta()) {
        banner->SetScale({Eased(Ease::easeOutBack, 0.2f, 1.0f, age / 0.3f), 1});
        co_await NextFrame();
    }
    if (banner) banner->SetScale(1);
}

Routine Freeing::SoarHome() {
    constexpr float aboveTheScreen = 1700;
    const Vec2 from = leaper->Position();
    for (float age = 0; age < homeTime; age += Clock::UnscaledDelta()) {
        const float way = age / homeTime;
        picture->alpha = 1 - way * way;
        picture->Host().SetScale(1 - 0.6f * way);
        // At half time the ease has covered an eighth of the climb, while x is already halfway to
        // 0.
        leaper->SetPosition({from.x * (1 - way), Eased(Ease::easeInCubic, from.y, aboveTheScreen, way)});
        leaper->SetRotation(-360 * way);
        co_await NextFrame();
    }
    picture->alpha = 0;
    leaper->SetActive(false);
}
