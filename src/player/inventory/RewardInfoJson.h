// How a reward chest is stored, without its action.
#pragma once

#include "engine/base/Json.h"
#include "ports/RewardChest.h"

Json ToJson(const RewardInfo& info);
// Throws where a member is missing, or names an item or a chest that doesn't exist.
RewardInfo RewardInfoFromJson(const Json& json);
