#include "devtools/DevTools.h"

using enum DevToolGroup::Place;

const std::vector<DevToolGroup> DevTools::groups = {
    {"Features", FeatureTools, Map}, {"Events", EventTools, Map},  {"Crew", CrewTools, Map},
    {"Journey", JourneyTools, Map},  {"Board", BoardTools, Level}, {"Items", ItemTools},
    {"Shop", ShopTools, Map},        {"Messages", MessageTools},   {"Server", ServerTools},
    {"Publisher", PublisherTools},
};
