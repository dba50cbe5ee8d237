/*
 * Asks the server for the newest version when the menu starts, stores a usable answer and compares
 * the stored text with the running build. If that is older, a ClientUpdateAvailable notification
 * goes out, which this same manager hears and turns into a screen that waits its turn in
 * WindowsManager. Because the comparison reads the stored text in each case, a failed request
 * takes the same path as a successful one.
 */
#include "services/care/NewVersionManager.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/Question.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/ParseNumber.h"
#include "engine/base/Text.h"
#include "play/features/WindowsManager.h"
#include "services/care/UIVersionUpdateUINotification.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/widgets/VersionLabel.h"

REGISTER(NewVersionManager);

namespace {

constexpr const char* cachedKey = "cachedVersion";

// Gives nothing for text that is no number, so callers choose their own fallback: 1 for the build,
// 0 for the server's line.
std::optional<float> ReadVersion(std::string_view text) {
    float version = 0;
    return ParseNumber(Trimmed(text), version) ? std::optional(version) : std::nullopt;
}

// Splits at each line break and keeps what follows the last one. Even an empty text gives one
// empty line, which is why callers may use front() unchecked.
std::vector<std::string> Lines(std::string_view text) {
    std::vector<std::string> lines;
    for (std::size_t end; (end = text.find('\n')) != text.npos; text.remove_prefix(end + 1)) {
        lines.emplace_back(text.substr(0, end));
    }
    lines.emplace_back(text);
    return lines;
}

// A page that doesn't begin with a version is about something else, and the last answer holds.
std::optional<std::string> ReadAnswer(const std::string& body) {
    return ReadVersion(Lines(body).front()) ? std::optional(body) : std::nullopt;
}

Question<std::string> NewestVersion(const std::string& language) {
    return {.page = "version.php",
            .fields = {{"platform", "Android_Kelvora"},
                       {"client", Text(NewVersionManager::LocalVersion())},
                       {"language", language}},
            .isGet = true,
            .read = ReadAnswer};
}

}  // namespace

float NewVersionManager::LocalVersion() { return ReadVersion(AppVersion::build).value_or(1); }

void NewVersionManager::OnBegin() {
    NotificationCenter::AddListener({this, &NewVersionManager::OnMenuStarted}, NotificationType::MenuStarted);
    NotificationCenter::AddListener({this, &NewVersionManager::OnClientUpdateAvailable},
                                    NotificationType::ClientUpdateAvailable);
}

void NewVersionManager::OnMenuStarted() { Check(Localization::Language()); }

void NewVersionManager::Check(const std::string& language) {
    // Without an answer the stored text is left alone. It is kept raw and compared anew each time,
    // so once the player has updated, the same text no longer announces anything.
    Ask<std::string>(*this, NewestVersion(language), [](const std::optional<std::string>& answer) {
        if (answer) {
            QXPrefs::SetString(cachedKey, *answer);
            QXPrefs::Save();
        }
        const auto update = ParseVersionUpdate(QXPrefs::GetString(cachedKey));
        if (update) NotificationCenter::Post(NotificationType::ClientUpdateAvailable, *update);
    });
}

std::optional<VersionInfo> NewVersionManager::ParseVersionUpdate(const std::string& text) {
    const std::vector<std::string> lines = Lines(text);
    const float newest = ReadVersion(lines.front()).value_or(0);
    // With build 2.1, the lines "2.2", "ForceUpdate", "New levels" give a forced update to 2.2. A
    // first line of 2.1 gives nothing, nor do two lines alone. Lines after the third are ignored.
    if (LocalVersion() >= newest || lines.size() < 3) return {};
    return VersionInfo{.version = newest, .forceUpdate = lines[1] == "ForceUpdate", .whatsNew = lines[2]};
}

// Not in the middle of a level, nor while the first map is still on its way.
void NewVersionManager::OnClientUpdateAvailable(const Notification& note) {
    // The info is copied into the step, which may run long after the notification is gone. Its
    // result tells whether the screen did open.
    const auto show = [info = note.Get<VersionInfo>()] {
        using SRResources::CanvasScreens::GUI_VersionUpdateUINotification;
        auto* screen = GUIManager::ShowGUI<UIVersionUpdateUINotification>(GUI_VersionUpdateUINotification);
        if (screen) screen->Init(info);
        return screen != nullptr;
    };
    const bool isForced = note.Get<VersionInfo>().forceUpdate;
    WindowsManager* windows = WindowsManager::Find();
    if (windows) windows->AddStepAfterLevel(show, isForced ? Urgency::Update : Urgency::News);
}
