/*
 * Turns JSON values into typed component fields and keeps the JSON library's calls behind plain
 * functions that the templates in the header can use. ReadAny picks a Read overload by the field's
 * type, or goes through IsArray, Item, Member and their like for lists, enumerations and records.
 * A Read that fails leaves its value as it was and puts the reason into the shared FieldContext,
 * which also resolves the paths of handles.
 */
#include "engine/object/FieldAccess.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/object/Object.h"

// Keeps the first reason only, so that a later failure cannot cover the one that came first.
// Returns false so that a reader can fail and return in one statement.
bool FieldContext::Fail(const std::string& reason) {
    if (error.empty()) error = reason;
    return false;
}

Object* FieldContext::Find(const std::string& path) {
    if (path.empty()) return root;
    if (path == ".") return own;
    // The search widens by one level at a time and ends after the root: from root/panel/title,
    // "icon" is tried below title, then panel, then root. The nearest match wins.
    for (Object* from = own; from; from = from == root ? nullptr : from->Parent()) {
        if (Object* found = from->FindChild(path)) return found;
    }
    Fail("there is no \"" + path + "\"");
    return nullptr;
}

namespace FieldValue {

bool Read(const Json& json, bool& value, FieldContext& context) {
    if (!json.is_boolean()) return context.Fail("true or false is needed");
    value = json.get<bool>();
    return true;
}

bool Read(const Json& json, int& value, FieldContext& context) {
    if (!json.is_number_integer()) return context.Fail("a whole number is needed");
    value = json.get<int>();
    return true;
}

bool Read(const Json& json, float& value, FieldContext& context) {
    if (!json.is_number()) return context.Fail("a number is needed");
    value = json.get<float>();
    return true;
}

bool Read(const Json& json, std::string& value, FieldContext& context) {
    if (!json.is_string()) return context.Fail("a text is needed");
    value = json.get<std::string>();
    return true;
}

bool Read(const Json& json, Vec2& value, FieldContext& context) {
    const bool isPair = json.is_array() && json.size() == 2 && json[0].is_number() && json[1].is_number();
    if (!isPair) return context.Fail("[x, y] is needed");
    value = {json[0].get<float>(), json[1].get<float>()};
    return true;
}

bool Read(const Json& json, Color& value, FieldContext& context) {
    const std::string text = json.is_string() ? json.get<std::string>() : "";
    unsigned bits = 0;
    // Starts after the "#"; the min keeps the start of an empty text from passing its end.
    const auto [end, error] =
        std::from_chars(text.data() + std::min<std::size_t>(1, text.size()), text.data() + text.size(), bits, 16);
    const bool isColor = text.starts_with('#') && (text.size() == 7 || text.size() == 9) && error == std::errc() &&
                         end == text.data() + text.size();
    if (!isColor) return context.Fail("a colour like \"#f2553d\" or \"#f2553d80\" is needed");
    // With eight digits the lowest byte is alpha: "#f2553d80" gives the colour f2553d and alpha
    // 128 / 255, about 0.5.
    value = text.size() == 7 ? Color::FromHex(bits) : Color::FromHex(bits >> 8, static_cast<float>(bits & 255) / 255);
    return true;
}

bool IsArray(const Json& json) { return json.is_array(); }
std::size_t Count(const Json& json) { return json.size(); }
const Json& Item(const Json& json, std::size_t index) { return json[index]; }

const Json* Member(const Json& json, const char* name) {
    if (!json.is_object()) return nullptr;
    const auto found = json.find(name);
    return found == json.end() ? nullptr : &*found;
}

bool CheckMembers(const Json& json, const std::vector<std::string_view>& known, FieldContext& context) {
    if (!json.is_object()) return context.Fail("a record { } is needed");
    for (const auto& [name, value] : json.items()) {
        // ReadAny passes the names that DescribeRecord visited, so a misspelt member is reported
        // instead of quietly leaving the default in place.
        if (std::ranges::find(known, name) == known.end()) return context.Fail("there is no member \"" + name + "\"");
    }
    return true;
}

bool IsText(const Json& json, std::string_view text) {
    return json.is_string() && json.get_ref<const std::string&>() == text;
}

Component* FindComponent(Object& object, bool (*matches)(const Component&)) {
    for (const auto& component : object.Components()) {
        if (matches(*component)) return component.get();
    }
    return nullptr;
}

}  // namespace FieldValue
