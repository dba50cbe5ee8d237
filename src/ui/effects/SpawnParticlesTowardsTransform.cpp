/*
 * Fires bursts of particles and steers each burst to its own target. Fire appends new particles to
 * the system's live list and a matching entry to `clusters`; OnUpdate pairs the two by position
 * alone, so cluster i owns the particles from i * size up to (i + 1) * size. That pairing needs
 * both lists to stay in order of age and the system to emit nothing except through Fire.
 */
#include "ui/effects/SpawnParticlesTowardsTransform.h"

#include <algorithm>

#include "engine/time/Clock.h"

REGISTER(SpawnParticlesTowardsTransform);

namespace {

constexpr float secondsOfPull = 0.35f;  // until the burst's own speed is forgotten

}  // namespace

void SpawnParticlesTowardsTransform::Fire(Color color, Vec2 from, Vec2 to) {
    if (static_cast<int>(clusters.size()) >= maxNumOfClusters) return;
    auto& system = *Host().Get<ParticleSystem>();
    Host().SetWorldPosition(from);
    // The count before the burst marks where the new particles begin, so that earlier ones keep
    // their colour.
    const std::size_t first = system.Live().size();
    system.Emit(numOfParticlesPerCluster);
    for (std::size_t i = first; i < system.Live().size(); ++i) system.Live()[i].startColor = color;
    clusters.push_back({to, 0});
}

void SpawnParticlesTowardsTransform::OnUpdate() {
    std::vector<Particle>& particles = Host().Get<ParticleSystem>()->Live();
    const auto size = static_cast<std::size_t>(std::max(numOfParticlesPerCluster, 1));
    // Rounds up, so a partly filled block still counts as a cluster. With 12 to a cluster, 24
    // living particles give 35 / 12 = 2; if three clusters are listed, the oldest is dropped and
    // the indices match again.
    const std::size_t alive = (particles.size() + size - 1) / size;
    if (clusters.size() > alive) clusters.erase(clusters.begin(), clusters.end() - static_cast<std::ptrdiff_t>(alive));
    const float unit = Host().WorldTransform().a;
    for (std::size_t i = 0; i < clusters.size(); ++i) {
        Cluster& cluster = clusters[i];
        cluster.age += Clock::Delta();
        // Zero until `suckingDelay` is over, then rising to 1: with a delay of 0.15, an age of
        // 0.325 gives 0.175 / 0.35 = 0.5.
        const float pull = std::clamp((cluster.age - suckingDelay) / secondsOfPull, 0.0f, 1.0f);
        if (pull <= 0) continue;
        for (std::size_t p = i * size; p < std::min((i + 1) * size, particles.size()); ++p) {
            Particle& particle = particles[p];
            const Vec2 way = cluster.target - particle.position;
            // Keeps the division below from dividing by zero when a particle sits on its target.
            const float distance = std::max(way.Length(), 0.001f);
            // Slower near the target, so that it stops there.
            const float speed = std::min(changeDirForce * unit, distance * 14);
            particle.velocity = Lerp(particle.velocity, way * (speed / distance), pull);
        }
    }
}

void SpawnParticlesTowardsTransform::Describe(Class<SpawnParticlesTowardsTransform>& c) {
    c.Field("changeDirForce", &SpawnParticlesTowardsTransform::changeDirForce);
    c.Field("suckingDelay", &SpawnParticlesTowardsTransform::suckingDelay);
    c.Field("numOfParticlesPerCluster", &SpawnParticlesTowardsTransform::numOfParticlesPerCluster);
    c.Field("maxNumOfClusters", &SpawnParticlesTowardsTransform::maxNumOfClusters);
}
