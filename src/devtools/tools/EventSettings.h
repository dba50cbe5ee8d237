// What decides when an event begins and ends: settings of this run, and what the player's device remembers of it.
#pragma once

#include <chrono>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "core/settings/SettingsTurn.h"
#include "engine/base/Json.h"

namespace EventSettings {

// Dates as the settings write them.
std::string InUtc(std::chrono::seconds fromNow);
std::string OnTheWall(std::chrono::seconds fromNow);

using Changes = std::initializer_list<std::pair<const char*, Json>>;
void Change(SettingsTurn turn, std::string_view group, Changes changes);
void Forget(std::string_view prefix);  // of the keys

}  // namespace EventSettings
