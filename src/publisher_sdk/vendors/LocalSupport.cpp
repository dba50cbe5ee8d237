/*
 * Plays the phone's library from a settings file that is read once. Answers that a phone would
 * give later go as messages to the object "QuorvaneSDK", a frame after the question, by way of the
 * main thread dispatcher. Reminders are only listed, in memory and in a file that is rewritten
 * with each change; nothing here raises them when they are due.
 */
#include "publisher_sdk/vendors/LocalSupport.h"

#include <cstdlib>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/base/QVMainThreadDispatcher.h"
#include "publisher_sdk/vendors/Journal.h"

namespace Quorvane {
namespace {

// Returns a reference to the pointer, so that Use can set it and Get read it.
NativeSupport*& ChosenSupport() {
    static NativeSupport* chosen = nullptr;
    return chosen;
}

Routine SendInNextFrame(std::string handler, std::string text) {
    co_await NextFrame();
    SendToSdk(handler, text);
}

}  // namespace

NativeSupport& NativeSupport::Get() {
    if (ChosenSupport()) return *ChosenSupport();
    // Built with the first call that finds no other in place, and the device file is read only
    // then.
    static LocalSupport ofTheDesk;
    return ofTheDesk;
}

// The pointer isn't owned: the object has to live as long as it is in use. Null brings back that
// of the desk.
void NativeSupport::Use(NativeSupport* other) { ChosenSupport() = other; }

void SendToSdk(const std::string& handler, const std::string& text) {
    // Without that object the message is dropped.
    if (Object* sdk = World::Find("QuorvaneSDK")) sdk->Send(handler, {text, 0, {}});
}

void SendToSdkLater(std::string handler, std::string text) {
    QVMainThreadDispatcher::Instance().Start(SendInNextFrame(std::move(handler), std::move(text)));
}

LocalSupport::LocalSupport() : device(ReadJson(Files::Read("assets/settings/LocalDevice.json").value_or("{}"))) {}

std::string LocalSupport::Value(const char* key) const {
    // A missing entry, or one that isn't text, gives an empty string. AdvertisingId therefore
    // returns an empty text rather than none.
    return device.is_object() && device.contains(key) && device[key].is_string() ? device[key].get<std::string>() : "";
}

std::optional<std::string> LocalSupport::CompleteDeviceInfo() {
    if (!device.is_object() || !device.contains("info")) return {};
    return JsonText(device["info"]);
}

std::optional<std::string> LocalSupport::PackageName() {
    const Json info = ReadJson(CompleteDeviceInfo().value_or(""));
    // The name stands within "info", not beside it, and has to be text, or get throws.
    if (!info.is_object() || !info.contains("packageName")) return {};
    return info["packageName"].get<std::string>();
}

void LocalSupport::ShowAlert(const DialogConfig& config) {
    // Captures nothing, so it can be called long after ShowAlert has returned.
    const auto answer = [](bool isPositive) {
        SendToSdkLater("QVAlertCallback", isPositive ? "positive" : "negative");
    };
    if (showAlert) return showAlert(config, answer);
    Log::Info(config.title, ": ", config.message);
    answer(true);
}

int LocalSupport::ScheduleLocalNotification(const std::string& title, const std::string& message, int seconds) {
    // The present is cut to whole seconds first: 100.9 and a delay of 60 give 160.
    const auto due = std::chrono::floor<std::chrono::seconds>(Clock::Utc()) + std::chrono::seconds(seconds);
    // Ids count from 1 in each run.
    notifications.push_back(
        {{"id", ++lastNotification}, {"due", due.time_since_epoch().count()}, {"title", title}, {"message", message}});
    SaveNotifications();
    Journal::Write("phone", "reminds", {{"due", due.time_since_epoch().count()}, {"title", title}, {"text", message}});
    return lastNotification;
}

void LocalSupport::CancelAllLocalNotifications() {
    if (!notifications.empty()) Journal::Write("phone", "forgets reminders");
    // Leaves an empty array, not null, as get_ref in CancelLocalNotification needs one.
    notifications.clear();
    SaveNotifications();
}

void LocalSupport::CancelLocalNotification(int id) {
    // An unknown id removes nothing.
    std::erase_if(notifications.get_ref<Json::array_t&>(), [id](const Json& entry) { return entry["id"] == id; });
    SaveNotifications();
}

std::string LocalSupport::NotificationsFile() { return Files::DataFolder() + "/notifications.json"; }

void LocalSupport::SaveNotifications() const { Files::Write(NotificationsFile(), JsonText(notifications, 4) + "\n"); }

int LocalSupport::PermissionStatus(const std::string& permission) {
    if (!device.is_object() || !device.contains("permissions")) return 0;
    return device["permissions"].value(permission, 0);
}

void LocalSupport::RequestPermissions(const std::vector<std::string>& permissions) {
    std::string answers;
    for (const std::string& permission : permissions) {
        if (!answers.empty()) answers += '|';
        // One message answers for all, joined by "|". Status 0 stays 0 and anything else becomes
        // -1; asking changes no status.
        answers +=
            JsonText(Json{{"Permission", permission}, {"RawStatus", PermissionStatus(permission) == 0 ? 0 : -1}});
    }
    SendToSdkLater("QVAndroidPermissionCallback", std::move(answers));
}

void LocalSupport::Crash() { std::abort(); }

}  // namespace Quorvane
