/*
 * Holds links back until the campaigns' start has completed, then reports each, lists it in
 * LatestDeepLinks and offers it to the game. A link with a code, or one OnDeepLink accepts, is
 * consumed at once; others wait in the list.
 */
#include "publisher_sdk/fronts/DeepLinks.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "publisher_sdk/events/QVEventService.h"
#include "publisher_sdk/fronts/Campaigns.h"

namespace Quorvane {
void DeepLinks::HandleDeepLinkExternal(const std::string& urlAndType) {
    const std::size_t bar = urlAndType.rfind('|');
    const auto source =
        bar == urlAndType.npos ? std::nullopt : FromName<LinkSource>(ToLower(urlAndType.substr(bar + 1)));
    if (source) return HandleDeepLink(urlAndType.substr(0, bar), *source);
    HandleDeepLink(urlAndType, LinkSource::Unknown);  // a bar may belong to the link itself
}

void DeepLinks::HandleDeepLink(const std::string& url, LinkSource source) {
    Host().Get<Campaigns>()->CrmInitialized().OnCompleted(
        [this, url, source] { Follow(std::make_shared<QVDeepLink>(source, url)); });
}

// Queries may hold what is nobody's business: they stay out of the log.
void DeepLinks::Follow(const Link& link) {
    Log::Info("QuorvaneSDK.DeepLinks.HandleDeepLink ", link->Scheme, "://", link->Route);
    Host().Get<QVEventService>()->TrackDeepLink(false, link->ForEvents());
    // Listed before it is offered, since ConsumeDeepLink reports only what it finds in the list.
    // It compares pointers, so consuming a link twice reports it once.
    LatestDeepLinks.push_back(link);
    if (!link->code.empty() || (OnDeepLink && OnDeepLink(*link))) ConsumeDeepLink(link);
}

void DeepLinks::ConsumeDeepLink(const Link& link) {
    if (std::erase(LatestDeepLinks, link) > 0) Host().Get<QVEventService>()->TrackDeepLink(true, link->ForEvents());
}

}  // namespace Quorvane
