#include "social/questions/InstallDate.h"

#include "core/net/ServerTime.h"

// Any other page is no date, and never the day on which the game was installed.
static std::optional<std::chrono::sys_seconds> ReadInstallDate(const std::string& body) {
    const std::size_t first = body.find_first_not_of(" \t\r\n");
    if (first == body.npos) return {};
    std::string text = body.substr(first, body.find_last_not_of(" \t\r\n") + 1 - first);
    const std::size_t blank = text.find(' ');
    if (blank == text.npos) return {};
    text[blank] = 'T';
    return ServerTime::ParseTime(text);
}

Question<std::chrono::sys_seconds> InstallDate(const std::string& userId) {
    return {.page = DbScript("InstallDate.php"),
            .fields = {{"userId", userId}},
            .isSigned = true,
            .isGet = true,
            .read = ReadInstallDate};
}
