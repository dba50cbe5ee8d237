/*
 * Registers the device, with the token of a login if there is one, and reads who the player is and
 * which gift waits. An answer that isn't a filled JSON object is told to analytics.
 */
#include "social/questions/RegisterUser.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "ports/AnalyticsPort.h"

namespace {

// Anything else is no id.
std::string AsText(const Json& value) {
    // The server may send an id as a number or as text: 42 and "42" both become "42".
    if (value.is_string()) return value.get<std::string>();
    return value.is_number() ? JsonText(value) : "";
}

std::optional<RegisteredUser> ReadRegistered(const std::string& body) {
    const Json json = ReadJson(body);
    if (!json.is_object() || json.empty()) {
        const std::string error = "Did not receive a number when registering user in GameDatabaseManager: " + body;
        Analytics::Get().SendEvent("GameDatabase Register error", {{"error", error}});
        return {};
    }
    // contains() has to come first, because [] on a const object mustn't be used with a missing
    // key.
    if (!json.contains("gift") || !json.contains("id") || AsText(json["id"]).empty()) return {};
    // A gift that can't be read as a number counts as 0 coins, and a missing giftId becomes empty,
    // but a missing isNewFacebookUser throws.
    return RegisteredUser{.id = AsText(json["id"]),
                          .isNewFacebookUser = json.at("isNewFacebookUser").get<bool>(),
                          .gift = ReadNumber(AsText(json["gift"])).value_or(0),
                          .giftId = AsText(json.value("giftId", Json()))};
}

}  // namespace

Question<RegisteredUser> RegisterUser(const std::string& deviceId, const std::string& accessToken) {
    HttpFields fields = {{"deviceId", deviceId}};
    if (!accessToken.empty()) fields.push_back({"accessToken", accessToken});
    return {.page = DbScript("RegisterUser_Mod.php"),
            .fields = std::move(fields),
            .read = ReadRegistered,
            .failureEvent = "GameDatabase Register error"};
}
