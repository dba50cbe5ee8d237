// One player invites another to a match, and takes it back. Any answer will do.
#pragma once

#include "social/questions/Scripts.h"

inline Question<std::string> CreateInvite(const std::string& userId, const std::string& opponent,
                                          const std::string& data) {
    return {.page = DbScript("CreateInvite.php"),
            .fields = {{"userId", userId}, {"opponentUserId", opponent}, {"data", data}},
            .isSigned = true,
            .read = ReadText};
}

inline Question<std::string> DeleteInvite(const std::string& userId, const std::string& inviteId) {
    return {.page = DbScript("DeleteInvite.php"),
            .fields = {{"userId", userId}, {"inviteId", inviteId}},
            .isSigned = true,
            .read = ReadText};
}
