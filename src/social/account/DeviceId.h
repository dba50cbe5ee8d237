// By which the game server knows this device again.
#pragma once

#include <string>

std::string DeviceId();
