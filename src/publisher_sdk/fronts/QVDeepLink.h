// A link that opens the game, taken apart: myapp://shop/offers/42?x=1 leads to the domain "shop", along "offers" and
// "42", with x = 1.
#pragma once

#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "publisher_sdk/base/QVRecord.h"
#include "publisher_sdk/events/IAnalytics.h"

namespace Quorvane {

enum class LinkSource { Unknown, Internal, Notification, Direct, Deferred };

}  // namespace Quorvane

template <>
inline constexpr EnumMember<Quorvane::LinkSource> enumMembers<Quorvane::LinkSource>[] = {
    {Quorvane::LinkSource::Unknown, "unknown"},
    {Quorvane::LinkSource::Internal, "internal"},
    {Quorvane::LinkSource::Notification, "notification"},
    {Quorvane::LinkSource::Direct, "direct"},
    {Quorvane::LinkSource::Deferred, "deferred"}};

namespace Quorvane {

struct QVDeepLink {
    QVDeepLink(LinkSource source, const std::string& url);
    LinkFollowed ForEvents() const;

    LinkSource Source = LinkSource::Unknown;
    std::string Scheme;
    std::string Route;   // between "://" and the query
    std::string RawURL;  // all of it, unescaped
    std::string Domain;
    std::vector<std::string> Path;
    std::string Action;  // the end of the path
    QVRecord Props;      // of the query, as they are written there
    std::string code;    // of whoever made the link; the library follows it by itself
};

}  // namespace Quorvane
