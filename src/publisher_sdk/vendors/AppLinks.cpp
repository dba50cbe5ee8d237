/*
 * Answers both link requests within the call, from a local file or with nothing.
 */
#include "publisher_sdk/vendors/AppLinks.h"

#include "engine/storage/Files.h"

namespace Quorvane {

AppLinks& AppLinks::Service() {
    static AppLinks ofTheDesk;
    return other ? *other : ofTheDesk;
}

void AppLinks::GetAppLink(const Answer& answer) {
    std::string url = Files::Read(Files::DataFolder() + "/applink.txt").value_or("");
    // For blank text the search gives npos, and npos + 1 wraps to 0, leaving it empty.
    url.resize(url.find_last_not_of(" \r\n") + 1);
    answer(url);
}

void AppLinks::FetchDeferredAppLink(const Answer& answer) { answer(""); }

}  // namespace Quorvane
