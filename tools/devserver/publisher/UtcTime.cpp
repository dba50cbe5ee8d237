// The time, as the whole page.
#include "tools/devserver/publisher/Publisher.h"

DevReply Publisher::UtcTime(const DevRequest& request) const {
    DevReply page = Answer(request, {.type = "text/plain"});
    if (page.status == 200) page.body = page.headers["Qv-Utctime"];
    return page;
}
