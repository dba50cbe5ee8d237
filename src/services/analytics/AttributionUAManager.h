// Moments that advertisers pay for: a player who came from them has won level 5, or invites friends. Each has a token
// in assets/settings/AttributionTokens.json, under the name by which it is sent.
#pragma once

#include <string_view>

#include "publisher_sdk/base/QVRecord.h"

namespace AttributionUAManager {

void SendEvent(std::string_view name, Quorvane::QVRecord parameters = {});

}  // namespace AttributionUAManager
