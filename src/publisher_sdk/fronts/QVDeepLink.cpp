/*
 * Takes a link apart by plain text searches, without checking that it is well formed. The
 * constructor looks for a code in the unescaped text, then unwraps the game's own link and cuts
 * scheme, query, route and path from that. Parts that aren't found stay empty.
 */
#include "publisher_sdk/fronts/QVDeepLink.h"

#include <algorithm>
#include <string_view>

#include "engine/net/Url.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"

namespace Quorvane {
namespace {

using Links = QuorvaneSDKConfig::Links;

// Yields one part more than there are separators: "a//b" gives "a", "", "b", and an empty text
// gives one empty part. The constructor relies on this when it takes the front of the path.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t begin = 0, end = 0; end != text.npos; begin = end + 1) {
        end = text.find(separator, begin);
        parts.emplace_back(text.substr(begin, end == text.npos ? end : end - begin));
    }
    return parts;
}

// An unset name gives an empty mark, which the callers skip; a lone "/" or "=" would match nearly
// every link.
std::string MarkOf(const std::string& name, char end) { return name.empty() ? name : name + end; }

// What follows the first of the marks. A text of small letters and digits alone is a code by itself.
std::string CodeOf(const std::string& url, const Links& links) {
    std::size_t begin = url.npos;
    for (const std::string& mark :
         {MarkOf(links.shortLinkHost, '/'), MarkOf(links.trackerKey, '='), std::string("link_code=")}) {
        const std::size_t found = mark.empty() ? url.npos : url.find(mark);
        if (found != url.npos) begin = std::min(begin, found + mark.size());
    }
    if (begin < url.size()) {
        const std::string code = url.substr(begin, url.find_first_of("?&", begin) - begin);
        if (!code.empty()) return code;
    }
    const bool isBare = std::ranges::all_of(
        url, [](char letter) { return (letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9'); });
    return isBare ? url : "";
}

// An attribution service wraps the game's own link into one of its own.
std::string Unwrap(const std::string& url, const Links& links) {
    const std::string mark = MarkOf(links.deepLinkKey, '=');
    const std::size_t begin = mark.empty() ? url.npos : url.find(mark);
    return begin == url.npos ? url : UnescapeUrl(url.substr(begin + mark.size()));
}

QVRecord ReadQuery(std::string_view query) {
    QVRecord props;
    for (const std::string& piece : Split(query, '&')) {
        const std::vector<std::string> sides = Split(piece, '=');
        // A piece without "=" is dropped: "x=1&flag" leaves only x = 1.
        if (sides.size() > 1) props.Set(sides[0], sides[1]);
    }
    return props;
}

}  // namespace

QVDeepLink::QVDeepLink(LinkSource source, const std::string& url) : Source(source), RawURL(UnescapeUrl(url)) {
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    const Links links = config ? config->links : Links();
    code = CodeOf(RawURL, links);

    // Starts from `url` and not RawURL, because Unwrap unescapes what it takes out; RawURL would
    // be unescaped twice.
    const std::string link = Unwrap(url, links);
    const std::size_t begin = link.find_first_not_of(':');
    if (begin != link.npos) Scheme = link.substr(begin, link.find(':', begin) - begin);
    const std::size_t query = link.find('?');
    if (query != link.npos) Props = ReadQuery(std::string_view(link).substr(query + 1));

    const std::size_t route = link.find("://");
    if (route == link.npos) return;
    Route = link.substr(route + 3, link.find('?', route + 3) - route - 3);
    Path = Split(Route, '/');
    Domain = Path.front();
    Path.erase(Path.begin());
    if (!Path.empty()) Action = Path.back();
}

LinkFollowed QVDeepLink::ForEvents() const {
    return {
        .source = std::string(NameOf(Source)), .scheme = Scheme, .route = Route, .props = Props.ToJson(), .code = code};
}

}  // namespace Quorvane
