// Questions to the publisher's servers. They carry the library's name and the game's key, so they go out encrypted or
// stay on this machine, and follow nobody elsewhere.
//
//     const auto answer = ApiRequest::Send(*this, {.url = address});
//     co_await Until([&] { return answer->Completed(); });
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/net/Http.h"
#include "publisher_sdk/base/Once.h"

namespace Quorvane {

struct ApiError {
    std::string Url;
    long long Code = 0;  // of the page; 0 where none arrived
    std::string Message;
};

struct ApiCall {
    std::string url;
    std::optional<std::string> post = {};  // the body of a POST, as a form if no header says otherwise
    HttpFields headers = {};
    int longestSeconds = 30;
    bool needsProof = false;  // the servers' time: a page without it comes from somebody in between, whatever it says
};

class ApiRequest {
  public:
    using Answer = IBinOnce<std::string, ApiError>;

    // Completes exactly once, with the body of the page or why there is none; never once the owner is gone.
    static std::shared_ptr<Answer> Send(Component& owner, ApiCall call);

    // Every answer tells the servers' time. Whoever keeps it listens here.
    static inline std::function<void(std::string_view)> onServerTime;

    static float LastQvResponseTime() { return lastResponseSeconds; }

  private:
    static inline float lastResponseSeconds = 0;
    static Routine Run(ApiCall call, std::shared_ptr<BinOnce<std::string, ApiError>> answer);
};

}  // namespace Quorvane
