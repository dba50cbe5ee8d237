// Questions and notes that otherwise come by themselves.
#include "core/prefs/QXPrefs.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "services/analytics/AnalyticsHelper.h"
#include "services/care/NewVersionManager.h"
#include "services/care/RatingDialogs.h"
#include "services/care/UIVersionUpdateUINotification.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

using namespace SRResources::CanvasScreens;

namespace {

// The constant sets both the delay and the number in the message, so these two can't differ. The
// button below has its 25 written out, and has to be changed along with it.
void RemindSoon() {
    constexpr int seconds = 25;
    const std::string text = Localization::Get("letterRush.notification.endsoon");
    Quorvane::NativeUtils::ScheduleLocalNotification(text, text, seconds);
    CheatsManager::Instance()->Say("In ", seconds, " s: ", text);
}

void AskWhetherLiked() {
    // ShowGUI can come back without a dialog, so the button's text is set only if there is one.
    if (auto* dialog = GUIManager::ShowGUI<UILikeTheGameDialog>(GUI_DoYouLikeTheGameDialog)) {
        dialog->Init(Localization::Get("doYouLikeGameDialog.button.later", true));
    }
}

// Fills the dialog with a made-up version and made-up news, without asking a server. With
// forceUpdate set it shows the kind that can't be put off.
void ForceUpdate() {
    auto* dialog = GUIManager::ShowGUI<UIVersionUpdateUINotification>(GUI_VersionUpdateUINotification);
    if (dialog) dialog->Init({.version = 2, .forceUpdate = true, .whatsNew = "Testing Force Update"});
}

void GiveLongestWordAgain() {
    // Writes a plain 0 under this key and opens no screen. What follows from it is seen later, in
    // play, which is why the message tells what to do.
    QXPrefs::SetInt("dfgouib23sdf34", 0);
    CheatsManager::Instance()->Say("Two lost levels bring the longest word again");
}

}  // namespace

// Each entry gives a name, an action and a picture. A fourth value is a text that explains what
// the action brings about, as with the forced update.
std::vector<DevTool> DevTools::MessageTools() {
    return {
        {"Reminder in 25 s", RemindSoon, "iconMail"},
        {"May it remind you?", [] { AnalyticsHelper::Instance()->RegisterForPushAndLocalNotifications(); }, "iconMail"},
        {"Do you like it?", AskWhetherLiked, "hud_starOn"},
        {"Rate it", [] { GUIManager::ShowGUI(GUI_RateGameDialog); }, "hud_starOn"},
        {"Newer version", ForceUpdate, "iconForward",
         "There is no way around an update that must be: the game has to be started again."},
        {"Help after two losses", GiveLongestWordAgain, "powerUpIcon_findBestWord"},
    };
}
