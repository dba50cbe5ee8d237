// Sends words that the player misses in the dictionary to its makers. Any answer means that they have them.
#pragma once

#include "core/net/Question.h"
#include "ui/text/Localization.h"

inline Question<std::string> ReportWords(const std::string& email, const std::string& words) {
    HttpFields fields = {{"language", Localization::Language()}, {"words", words}};
    if (!email.empty()) fields.insert(fields.begin(), {"from", email});
    return {.page = "SocialPlatform/DbScripts_2_15/ReportWords.php", .fields = std::move(fields), .read = ReadText};
}
