/*
 * Holds the one list of features and gathers from its rows, in list order, what they stake, which
 * events run and the first level mark that isn't plain.
 */
#include "play/launch/Feature.h"

std::vector<Feature>& Features() {
    // Built at the first call, so code that runs during static initialization can already use it.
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

std::vector<RunningEvent> RunningEvents() {
    std::vector<RunningEvent> all;
    for (const Feature& feature : Features()) {
        if (const auto event = feature.running ? feature.running() : std::nullopt) all.push_back(*event);
    }
    return all;
}

Image LevelMark() {
    for (const Feature& feature : Features()) {
        if (const Image mark = feature.levelMark ? feature.levelMark() : Image(); !mark.IsPlain()) return mark;
    }
    return {};
}
