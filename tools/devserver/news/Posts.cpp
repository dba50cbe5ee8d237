// news-feed/wp-json/acf/v3/posts?filter[meta_query][0][key]=minlevel&...: the posts that pass all conditions.
#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "tools/devserver/news/News.h"
#include "tools/devserver/publisher/Publisher.h"

namespace {

// "filter[meta_query][2][0][key]" becomes conditions["2"]["0"]["key"].
Json ReadConditions(const DevRequest& request) {
    constexpr std::string_view prefix = "filter[meta_query]";
    Json conditions = Json::object();
    for (const auto& [name, value] : request.fields) {
        if (!name.starts_with(prefix)) continue;
        Json* place = &conditions;
        // Each round takes the name between one pair of brackets and steps a level down; the
        // brackets of Json add levels that are not there yet. For "[0][key]" the first round
        // reaches "0", the second "key" within it, and then no "]" is left.
        for (std::size_t at = prefix.size(), end; (end = name.find(']', at)) != name.npos; at = end + 1) {
            place = &(*place)[name.substr(at + 1, end - at - 1)];
        }
        *place = value;
    }
    return conditions;
}

// Strings without their quotes, so that a 5 and a "5" in a post compare alike.
std::string TextOf(const Json& value) { return value.is_string() ? value.get<std::string>() : JsonText(value); }

// With NUMERIC, 9 against 12 gives -3 and "<" holds; as text "9" comes after "12" and it does not.
// A key that the post lacks counts as empty text, or as 0 among numbers. A comparison other than
// the three below is taken as "=".
bool Holds(const Json& condition, const Json& post) {
    const std::string key = condition.value("key", ""), wanted = condition.value("value", "");
    const std::string compare = condition.value("compare", "=");
    const std::string have = post.contains(key) ? TextOf(post[key]) : "";
    int order = have.compare(wanted);
    if (condition.value("type", "") == "NUMERIC") order = std::atoi(have.c_str()) - std::atoi(wanted.c_str());
    if (compare == "<") return order < 0;
    if (compare == "<=") return order <= 0;
    if (compare == ">") return order > 0;
    return order == 0;
}

// A part with a "key" is a single condition, anything else a group whose parts are tried in turn.
// OR ends at the first part that passes, AND at the first that fails. An empty AND group passes,
// so a request without conditions gets all posts.
bool Passes(const Json& conditions, const Json& post) {
    if (conditions.contains("key")) return Holds(conditions, post);
    const bool isAnyEnough = conditions.value("relation", "AND") == "OR";
    for (const auto& [name, part] : conditions.items()) {
        // Skips "relation", which is text beside the conditions and not one of them.
        if (part.is_object() && Passes(part, post) == isAnyEnough) return isAnyEnough;
    }
    return !isAnyEnough;
}

DevReply Posts(const Publisher& publisher, const DevRequest& request) {
    const Json conditions = ReadConditions(request);
    Json passing = Json::array();
    // Without a folder or a file this is null, the loop does not run, and the answer is an empty
    // list.
    for (const Json& post : publisher.ReadCampaignFile("news.json", request)) {
        if (Passes(conditions, post["acf"])) passing.push_back(post);
    }
    return {.type = "application/json", .body = JsonText(passing), .note = Text(passing.size(), " posts")};
}

}  // namespace

void AddNewsPages(DevServer& server, std::shared_ptr<const Publisher> publisher) {
    server.Add("/news-feed/wp-json/acf/v3/posts", [publisher = std::move(publisher)](const DevRequest& request) {
        // A slip in the news file, or conditions of an unexpected shape, throw; the reason then
        // reaches both the reader and the log's note.
        try {
            return Posts(*publisher, request);
        } catch (const std::exception& slip) {
            return DevReply{.status = 500, .body = slip.what(), .note = slip.what()};
        }
    });
}
