/*
 * Plays effects by name: particle systems and other parts are looked up among the host's children
 * at each call, and a missing one just leaves its share of the effect out. Emit does the common
 * work of placing, emitting and tinting; EmitSweep builds on it for pairs that run apart. The
 * public methods combine these with bolts, sounds and notifications. Effects that take time run as
 * routines started here, so callers needn't wait. The only state kept between calls is the count
 * of stripes in quick succession.
 */
#include "ui/effects/FXUtils.h"

#include <array>
#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "ui/effects/Bolts.h"
#include "ui/effects/SpawnParticlesTowardsTransform.h"
#include "ui/sound/SoundManager.h"

REGISTER(FXUtils);

void FXUtils::Describe(Class<FXUtils>&) {}

// Particles are placed in the world, so that one system serves for many places at once.
void FXUtils::Emit(std::string_view name, Vec2 place, int count, Color color, float angle) {
    Object* object = Host().FindChild(name);
    auto* system = object ? object->Get<ParticleSystem>() : nullptr;
    if (!system) return;
    object->SetWorldPosition(place);
    // New particles are expected at the end of the list. Those before this index belong to earlier
    // calls and must keep their colour and angle.
    const std::size_t first = system->Live().size();
    system->Emit(count);
    for (std::size_t i = first; i < system->Live().size(); ++i) {
        // The angle is added to what the system chose, while the colour replaces it.
        system->Live()[i].startColor = color;
        system->Live()[i].angle += angle;
    }
}

Vec2 FXUtils::PlaceOf(std::string_view child) const {
    const Object* object = Host().FindChild(child);
    // Without such a child the bolt still strikes, from the zero point of the world.
    return object ? object->WorldPosition() : Vec2{};
}

// --- Lightning

void FXUtils::CreateLightning(Vec2 source, Vec2 destination) {
    // The sound below plays even if there are no Bolts to draw the strike.
    if (Bolts* bolts = Host().GetInChildren<Bolts>()) bolts->Strike(source, destination);
    SoundManager::Play(SoundEvent::Lightning);
}

void FXUtils::CreateLightningFromGod(Vec2 destination) { CreateLightning(PlaceOf("god"), destination); }
void FXUtils::CreateLightningFromWinStreak(Vec2 destination) { CreateLightning(PlaceOf("winStreak"), destination); }

void FXUtils::CreateSparksFromOutOfScreen(Vec2 destination) {
    constexpr int sparks = 5;
    // The charge appears once at the target, whether or not sparks can follow.
    Emit("charge", destination, 1);
    Bolts* bolts = Host().GetInChildren<Bolts>();
    for (int i = 0; bolts && i < sparks; ++i) bolts->Spark(destination);
}

void FXUtils::CreateFlareAt(Vec2 place, Color color) { Emit("flare", place, 1, color); }
void FXUtils::CreateFlareAt(Vec2 place, Color color, float delay) { Start(FlareLater(place, color, delay)); }

Routine FXUtils::FlareLater(Vec2 place, Color color, float delay) {
    co_await Seconds(delay);
    CreateFlareAt(place, color);
}

// --- Explosions

void FXUtils::Explode(Vec2 source, Color color, float shake) {
    // Glow, wave, sparks and smoke take shades of the caller's colour; the lens flare keeps the
    // default. The big bomb calls this too and lays a second wave and 40 more sparks on top.
    Emit("bombGlow", source, 1, color);
    Emit("bombWave", source, 1, Lerp(color, {}, 0.5f));
    Emit("bombSparks", source, 26, Lerp(color, {}, 0.25f));
    Emit("bombSmoke", source, 7, color.WithAlpha(0.5f));
    NotificationCenter::Post(NotificationType::CameraShake, shake);
    NotificationCenter::Post(NotificationType::ExplosionEffect, source);
    Emit("lensFlare", source, 1);
}

void FXUtils::CreateBombExplosion(Vec2 source, Color color) { Explode(source, color, 5); }

void FXUtils::CreateBigBombExplosion(Vec2 source, Color color) {
    Explode(source, color, 5);
    Emit("bigBombWave", source, 1, color);
    Emit("bigBombSparks", source, 40, Lerp(color, {}, 0.4f));
}

// Two of a kind run apart along the line.
void FXUtils::EmitSweep(std::string_view name, Vec2 source, Color color, bool isHorizontal) {
    // Emit returns nothing, so the system is looked up here as well to reach the new particles.
    Object* object = Host().FindChild(name);
    auto* system = object ? object->Get<ParticleSystem>() : nullptr;
    if (!system) return;
    Emit(name, source, 2, color);
    // The pair is taken as the last two of the list, so the system must have room for both
    // whenever a sweep is emitted.
    const std::size_t count = system->Live().size();
    for (const std::size_t side : {0u, 1u}) {
        Particle& sweep = system->Live()[count - 2 + side];
        // Keeps the speed that the system gave and replaces the direction: a particle with
        // velocity (3, 4) runs at 5 along the line, the first towards plus, the second towards
        // minus.
        const float speed = sweep.velocity.Length() * (side ? -1.0f : 1.0f);
        sweep.velocity = isHorizontal ? Vec2{speed, 0} : Vec2{0, speed};
        // Turns each picture the way it runs: 0 and 180 degrees on a row, 90 and 270 on a column.
        sweep.angle = (isHorizontal ? 0.0f : 90.0f) + (side ? 180.0f : 0.0f);
    }
}

