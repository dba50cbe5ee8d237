// When a player has installed the game, also on an earlier device.
#pragma once

#include "core/net/Question.h"
#include "core/net/ServerTime.h"

inline Question<ServerTime::Date> GetUserInstallDate(std::string userId) {
    return {.page = "SocialPlatform/DbScripts_2_15/InstallDate.php",
            .fields = {{"userId", std::move(userId)}},
            .isSigned = true,
            .isGet = true,
            .read = [](const std::string& body) { return ServerTime::ParseStoredTime(body); }};
}
