// Links that open the game. Each is reported when it comes and when somebody has followed it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/fronts/QVDeepLink.h"

namespace Quorvane {

class DeepLinks : public Component {
  public:
    using Link = std::shared_ptr<QVDeepLink>;

    // The game says whether it has followed the link. Otherwise the link waits below for somebody who consumes it.
    std::function<bool(const QVDeepLink&)> OnDeepLink;
    std::vector<Link> LatestDeepLinks;
    void ConsumeDeepLink(const Link& link);

    // Once the campaigns have started, or could not.
    void HandleDeepLink(const std::string& url, LinkSource source);
    void HandleDeepLinkExternal(const std::string& urlAndType);  // from the phone: "myapp://home|direct"

    static void Describe(Class<DeepLinks>& c) {
        c.Handler("HandleDeepLinkExternal", &DeepLinks::HandleDeepLinkExternal);
    }

  private:
    void Follow(const Link& link);
};

}  // namespace Quorvane