// Many at once would turn the whole picture white: after three, each has half the light of the one before.
float FXUtils::LightOfNextStripe() {
    constexpr double secondsBetween = 0.1;
    constexpr int bright = 3;
    // The exchange stores the new time and yields the old one, so the gap is measured from the
    // previous stripe, not from the first of the row. A long chain with gaps of 0.09 seconds thus
    // goes on dimming.
    const bool isInARow = Clock::Now() - std::exchange(timeOfLastStripe, Clock::Now()) <= secondsBetween;
    stripesInARow = isInARow ? stripesInARow + 1 : 1;
    // The third stripe still has 1, the fourth 2^-1 = 0.5, the fifth 0.25.
    return stripesInARow <= bright ? 1 : std::exp2(static_cast<float>(bright - stripesInARow));
}

void FXUtils::CreateStripeEffect(Vec2 source, Color color, bool isHorizontal) {
    constexpr int pairsOfSparks = 9;
    // Asked once for the whole effect, because each call counts as another stripe.
    const float light = LightOfNextStripe();
    EmitSweep("stripe", source, color, isHorizontal);
    EmitSweep("stripeCore", source, Color{}.WithAlpha(light), isHorizontal);
    EmitSweep("stripeFlare", source, Lerp(color, {}, 0.5f).WithAlpha(light), isHorizontal);
    // A sweep directs exactly two particles, hence nine calls instead of one with 18. The sparks
    // don't dim in a row, nor does the coloured stripe itself.
    for (int i = 0; i < pairsOfSparks; ++i) EmitSweep("stripeSparks", source, Lerp(color, {}, 0.4f), isHorizontal);
    // A single flash has no direction to run in, so it is turned through the angle of Emit.
    Emit("stripeFlash", source, 1, Lerp(color, {}, 0.3f).WithAlpha(light), isHorizontal ? 0.0f : 90.0f);
    Emit("bombGlow", source, 1, color.WithAlpha(0.7f * light));
}

// --- Tiles that break

void FXUtils::CreateLetterExplosion(Vec2 place) {
    Emit("letterWave", place, 1);
    Emit("letterStars", place, 8);
    // Written as a float, so that the notification carries the same type as the one from Explode.
    NotificationCenter::Post(NotificationType::CameraShake, 3.0f);
    SoundManager::Play(SoundEvent::LetterSlammedOnBoard);
}

void FXUtils::CreateLetterTileBreakEffect(Vec2 place) { Emit("letterPieces", place, 12); }
void FXUtils::CreateLetterTileCrewEventEffect(Vec2 place, Color color) { Emit("crewPieces", place, 16, color); }

void FXUtils::CreateBlockerDustEffect(Vec2 place) {
    Emit("blockerDust", place, 12);
    Emit("blockerPieces", place, 38);
}

void FXUtils::CreateChainExplosion(Vec2 place) { Emit("chainExplosion", place, 30); }

void FXUtils::CreateFrostEffect(Vec2 place) {
    Emit("frostPieces", place, 8);
    CreateFlareAt(place, Color::FromHex(0xc9efff));
}

void FXUtils::CreateCageBreakEffect(Vec2 place) {
    Emit("cagePieces", place, 24);
    Emit("letterStars", place, 12);
    CreateFlareAt(place);
}

// --- Flights

void FXUtils::CreateArrivalEffect(Vec2 place) { Emit("letterStars", place, 3); }

void FXUtils::SpawnParticles(Vec2 source, Vec2 destination, Color color) {
    // The spawner takes the colour first, then the two places.
    if (auto* spawner = Host().GetInChildren<SpawnParticlesTowardsTransform>())
        spawner->Fire(color, source, destination);
}

void FXUtils::FireFireworks(float time, float shortestInterval, float longestInterval) {
    // Shows may overlap: each call starts a routine with its own remaining time.
    Start(Fireworks(time, shortestInterval, longestInterval));
}

Routine FXUtils::Fireworks(float time, float shortestInterval, float longestInterval) {
    static const std::array colors{Color::FromHex(0xffd65c), Color::FromHex(0xff7a6b), Color::FromHex(0x7cc4ff),
                                   Color::FromHex(0xb5e86b), Color::FromHex(0xffb3de)};
    while (time > 0) {
        // Chosen in the host's units, then turned into a world place, which Emit expects.
        const Vec2 place = Host().ToWorld({Random::Between(-380, 380), Random::Between(-520, 760)});
        const Color color = colors[static_cast<std::size_t>(Random::Below(static_cast<int>(colors.size())))];
        Emit("fireworks", place, 50, color);
        Emit("bombGlow", place, 1, color);
        SoundManager::Play(SoundEvent::Firework);
        const float wait = Random::Between(shortestInterval, longestInterval);
        // Even with intervals of zero the time runs out: one second then ends after about 100
        // bursts. The first burst comes at once, and a time of zero gives none.
        time -= std::max(wait, 0.01f);
        co_await Seconds(wait);
    }
}

void FXUtils::CreateBat(Vec2 place) { Emit("bats", place, 1); }

void FXUtils::ShowGodRays(bool isOn) {
    if (Object* rays = Host().FindChild("godRays")) rays->SetActive(isOn);
}
