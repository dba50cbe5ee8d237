// The time of the publisher's servers: this device's clock and what it is off by. Unix milliseconds throughout.
#pragma once

#include <memory>
#include <string_view>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/Once.h"

namespace Quorvane {

class QVTimeKeeper : public Component {
  public:
    static double Local();
    static long long LocalInt64();

    // Known from an earlier run, or since a server has answered. After a reset there is a new one.
    static IOnce<>& ServerTimeReady() { return *timeReady; }
    static double Diff() { return timeDiff; }  // not a number while unknown
    static double Server() { return LocalToServer(Local()); }
    static long long ServerInt64() { return LocalToServerInt64(LocalInt64()); }
    static double LocalToServer(double localTime) { return localTime + timeDiff; }
    static long long LocalToServerInt64(long long localTime);  // unchanged while unknown

    static void UpdateTimeDiff(std::string_view serverTime);  // anything but a time is ignored
    // The device may have slept, and its clock have been set: asks again.
    static void ResetSync();

    void OnCreate() override;
    void OnStart() override { Fetch(); }
    void OnApplicationFocus(bool hasFocus) override;

  private:
    static constexpr double RetryInterval = 2;

    static void Learn(double diff);
    void Fetch();
    Routine AskServer();

    static inline double timeDiff = 0;
    static inline std::shared_ptr<Once<>> timeReady = std::make_shared<Once<>>();
    static inline Handle<QVTimeKeeper> living;
    RoutineId fetching;
};

}  // namespace Quorvane
