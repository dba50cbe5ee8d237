/*
 * Holds groups of settings that start as the built-in files and may be replaced by values from
 * outside. Take puts new groups in, then LetAllRead calls the registered readers in the order of
 * their turns, and these fetch what they need through Get and its relatives. Each read converts
 * the JSON to the type of the caller's fallback and returns that fallback where it can't. The
 * current groups, the list of readers and the flag haveArrived are shared by the whole namespace.
 */
#include "core/settings/RemoteValues.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <limits>
#include <nlohmann/json.hpp>
#include <set>

#include "core/net/ServerTime.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/ParseNumber.h"
#include "engine/base/Text.h"
#include "engine/object/ClassInfo.h"
#include "engine/storage/Files.h"

namespace RemoteValues {

namespace {

constexpr const char* builtInFolder = "assets/settings/remote";

Json ReadBuiltIn() {
    Json groups = Json::object();
    std::error_code missing;
    // With the error code, a missing folder gives an empty loop instead of an exception, and is
    // logged below.
    for (const auto& entry : std::filesystem::directory_iterator(builtInFolder, missing)) {
        if (entry.path().extension() != ".json") continue;
        const Json read = ReadJson(Files::Read(entry.path()).value_or(""));
        if (read.is_object()) {
            // Merges by group name: a group found in two files is taken whole from the one read
            // later, and the order of a directory is not specified.
            groups.update(read);
        } else {
            Log::Error("Not a file of settings: ", entry.path().string());
        }
    }
    if (missing) Log::Error("No built-in settings in ", builtInFolder);
    return groups;
}

const Json& BuiltIn() {
    static const Json groups = ReadBuiltIn();
    return groups;
}

Json& Groups() {
    // A copy, so that BuiltIn stays untouched for Take and ReturnToBuiltIn to go back to.
    static Json groups = BuiltIn();
    return groups;
}

// Without what people write around it in a list.
std::string_view Word(const Json& value) {
    return value.is_string() ? Trimmed(value.get_ref<const std::string&>()) : std::string_view();
}

// Takes numbers, booleans as 1 or 0, and texts that spell a finite number. Any other kind gives an
// empty word, which is expected to spell none.
std::optional<double> Number(const Json& value) {
    if (value.is_number()) return value.get<double>();
    if (value.is_boolean()) return value.get<bool>() ? 1 : 0;
    double number = 0;
    const bool isNumber = ParseNumber(Word(value), number) && std::isfinite(number);
    return isNumber ? std::optional(number) : std::nullopt;
}

// The pointer in each Convert only selects the overload by its type and is never read, so callers
// may pass null.
std::optional<std::string> Convert(const Json& value, const std::string*) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_null() || value.is_structured()) return {};
    return JsonText(value);
}

std::optional<double> Convert(const Json& value, const double*) { return Number(value); }

std::optional<int> Convert(const Json& value, const int*) {
    const auto number = Number(value);
    using Range = std::numeric_limits<int>;
    // Checked before the cast, since casting a double outside the range of int is undefined.
    if (!number || *number < Range::min() || *number > Range::max()) return {};
    // 2.5 becomes 2 and 3.5 becomes 4.
    return static_cast<int>(std::nearbyint(*number));  // halves to the even one
}

std::optional<bool> Convert(const Json& value, const bool*) {
    // A JSON true or false is no text, so it gives an empty word here and is converted through
    // Number as 1 or 0.
    const std::string word = ToLower(Word(value));
    if (word == "true" || word == "false") return word == "true";
    const auto number = Number(value);
    return number ? std::optional(*number != 0) : std::nullopt;
}

// Stands for any group that doesn't exist. Being null, it is neither an object nor convertible, so
// reads from it end in the fallback.
const Json absent;

// Groups that hold other values than the game expects are nobody's business but the sender's.
bool HasShapeOf(const Json& value, const Json& old) {
    if (old.is_object() != value.is_object()) return false;
    // Any single value may replace another, even a text a number, as Convert sorts that out on
    // reading. Null and lists are refused.
    return value.is_object() || Convert(value, static_cast<const std::string*>(nullptr)).has_value();
}

// The log tells of each value once, however often it is read.
void Refuse(std::string_view group, std::string_view key, const Json& value) {
    static std::set<std::string> told;
    std::string line =
        Text("The remote value \"", group, "\" ", key, " makes no sense here: ", JsonText(value).substr(0, 100));
    // The whole line is what is remembered, so long values that agree in their first 100
    // characters are reported once between them.
    if (told.insert(line).second) Log::Warning(line);
}

