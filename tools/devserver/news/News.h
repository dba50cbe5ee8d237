// The service on which the makers write their news.
#pragma once

#include <memory>

#include "tools/devserver/DevServer.h"

class Publisher;

// The posts are those of the publisher's folder of campaigns.
void AddNewsPages(DevServer& server, std::shared_ptr<const Publisher> publisher);
void AddFollowPage(DevServer& server);  // where players follow the makers
