// Every feature of the game, as its button on the map opens it.
#include "devtools/DevTools.h"
#include "engine/base/Text.h"
#include "play/launch/Feature.h"

std::vector<DevTool> DevTools::FeatureTools() {
    std::vector<DevTool> tools;
    for (const Feature& feature : Features()) {
        if (!feature.open || feature.name == "cheats") continue;
        const auto sign = feature.sign ? feature.sign() : std::nullopt;
        tools.push_back({std::string(feature.name), feature.open, sign ? sign->picture : Image("iconEvents")});
    }
    return tools;
}
