// While it lives, the device is where clocks go forward on 28 March 2027 and back on 31 October.
#pragma once

#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

#include "engine/time/Clock.h"

class InBerlin {
  public:
    explicit InBerlin(Clock::UtcTime now) {
        if (const char* zone = std::getenv("TZ")) before = zone;
        MoveTo("CET-1CEST,M3.5.0,M10.5.0/3");
        Clock::DriveByHand(now, std::nullopt);
    }
    ~InBerlin() {
        MoveTo(before ? before->c_str() : nullptr);
        Clock::DriveByHand();
    }
    InBerlin(const InBerlin&) = delete;
    InBerlin& operator=(const InBerlin&) = delete;

  private:
    static void MoveTo(const char* zone) {
        zone ? setenv("TZ", zone, 1) : unsetenv("TZ");
        tzset();
    }
    std::optional<std::string> before;
};
