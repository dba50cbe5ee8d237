/*
 * Sets up the publisher's pages and holds what they share: the keys from the game's settings and
 * the events that have arrived. The constructor reads the keys once, and AddPublisherPages then
 * ties each path to a method of one common Publisher. Replies that pass through Answer are checked
 * for the game's key and stamped with the desk's time. The events, their identities and the count
 * of doubles change together under one mutex.
 */
#include "tools/devserver/publisher/Publisher.h"

#include <chrono>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "tools/devserver/desk/RelativeDates.h"

Publisher::Publisher() {
    const auto text = Files::Read("assets/settings/QuorvaneSDKConfig.json");
    const Json settings = ReadJson(text.value_or("{}"));
    apiKey = settings.value(Json::json_pointer("/key/qv_api_key"), "");
    const Json campaigns = settings.value(Json::json_pointer("/key/crm/crm"), Json::object());
    for (const auto& [name, value] : campaigns.items()) {
        // Any text setting whose name ends so is accepted as a client key by CampaignFile.
        if (name.ends_with("_key") && value.is_string()) campaignKeys.insert(value.get<std::string>());
    }
    rateKey = settings.value(Json::json_pointer("/key/other/trevash/api_key"), "");
}

// The copy is made under the lock, so the caller can go through it while new events arrive.
std::vector<std::string> Publisher::Events() const {
    const std::scoped_lock lock(mutex);
    return events;
}

int Publisher::Doubles() const {
    const std::scoped_lock lock(mutex);
    return doubles;
}

bool Publisher::Keep(const std::string& identity, std::string event) {
    const std::scoped_lock lock(mutex);
    // Looking up and storing share one lock, so of two equal events at the same moment just one is
    // new. The identity alone decides, even if the rest of the event differs.
    const bool isNew = known.insert(identity).second;
    if (isNew) {
        events.push_back(std::move(event));
    } else {
        ++doubles;
    }
    return isNew;
}

DevReply Publisher::Answer(const DevRequest& request, DevReply page) const {
    using namespace std::chrono;
    // Replaces a page that is already made. A method that changes something must therefore ask
    // Answer first, as Analytics does.
    if (request.Header("x-api-key") != apiKey) page = {.status = 403, .body = "The key is not valid"};
    const auto now = duration_cast<milliseconds>(DeskTime::Now().time_since_epoch());
    page.headers["Qv-Utctime"] = Text(now.count());
    return page;
}

std::shared_ptr<Publisher> AddPublisherPages(DevServer& server) {
    const auto publisher = std::make_shared<Publisher>();
    const auto add = [&](std::string_view name, auto page) {
        // Each handler shares ownership, so the publisher lives as long as any of them.
        server.Add(Text("/publisher/", name),
                   [publisher, page](const DevRequest& request) { return (*publisher.*page)(request); });
    };
    add("register", &Publisher::Register);
    add("utctime", &Publisher::UtcTime);
    // Analytics and Rate read what follows the slash from the path themselves.
    add("analytics/", &Publisher::Analytics);
    add("trevash/v1/", &Publisher::Rate);
    add("campaigns", &Publisher::Campaigns);
    add("campaigns/files", &Publisher::CampaignFile);
    add("products", &Publisher::Products);
    add("events", &Publisher::ShowEvents);
    return publisher;
}
