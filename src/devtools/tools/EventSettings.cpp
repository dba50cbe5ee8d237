/*
 * Shifts events in time by changing their settings for this run and deleting stored preferences by
 * prefix.
 */
#include "devtools/tools/EventSettings.h"

#include <nlohmann/json.hpp>

#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "engine/storage/Preferences.h"

std::string EventSettings::InUtc(std::chrono::seconds fromNow) { return ServerTime::DateToString(NowUtc() + fromNow); }

std::string EventSettings::OnTheWall(std::chrono::seconds fromNow) {
    return ServerTime::DateToString(NowOnTheWall() + fromNow);
}

void EventSettings::Change(SettingsTurn turn, std::string_view group, Changes changes) {
    // Works on a copy of the whole group, so keys that aren't named in the changes keep their
    // values.
    Json values = RemoteValues::Group(group);
    for (const auto& [key, value] : changes) values[key] = value;
    // Must come before the reading again, which would otherwise find the old values.
    RemoteValues::Replace(group, values);
    RemoteValues::LetReadAgain(turn);
}

void EventSettings::Forget(std::string_view prefix) {
    for (const std::string& key : Preferences::Keys(prefix)) Preferences::Delete(key);
    Preferences::Save();
}
