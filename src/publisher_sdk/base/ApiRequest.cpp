/*
 * Carries one question to the servers and turns its outcome into a completed answer. Send checks
 * the address and either fails the answer at once or starts Run as a routine of the owner. Run
 * builds the request with Prepare, waits for the transfer, passes on the servers' time and
 * completes the answer with the body or an ApiError. Caller and routine share the answer, so
 * either may let go of it first.
 */
#include "publisher_sdk/base/ApiRequest.h"

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "engine/net/Reachability.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QVUtils.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"

namespace Quorvane {
namespace {

constexpr std::size_t largestAnswer = 1 << 20;

HttpRequest Prepare(ApiCall call) {
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    HttpFields headers = {{"user-agent", QVSDKVersion::name},
                          {"user-agent-version", QVSDKVersion::version},
                          {"x-api-key", config ? config->qvApiKey : ""}};
    for (HttpField& extra : call.headers) {
        // A header of the call takes the place of the default of that name, so a call with its own
        // X-Api-Key doesn't send the configured one beside it. The defaults are written in lower
        // case, which is why only the other name is lowered.
        std::erase_if(headers, [&extra](const HttpField& header) { return header.name == ToLower(extra.name); });
        headers.push_back(std::move(extra));
    }
    // Asked before the address is moved out of the call.
    const bool isLocal = Reachability::IsThisMachine(call.url);
    return {.url = std::move(call.url),
            .post = std::move(call.post),
            .headers = std::move(headers),
            .totalSeconds = call.longestSeconds,
            .largestBody = largestAnswer,
            .mayMove = false,
            .mayBePlain = isLocal};
}

}  // namespace

std::shared_ptr<ApiRequest::Answer> ApiRequest::Send(Component& owner, ApiCall call) {
    auto answer = std::make_shared<BinOnce<std::string, ApiError>>();
    if (call.url.starts_with("https://") || Reachability::IsThisMachine(call.url)) {
        owner.Start(Run(std::move(call), answer));
    } else {
        QVLogger::LogError(Text("The address \"", call.url, "\" is not safe for a key; it must begin with https://"));
        // Already complete when the caller gets it; a callback added later runs at once.
        answer->CompleteFalse({.Url = call.url, .Message = "The address is not safe"});
    }
    return answer;
}

Routine ApiRequest::Run(ApiCall call, std::shared_ptr<BinOnce<std::string, ApiError>> answer) {
    const double begin = Clock::RealNow();
    // Copied first, because Prepare takes the call apart.
    const std::string url = call.url;
    const bool needsProof = call.needsProof;
    const HttpTransfer transfer(Prepare(std::move(call)));
    co_await Until([&transfer] { return transfer.IsDone(); });

    const HttpReply& reply = transfer.Reply();
    // Measured for failed requests too.
    lastResponseSeconds = static_cast<float>(Clock::RealNow() - begin);
    const std::string_view time = reply.Header("Qv-Utctime");
    if (!time.empty() && onServerTime) onServerTime(time);
    // With needsProof, a page of status 200 without the time header still ends badly, with Code
    // 200.
    const bool isForeign = needsProof && time.empty();
    if (reply.HasArrived() && reply.status < 300 && !isForeign) {
        answer->CompleteTrue(reply.body);
        co_return;
    }
    const std::string reason = !reply.HasArrived()   ? reply.error
                               : reply.status >= 300 ? Text("The page has status ", reply.status)
                                                     : "The page is another one's";
    QVLogger::LogWarning(Text("Request to ", url, " Failed with ", reply.status, " ", reason));
    answer->CompleteFalse({.Url = url, .Code = reply.status, .Message = reason});
}

}  // namespace Quorvane
