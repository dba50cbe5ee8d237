/*
 * Builds the signed GET question for a player's install date, whose answer ServerTime::ParseTime
 * turns into whole seconds.
 */
#include "social/questions/InstallDate.h"

#include "core/net/ServerTime.h"

Question<std::chrono::sys_seconds> InstallDate(const std::string& userId) {
    return {.page = DbScript("InstallDate.php"),
            .fields = {{"userId", userId}},
            .isSigned = true,
            .isGet = true,
            .read = [](const std::string& body) { return ServerTime::ParseTime(body); }};
}
