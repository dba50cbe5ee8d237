#include "core/settings/RemoteValues.h"

#include <charconv>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/base/Log.h"

namespace RemoteValues {

namespace {

constexpr const char* builtInFolder = "assets/settings/remote";

Json ReadBuiltIn() {
    Json groups = Json::object();
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(builtInFolder, missing)) {
        std::ifstream file(entry.path());
        const Json read = Json::parse(file, nullptr, false);
        if (read.is_object()) {
            groups.update(read);
        } else {
            Log::Error("Not a file of settings: ", entry.path().string());
        }
    }
    if (missing) Log::Error("No built-in settings in ", builtInFolder);
    return groups;
}

Json& Groups() {
    static Json groups = ReadBuiltIn();
    return groups;
}

std::optional<double> Number(const Json& value) {
    if (value.is_number()) return value.get<double>();
    if (value.is_boolean()) return value.get<bool>() ? 1 : 0;
    if (!value.is_string()) return {};
    const std::string& text = value.get_ref<const std::string&>();
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return {};
    return number;
}

std::optional<std::string> Convert(const Json& value, const std::string*) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_null() || value.is_structured()) return {};
    return value.dump();
}

std::optional<double> Convert(const Json& value, const double*) { return Number(value); }

std::optional<int> Convert(const Json& value, const int*) {
    const auto number = Number(value);
    using Range = std::numeric_limits<int>;
    if (!number || *number < Range::min() || *number > Range::max()) return {};
    return static_cast<int>(std::nearbyint(*number));  // halves to the even one
}

std::optional<bool> Convert(const Json& value, const bool*) {
    if (value == "true") return true;
    if (value == "false") return false;
    const auto number = Number(value);
    return number ? std::optional(*number != 0) : std::nullopt;
}

const Json absent;

}  // namespace

const Json& Group(std::string_view group) {
    auto found = Groups().find(group);
    return found == Groups().end() ? absent : *found;
}

template <class Value>
Value GetSingle(std::string_view group, Value fallback) {
    return Convert(Group(group), &fallback).value_or(fallback);
}

template <class Value>
Value Get(std::string_view group, std::string_view key, Value fallback) {
    const Json& values = Group(group);
    if (!values.is_object()) return fallback;
    auto found = values.find(key);
    return found == values.end() ? fallback : Convert(*found, &fallback).value_or(fallback);
}

template <class Value>
std::optional<Value> Parse(std::string_view text) {
    return Convert(Json(text), static_cast<const Value*>(nullptr));
}

template int Get(std::string_view, std::string_view, int);
template bool Get(std::string_view, std::string_view, bool);
template double Get(std::string_view, std::string_view, double);
template std::string Get(std::string_view, std::string_view, std::string);
template int GetSingle(std::string_view, int);
template bool GetSingle(std::string_view, bool);
template double GetSingle(std::string_view, double);
template std::string GetSingle(std::string_view, std::string);

template std::optional<int> Parse(std::string_view);
template std::optional<bool> Parse(std::string_view);
template std::optional<double> Parse(std::string_view);

std::vector<std::string> Keys(std::string_view group) {
    std::vector<std::string> keys;
    const Json& values = Group(group);
    if (!values.is_object()) return keys;
    for (const auto& [key, value] : values.items()) keys.push_back(key);
    return keys;
}

void Replace(std::string_view group, const Json& value) { Groups()[std::string(group)] = value; }

void ReturnToBuiltIn() { Groups() = ReadBuiltIn(); }

std::vector<std::string> Split(std::string_view list, char separator) {
    std::vector<std::string> parts;
    for (size_t begin = 0, end = 0; end != list.npos; begin = end + 1) {
        end = list.find(separator, begin);
        parts.emplace_back(list.substr(begin, end == list.npos ? end : end - begin));
    }
    return parts;
}

}  // namespace RemoteValues
