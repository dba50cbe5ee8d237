// Ties the player on the game server to the device that the makers' campaigns know. Answers with the id.
#pragma once

#include "core/net/Question.h"

inline Question<std::string> SetCrmId(const std::string& userId, const std::string& crmId) {
    return {.page = "SocialPlatform/DbScripts_2_15/SetCrmId.php",
            .fields = {{"userId", userId}, {"crmId", crmId}},
            .isSigned = true,
            .read = ReadText};
}
