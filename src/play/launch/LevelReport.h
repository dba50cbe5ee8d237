// What the analytics learn about a level. The values only report; nothing is paid or counted here.
#pragma once

#include "play/launch/PlayedLevel.h"
#include "ports/AnalyticsPort.h"

namespace LevelReport {

AnalyticsProperties StartOfGame(const LevelTemplate& level);
AnalyticsProperties EndOfGame(const PlayedLevel& play);

}  // namespace LevelReport
