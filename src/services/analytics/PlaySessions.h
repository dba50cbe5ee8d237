// How often and on how many days in a row the game has been played.
#pragma once

#include <optional>
#include <string>

namespace PlaySessions {

void Begin();

struct Record {
    int sessions = 0;
    std::string installDate;         // of the first session, in UTC
    std::optional<int> installDays;  // since then
    int consecutiveDays = 0;
    int mostConsecutiveDays = 0;
};
Record Read();
bool IsFirstSession();

}  // namespace PlaySessions
