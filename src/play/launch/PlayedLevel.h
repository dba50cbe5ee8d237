// What remains of a level once it is decided. The screens after it read only this.
#pragma once

#include <algorithm>
#include <array>
#include <map>
#include <string>

#include "board/LevelListener.h"
#include "engine/draw/Image.h"
#include "ports/AnalyticsPort.h"

// What a new star put into the piggy bank.
struct BankedCoins {
    int starTier;  // from 0
    int coins;
};

// What a level brought to an event.
struct Collected {
    Image sign = {};                   // the event's own, as on the map
    Image picture = {};                // of what was collected
    std::array<Color, 2> colors = {};  // from top to bottom
    int amount = 0;
};

struct PlayedLevel {
    int levelIndex = 0;
    int starsBefore = 0;  // from earlier plays
    int bestScoreBefore = 0;
    int lossesBefore = 0;  // 0: the first attempt
    LevelTemplate level;
    LevelResult result;
    double seconds = 0;  // of real time
    bool isCloseLoss = false;
    std::vector<BankedCoins> banked = {};
    int bankBefore = 0;
    std::vector<Collected> collected = {};               // by features that counted it
    AnalyticsProperties reports = {};                    // what they tell of it
    std::map<std::string, int, std::less<>> gains = {};  // what the win brings to each, by its name

    int NewStars() const { return result.won ? std::max(0, static_cast<int>(result.stars) - starsBefore) : 0; }
};
