// How a request shows that it comes from the game. Written for the server alone: what both sides get wrong in the same
// way nobody would notice.
#pragma once

#include <string>
#include <string_view>

#include "engine/net/Http.h"

// Over the values as they are, one after the other, and the key that the game shares.
std::string RequestHash(const HttpFields& fields, std::string_view key);
