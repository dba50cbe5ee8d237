// When the player came to the game, how often he has played since, and on how many days in a row. It is created before
// anybody who reports or decides by it.
#pragma once

#include <optional>
#include <string>

#include "core/SingleInstance.h"
#include "core/time/Windows.h"

class PlaySessions : public SingleInstance<PlaySessions> {
  public:
    static constexpr int SESSION_EXPIRY_IN_MINUTES = 10;  // away for as long, and a new session begins

    struct Record {
        int sessions = 0;
        std::string installDate;         // of the first session, in UTC
        std::optional<int> installDays;  // since then
        int consecutiveDays = 0;
        int mostConsecutiveDays = 0;
    };
    static Record Read();
    static bool IsFirstSession();

    // The day that decides about a newcomer's coins. For whoever played before it was kept, the game server knows it.
    static std::optional<Moment> InstallDate();
    static void SetInstallDate(Moment date);

    void OnBegin() override { BeginSession(); }
    void OnApplicationPause(bool isPaused) override;

  private:
    static void BeginSession();

    std::optional<Moment> awaySince;
};
