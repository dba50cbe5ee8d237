// JSON with members in the document's order. Include <nlohmann/json.hpp> only where members are read or written.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

using Json = nlohmann::ordered_json;

Json ParseJson(std::string_view text);                  // throws Json::parse_error where it is none
Json ReadJson(std::string_view text);                   // what is none comes out as a discarded value
std::string TextIn(const Json& json, const char* key);  // nothing where it is absent or of another kind
std::string JsonText(const Json& json, int indent = -1);
