#include "engine/base/Json.h"

#include <nlohmann/json.hpp>

Json ParseJson(std::string_view text) { return Json::parse(text); }

Json ReadJson(std::string_view text) { return Json::parse(text, nullptr, false); }

std::string TextIn(const Json& json, const char* key) {
    const auto found = json.find(key);
    return found != json.end() && found->is_string() ? found->get<std::string>() : "";
}

// Texts come from files, downloads and players: a broken letter is replaced, not thrown about.
std::string JsonText(const Json& json, int indent) {
    return json.dump(indent, ' ', false, Json::error_handler_t::replace);
}
