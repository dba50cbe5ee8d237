// Prices, rewards and rules that can change without a release, in named groups. The built-in ones under
// assets/settings/remote hold until remote ones arrive, and offline; the README there tells what they mean.
//
// Whoever makes something of them, a record or a calendar, does so when it is settled which ones hold, and again where
// others come later:
//
//     void TreasureHuntManager::OnBegin() {
//         RemoteValues::AddReader(SettingsTurn::TreasureHunt, *this, [this] { ReadSettings(); });
//     }
#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/settings/SettingsTurn.h"
#include "engine/base/Json.h"

class Component;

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

// Called then, and at once where that time has passed. Who finds nonsense keeps what he had and may throw.
void AddReader(SettingsTurn turn, Component& owner, std::function<void()> read);

// From the remote service: whole groups take the place of the built-in ones that the game knows by these names.
void Take(const Json& groups);
// They have arrived, or won't. Until others are taken, only the first call counts.
void LetAllRead();
// The readers of that turn once more: a value was changed by hand.
void LetReadAgain(SettingsTurn turn);

void Replace(std::string_view group, const Json& value);
// As the game starts: nothing has arrived.
void ReturnToBuiltIn();

// Many values are lists in one text.
std::vector<std::string> Split(std::string_view list, char separator = ',');
template <class Value>
std::optional<Value> Parse(std::string_view text);
// A date of that group. Where it can't be read the log tells, and what it belongs to stays off.
std::optional<std::chrono::sys_seconds> ParseDate(std::string_view group, std::string_view text);

}  // namespace RemoteValues