struct Reader {
    SettingsTurn turn;
    Handle<Component> owner;
    std::function<void()> read;
};
std::vector<Reader>& Readers() {
    static std::vector<Reader> readers;
    return readers;
}
// True once LetAllRead has run for the current groups. From then on AddReader lets a newcomer read
// at once.
bool haveArrived = false;

// What one of them can't read stops nobody else.
void LetRead(const Reader& reader) {
    if (!reader.owner) return;
    // Taken before the call, so that the error can still name the owner if reading destroys it.
    const std::string name = reader.owner->Info().Name();
    try {
        reader.read();
    } catch (const std::exception& error) {
        Log::Error(name, " can't read its remote values and keeps those it had: ", error.what());
    }
}

}  // namespace

// The reference points into the current groups, so don't keep it across Replace, Take or
// ReturnToBuiltIn.
const Json& Group(std::string_view group) {
    auto found = Groups().find(group);
    return found == Groups().end() ? absent : *found;
}

template <class Value>
Value GetSingle(std::string_view group, Value fallback) {
    // For a group that is itself one value. Unlike Get, it falls back without a warning.
    return Convert(Group(group), &fallback).value_or(fallback);
}

template <class Value>
Value Get(std::string_view group, std::string_view key, Value fallback) {
    const Json& values = Group(group);
    if (!values.is_object()) return fallback;
    auto found = values.find(key);
    // An absent key is normal and goes unreported. Only a value that is there but can't be
    // converted is refused aloud.
    if (found == values.end()) return fallback;
    if (auto value = Convert(*found, &fallback)) return *std::move(value);
    Refuse(group, key, *found);
    return fallback;
}

template <class Value>
std::optional<Value> Parse(std::string_view text) {
    return Convert(Json(text), static_cast<const Value*>(nullptr));
}

std::optional<std::chrono::sys_seconds> ParseDate(std::string_view group, std::string_view text) {
    const auto date = ServerTime::ParseTime(text);
    if (!date) Refuse(group, "date", Json(text));
    return date;
}

// The template bodies are in this file, so other files can link only against the types listed
// here. A further type needs its own line.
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

void Take(const Json& groups) {
    if (!groups.is_object()) return;
    // Starts from the built-in groups each time, so nothing from an earlier delivery survives in a
    // group that this one omits.
    Groups() = BuiltIn();
    // Lets the next LetAllRead call every reader again.
    haveArrived = false;
    for (const auto& [name, value] : groups.items()) {
        const Json& old = Group(name);
        if (old.is_null()) {
            Log::Info("Remote values for another game than this: \"", name, "\"");
        } else if (HasShapeOf(value, old)) {
            // The group is replaced whole and not merged. If the built-in one has a and b and the
            // new one only a, then Get for b returns the caller's fallback and not the built-in
            // value.
            Replace(name, value);
        } else {
            Refuse(name, "as a whole", value);
        }
    }
}

void ReturnToBuiltIn() {
    Groups() = BuiltIn();
    // Readers that have already had their turn are dropped, while those still waiting for a first
    // delivery stay registered.
    if (std::exchange(haveArrived, false)) Readers().clear();
}

void AddReader(SettingsTurn turn, Component& owner, std::function<void()> read) {
    const Reader reader{turn, owner, std::move(read)};
    std::erase_if(Readers(), [](const Reader& one) { return !one.owner; });
    // upper_bound places the newcomer behind those of the same turn, so they read in the order in
    // which they were added.
    Readers().insert(std::ranges::upper_bound(Readers(), turn, {}, &Reader::turn), reader);
    // Uses the local copy, since the reader may add others and so move the elements of the list.
    if (haveArrived) LetRead(reader);
}

// A reader may bring others.
void LetAllRead() {
    // The flag rises before the loop, so a reader added during it reads at once in AddReader. The
    // loop runs over a copy, which neither shifts under it nor contains the newcomer, so nobody
    // reads twice.
    if (std::exchange(haveArrived, true)) return;
    for (const Reader& reader : std::vector(Readers())) LetRead(reader);
}

void LetReadAgain(SettingsTurn turn) {
    // Works on a copy as well, because a reader may change the list.
    for (const Reader& reader : std::vector(Readers())) {
        if (reader.turn == turn) LetRead(reader);
    }
}

std::vector<std::string> Split(std::string_view list, char separator) {
    std::vector<std::string> parts;
    // Empty parts are kept: "a,,b" gives three parts, "a," gives "a" and an empty one, and an
    // empty list gives one empty part. When no separator is left, end is npos, and the loop stops
    // after adding the rest.
    for (size_t begin = 0, end = 0; end != list.npos; begin = end + 1) {
        end = list.find(separator, begin);
        parts.emplace_back(list.substr(begin, end == list.npos ? end : end - begin));
    }
    return parts;
}

}  // namespace RemoteValues
