// Prices, rewards and rules that can change without a release, in named groups. The built-in ones under
// assets/settings/remote hold until remote ones arrive, and offline.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

namespace RemoteValues {

// As an int, bool, double or std::string; numbers, flags and texts convert into each other where that has a meaning.
// `fallback` where the group lacks the key or the value does not convert.
template <class Value>
Value Get(std::string_view group, std::string_view key, Value fallback = {});

// Of a group that is a single value.
template <class Value>
Value GetSingle(std::string_view group, Value fallback = {});

// The keys of a group, in its order.
std::vector<std::string> Keys(std::string_view group);

// The whole group as it stands, for groups with groups inside; null where there is none.
const Json& Group(std::string_view group);

// From the remote service. Replaces the whole group.
void Replace(std::string_view group, const Json& value);
void ReturnToBuiltIn();

// Many values are lists in one text.
std::vector<std::string> Split(std::string_view list, char separator = ',');
template <class Value>
std::optional<Value> Parse(std::string_view text);

}  // namespace RemoteValues
