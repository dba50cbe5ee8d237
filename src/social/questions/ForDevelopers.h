// Questions that give and take away. Only tools and tests include them, so that no released game holds them; the server
// answers them only where somebody has switched them on.
#pragma once

#include "social/questions/Scripts.h"

inline Question<std::string> CreateGift(const std::string& userId, int coins) {
    return {.page = DbScript("CreateGift.php"),
            .fields = {{"userId", userId}, {"currency", Text(coins)}},
            .isSigned = true,
            .read = ReadText};
}

inline Question<std::string> DeleteUser(const std::string& userId) {
    return {.page = DbScript("__DeleteUser.php"),
            .fields = {{"userId", userId}},
            .isSigned = true,
            .isGet = true,
            .read = ReadText};
}
