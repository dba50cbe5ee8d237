// Whether the device is online: asks the content network every few seconds.
#pragma once

#include <string>

#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"

class ConnectivityPollManager : public Component {
  public:
    static constexpr double TIME_BETWEEN_PINGS = 6;  // seconds of real time
    static constexpr int FAILED_PINGS_DISCONNECTION_TRIGGER = 3;

    // False until the first ping succeeds. Each change is announced with ConnectivityChange.
    static bool HasInternet() { return hasInternet; }
    // Tells the player when it is false.
    static bool HasInternetWithErrorDisplay();

    void OnStart() override;
    void hasPing(bool hasSucceeded);

  private:
    Routine Poll();
    Routine Ping(std::string page);
    void Change(bool isOnline);

    static inline bool hasInternet = false;
    bool isPinging = false;
    int failedPings = 0;  // since the device came online, also with successes between them
};
