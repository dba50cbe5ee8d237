// The link with which another app has opened the game, as the social network hands it on. On the desk it is what stands
// in the file applink.txt of the private data folder.
#pragma once

#include <functional>
#include <memory>
#include <string>

namespace Quorvane {

class AppLinks {
  public:
    // That of the desk, unless another has been put in its place.
    static AppLinks& Service();
    static inline std::unique_ptr<AppLinks> other;

    virtual ~AppLinks() = default;

    // Empty where there is none, and after a failure.
    using Answer = std::function<void(const std::string& url)>;
    virtual void GetAppLink(const Answer& answer);            // the same again until another comes
    virtual void FetchDeferredAppLink(const Answer& answer);  // from before the installation
};

}  // namespace Quorvane
