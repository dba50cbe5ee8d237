/*
 * Writes records as JSON straight into one string, and reads them back through the JSON library.
 * ToJson appends each property with AppendJsonMember, which lets JsonWriter choose the form by the
 * kind of value. FromJson sends each member through ReadValue, which keeps as text what a QVValue
 * has no kind for. TextOf, NumberOf and FlagOf let a value of one kind be read as another.
 */
#include "publisher_sdk/base/QVRecord.h"

#include <array>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/ParseNumber.h"
#include "engine/base/Text.h"
#include "engine/base/Utf8.h"

namespace Quorvane {
namespace {

// Letters that stand in JSON as they are. Every byte of every event is looked up.
constexpr std::array<bool, 256> plain = [] {
    std::array<bool, 256> table{};
    // Control characters, the quote, the backslash and all bytes from 0x80 stay false and go to
    // AppendEscaped.
    for (int letter = 0x20; letter < 0x80; ++letter) table[letter] = letter != '"' && letter != '\\';
    return table;
}();

void AppendEscaped(std::string& out, std::string_view text, std::size_t& at) {
    const char letter = text[at];
    const auto code = static_cast<unsigned char>(letter);
    if (code >= 0x80) return AppendUtf8(out, NextUtf8(text, at));  // a broken one would spoil the whole batch
    ++at;
    if (code >= 0x20) {
        // Of the printable letters only the quote and the backslash get here; the others are
        // plain.
        out += {'\\', letter};
    } else {
        constexpr char digits[] = "0123456789abcdef";
        out += {'\\', 'u', '0', '0', digits[code >> 4], digits[code & 15]};
    }
}

void AppendJsonText(std::string& out, std::string_view text) {
    out += '"';
    for (std::size_t at = 0; at < text.size();) {
        // A run of plain letters is appended in one piece, which is the usual case for a whole
        // text.
        const std::size_t begin = at;
        while (at < text.size() && plain[static_cast<unsigned char>(text[at])]) ++at;
        out.append(text, begin, at - begin);
        if (at < text.size()) AppendEscaped(out, text, at);
    }
    out += '"';
}

void AppendKey(std::string& out, std::string_view key) {
    // An opening brace at the end means that this is the first member. A text value can't be
    // mistaken for it, since it ends with its quote.
    if (!out.ends_with('{')) out += ',';
    AppendJsonText(out, key);
    out += ':';
}

template <class Number>
void AppendNumber(std::string& out, Number number) {
    // Enough for the longest long long, 20 characters, and for the shortest exact form of a
    // double, at most 24.
    char text[32];
    out.append(text, std::to_chars(text, text + sizeof text, number).ptr);
}

struct JsonWriter {
    std::string& out;
    void operator()(std::monostate) const { out += "null"; }
    void operator()(bool value) const { out += value ? "true" : "false"; }
    void operator()(long long value) const { AppendNumber(out, value); }
    void operator()(double value) const {
        // JSON has no infinity and no NaN.
        if (std::isfinite(value)) {
            AppendNumber(out, value);
        } else {
            out += "null";
        }
    }
    void operator()(const std::string& value) const { AppendJsonText(out, value); }
    void operator()(const QVList& value) const {
        out += '[';
        for (const std::string& text : value) {
            // Compares addresses, not texts, so a later entry equal to the first still gets its
            // comma.
            if (&text != &value.front()) out += ',';
            AppendJsonText(out, text);
        }
        out += ']';
    }
};

QVValue ReadValue(const Json& json) {
    switch (json.type()) {
        case Json::value_t::boolean:
            return json.get<bool>();
        case Json::value_t::number_integer:
        case Json::value_t::number_unsigned:
            return json.get<long long>();
        case Json::value_t::number_float:
            return json.get<double>();
        case Json::value_t::string:
            return json.get<std::string>();
        case Json::value_t::array: {
            QVList list;
            // A QVList holds texts alone; entries of other kinds are kept as their JSON text.
            for (const Json& entry : json)
                list.push_back(entry.is_string() ? entry.get<std::string>() : JsonText(entry));
            return list;
        }
        case Json::value_t::object:
            return JsonText(json);
        default:
            // A null is read as missing, and missing is written as null.
            return {};
    }
}

}  // namespace

// An empty list counts as neither.
bool IsMissingOrEmpty(const QVValue& value) {
    const std::string* text = std::get_if<std::string>(&value);
    return text ? text->empty() : IsMissing(value);
}

std::string TextOf(const QVValue& value) {
    if (const std::string* text = std::get_if<std::string>(&value)) return *text;
    if (const bool* flag = std::get_if<bool>(&value)) return *flag ? "True" : "False";
    std::string text;
    if (!IsMissing(value)) AppendJson(text, value);
    return text;
}

std::optional<double> NumberOf(const QVValue& value) {
    if (const bool* flag = std::get_if<bool>(&value)) return *flag;
    if (const long long* number = std::get_if<long long>(&value)) return static_cast<double>(*number);
    if (const double* number = std::get_if<double>(&value)) return *number;
    const std::string* text = std::get_if<std::string>(&value);
    double number = 0;
    // A text that parses to infinity or NaN is no number here.
    const bool isNumber = text && ParseNumber(*text, number) && std::isfinite(number);
    return isNumber ? std::optional(number) : std::nullopt;
}

std::optional<bool> FlagOf(const QVValue& value) {
    if (const std::string* text = std::get_if<std::string>(&value)) {
        const std::string word = ToLower(*text);
        if (word == "true" || word == "false") return word == "true";
    }
    // Other texts count by their number: "0" is false, "2" is true, and "yes" gives none.
    const auto number = NumberOf(value);
    return number ? std::optional(*number != 0) : std::nullopt;
}

const QVValue* QVRecord::Find(std::string_view key) const {
    for (const QVProperty& property : properties) {
        if (property.key == key) return &property.value;
    }
    return nullptr;
}

QVValue QVRecord::Get(std::string_view key) const {
    const QVValue* value = Find(key);
    return value ? *value : QVValue();
}

void QVRecord::Set(std::string_view key, QVValue value) {
    if (const QVValue* old = Find(key)) {
        // Find is const only so that reading can use it; the record itself may be changed here. If
        // Append has put the key in twice, the first one changes.
        const_cast<QVValue&>(*old) = std::move(value);
    } else {
        Append(key, std::move(value));
    }
}

void QVRecord::Remove(std::string_view key) {
    // Takes out every property of that key, as Append doesn't look for an earlier one.
    std::erase_if(properties, [key](const QVProperty& property) { return property.key == key; });
}

std::string QVRecord::ToJson(std::size_t spare) const {
    std::string text = "{";
    // An estimate of 48 bytes for each property, to spare the string from growing in steps. The
    // spare room is for what the caller appends.
    text.reserve(48 * properties.size() + spare);
    for (const QVProperty& property : properties) AppendJsonMember(text, property.key, property.value);
    text += '}';
    return text;
}

std::optional<QVRecord> QVRecord::FromJson(std::string_view text) {
    const Json json = ReadJson(text);
    if (!json.is_object()) return {};
    QVRecord record;
    // Append needs no search, since a parsed object holds each key once.
    for (const auto& [key, value] : json.items()) record.Append(key, ReadValue(value));
    return record;
}

void AppendJson(std::string& out, const QVValue& value) { std::visit(JsonWriter{out}, value); }

void AppendJsonMember(std::string& out, std::string_view key, const QVValue& value) {
    AppendKey(out, key);
    AppendJson(out, value);
}

// Spares a plain text the copy into a QVValue.
void AppendJsonMember(std::string& out, std::string_view key, const std::string& text) {
    AppendKey(out, key);
    AppendJsonText(out, text);
}

}  // namespace Quorvane
