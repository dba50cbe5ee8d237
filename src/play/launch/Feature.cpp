#include "play/launch/Feature.h"

std::vector<Feature>& Features() {
    static std::vector<Feature> features;
    return features;
}

std::vector<Collected> AllThatIsAtStake() {
    std::vector<Collected> all;
    for (const Feature& feature : Features()) {
        if (!feature.stake) continue;
        const std::vector<Collected> part = feature.stake();
        all.insert(all.end(), part.begin(), part.end());
    }
    return all;
}
