// Whether the device has any network at all.
#pragma once

#include <string_view>

namespace Reachability {

bool HasNetwork();

bool IsThisMachine(std::string_view url);

// A server on the device itself needs no network. Nothing leads to an empty address.
bool CanReach(std::string_view url);

}  // namespace Reachability
