// The network of rooms: who is in which, and what they tell each other.
#pragma once

#include <chrono>

#include "tools/devserver/DevServer.h"

struct RoomPatience {
    double untilNextLook = 0.3;  // seconds that an answer without news takes
    // How long somebody may be silent: then the others see him as away, and at last his place is free.
    std::chrono::milliseconds away{4'000};
    std::chrono::milliseconds gone{60'000};
};

// Below /rooms/: news, create, join, leave, raise. Each is answered with all that is new for whoever asks.
void AddRoomPages(DevServer& server, RoomPatience patience = {});
