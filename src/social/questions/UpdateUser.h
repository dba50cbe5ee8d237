// What the game server is told about the player. Nobody waits for its answers.
#pragma once

#include "social/questions/Scripts.h"

// The only question here with a failure event; the others leave that field at its default.
inline Question<std::string> UpdateLanguage(const std::string& userId, const std::string& language) {
    return {.page = DbScript("UpdateLanguage.php"),
            .fields = {{"userId", userId}, {"language", language}},
            .read = ReadText,
            .failureEvent = "GameDatabase UpdateLanguage error"};
}

// Like the language, the address goes without a signature.
inline Question<std::string> UpdateEmail(const std::string& userId, const std::string& email) {
    return {.page = DbScript("UpdateEmail.php"), .fields = {{"userId", userId}, {"email", email}}, .read = ReadText};
}

// Signed, as ResetFbId is, and the answer is taken as plain text, whatever it says.
inline Question<std::string> SetName(const std::string& userId, const std::string& name) {
    return {.page = DbScript("SetName.php"),
            .fields = {{"userId", userId}, {"name", name}},
            .isSigned = true,
            .read = ReadText};
}

// The player has logged out here.
inline Question<std::string> ResetFbId(const std::string& userId) {
    // Only the number at the game server is sent; the Facebook id isn't among the fields, so the
    // server has to find it by the user.
    return {.page = DbScript("ResetFbId.php"), .fields = {{"userId", userId}}, .isSigned = true, .read = ReadText};
}
