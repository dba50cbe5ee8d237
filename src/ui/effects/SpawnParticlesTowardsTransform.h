// Clusters of particles that burst out and are then drawn to a place.
#pragma once

#include <vector>

#include "engine/particles/ParticleSystem.h"

class SpawnParticlesTowardsTransform : public Component {
  public:
    float changeDirForce = 2600;  // speed towards the target once the pull is complete, in units a second
    float suckingDelay = 0.15f;   // seconds from the burst to the pull
    int numOfParticlesPerCluster = 12;
    int maxNumOfClusters = 12;

    // Places in the world. While too many are in the air, nothing comes.
    void Fire(Color color, Vec2 from, Vec2 to);

    void OnUpdate() override;
    static void Describe(Class<SpawnParticlesTowardsTransform>& c);

  private:
    // All particles live equally long: the first ones belong to the first cluster.
    struct Cluster {
        Vec2 target;
        float age;
    };
    std::vector<Cluster> clusters;
};
