/*
 * Simulates small pictures and draws them as textured quads. OnEnable enters a system in a shared
 * list, which StepAll walks with the time of the game clock. AdvanceOwn ages and moves the
 * particles, removes those whose life is over and passes the births that are due to Emit, which
 * draws their starting values at random. Draw then makes one quad of each particle, with size and
 * colour following its age.
 */
#include "engine/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

#include "engine/draw/Bounds.h"
#include "engine/draw/Texture.h"
#include "engine/time/Clock.h"

namespace {

// Plain pointers, entered by OnEnable and removed by OnDisable, so a system has to be disabled
// before its memory goes.
std::vector<ParticleSystem*> running;

// Effects have a source of their own, so that they never change what the game draws from its.
float Between(Vec2 limits) {
    static std::minstd_rand source(1);
    // From 0 to 1, both included: limits of 100 and 200 with a share of 0.25 give 125.
    const float share = static_cast<float>(source() - std::minstd_rand::min()) /
                        static_cast<float>(std::minstd_rand::max() - std::minstd_rand::min());
    return Lerp(limits.x, limits.y, share);
}

Vec2 Towards(float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {std::cos(angle), std::sin(angle)};
}

template <class Value>
Value Along(const std::vector<Value>& stops, float share) {
    const float place = std::clamp(share, 0.0f, 1.0f) * static_cast<float>(stops.size() - 1);
    const std::size_t before = static_cast<std::size_t>(place);
    const std::size_t after = std::min(before + 1, stops.size() - 1);
    return Lerp(stops[before], stops[after], place - static_cast<float>(before));
}

}  // namespace

const Affine& ParticleSystem::Place() const {
    static constexpr Affine world;
    return isAttached ? Host().WorldTransform() : world;
}

// How long the system's unit is where its particles are.
float ParticleSystem::UnitLength() const {
    const Affine& place = Host().WorldTransform();
    return isAttached ? 1 : std::hypot(place.a, place.b);
}

void ParticleSystem::Emit(int count) {
    // Particles that are not attached get the system's place, scale and rotation once, at birth,
    // and no longer follow it. Attached ones stay in the system's own units, as Place returns the
    // host's transform for them.
    const Affine toParticles = isAttached ? Affine{} : Host().WorldTransform();
    const float unit = UnitLength();
    const float turn = isAttached ? 0 : Host().WorldRotation();
    for (int i = 0; i < count; ++i) {
        Particle particle;
        particle.position = toParticles * Vec2{Between({-area.x / 2, area.x / 2}), Between({-area.y / 2, area.y / 2})};
        particle.velocity = Towards(Between(direction) + turn) * (Between(speed) * unit);
        particle.angle = Between(angle);
        particle.spin = Between(spin);
        particle.size = Between(size) * unit;
        particle.startLife = particle.life = Between(life);
        particles.push_back(particle);
    }
}

void ParticleSystem::AdvanceBelow(const Object& top, float seconds) {
    // Not Advance, which would walk down again from each system.
    for (ParticleSystem* system : top.GetAllInChildren<ParticleSystem>()) system->AdvanceOwn(seconds);
}

void ParticleSystem::AdvanceOwn(float seconds) {
    const float unit = UnitLength();
    // A power of the time, so that the loss does not depend on the frame rate: with a drag of 0.5,
    // two half seconds keep as much speed as one whole second.
    const float kept = std::pow(1 - std::clamp(drag, 0.0f, 1.0f), seconds);
    for (Particle& particle : particles) {
        particle.life -= seconds;
        particle.velocity = (particle.velocity + gravity * (unit * seconds)) * kept;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    // Keeps the order, so that the oldest stay in front. Births come after this and are not aged
    // until the next step.
    std::erase_if(particles, [](const Particle& particle) { return particle.life <= 0; });
    if (!isEmitting || rate <= 0) return;
    // The fraction is kept for later: a rate of 40 over 0.04 seconds makes 1.6, so one is born and
    // 0.6 stays; the next step has 2.2 and bears two.
    dueBirths += rate * seconds;
    const int births = static_cast<int>(dueBirths);
    dueBirths -= static_cast<float>(births);
    Emit(births);
}

void ParticleSystem::Play() { isEmitting = true; }
void ParticleSystem::Stop() { isEmitting = false; }
void ParticleSystem::Clear() { particles.clear(); }

void ParticleSystem::StepAll() {
    for (std::size_t i = 0; i < running.size(); ++i) running[i]->AdvanceOwn(Clock::Delta());
}

void ParticleSystem::OnEnable() {
    running.push_back(this);
    // Comes even where isEmitting is false, since that flag only holds back the births by rate.
    Emit(burst);
}

void ParticleSystem::OnDisable() {
    std::erase(running, this);
    Clear();
}

void ParticleSystem::Draw(Batcher& batcher) {
    const Picture* picture = image.Get();
    if (!picture) return;
    // A particle's size is its width, and the height follows from the picture: one of 64 by 32 has
    // 0.5, so a width of 20 gets a height of 10.
    const float tallness = picture->drawn.Size().y / picture->drawn.Size().x;
    const Rect& uv = picture->uv;
    for (const Particle& particle : particles) {
        const float age = 1 - particle.life / particle.startLife;
        const float width = particle.size * (sizes.empty() ? 1 : Along(sizes, age));
        const Color tint = particle.startColor * (colors.empty() ? Color{} : Along(colors, age));
        const Vec2 right = Towards(particle.angle) * (width / 2);
        // Half the width turned by a quarter and scaled to half the height: at angle 0 and the
        // sizes above, right is (10, 0) and up is (0, 5).
        const Vec2 up = Vec2{-right.y, right.x} * tallness;
        const Vec2 at = particle.position;
        batcher.Quad(*picture->texture, {at - right - up, uv.min, tint}, {at + right - up, {uv.max.x, uv.min.y}, tint},
                     {at + right + up, uv.max, tint}, {at - right + up, {uv.min.x, uv.max.y}, tint});
    }
}

// Of the births, so that an idle system lies where it will emit.
Rect ParticleSystem::Bounds() {
    // Centred on the origin, as the births in Emit are.
    const Rect births = AreaAround(area, {0.5f, 0.5f});
    return isAttached ? births : MapBounds(Host().WorldTransform(), births);
}

// These names are the ones that templates use, and some differ from the members, such as
// "emitting" for isEmitting. Renaming one breaks the templates that set it.
void ParticleSystem::Describe(Class<ParticleSystem>& c) {
    c.Include<Drawable>();
    c.Field("image", &ParticleSystem::image);
    c.Field("rate", &ParticleSystem::rate);
    c.Field("emitting", &ParticleSystem::isEmitting);
    c.Field("burst", &ParticleSystem::burst);
    c.Field("attached", &ParticleSystem::isAttached);
    c.Field("life", &ParticleSystem::life);
    c.Field("speed", &ParticleSystem::speed);
    c.Field("direction", &ParticleSystem::direction);
    c.Field("angle", &ParticleSystem::angle);
    c.Field("spin", &ParticleSystem::spin);
    c.Field("size", &ParticleSystem::size);
    c.Field("area", &ParticleSystem::area);
    c.Field("gravity", &ParticleSystem::gravity);
    c.Field("drag", &ParticleSystem::drag);
    c.Field("sizes", &ParticleSystem::sizes);
    c.Field("colors", &ParticleSystem::colors);
}

REGISTER(ParticleSystem);
