/*
 * Decides whether the makers' page is due to be offered, marks the offer as made and opens the
 * page on a tap. IsDue has to be asked before Offer, which sets the preference that IsDue reads
 * and checks nothing itself.
 */
#include "social/account/FollowUsDialog.h"

#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/platform/Device.h"
#include "player/stats/StatsManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(FollowUsDialog);

namespace {

constexpr const char* seenKey = "HasAlreadySeenFollowUsDialog";

std::string Page() { return RemoteValues::Get<std::string>("Social", "followUsPage"); }

}  // namespace

void FollowUsDialog::Describe(Class<FollowUsDialog>& c) {
    c.Include<UIScreenBase>();
    c.Handler("OnFollowMsg", &FollowUsDialog::OnFollowMsg);
}

bool FollowUsDialog::IsDue(int mapsSeen) {
    return mapsSeen >= 2 && StatsManager::NumOfLevelsCompleted() >= 20 && QXPrefs::GetInt(seenKey) != 1 &&
           !Page().empty();
}

void FollowUsDialog::Offer() {
    // Saved before the dialog shows, so the offer counts as made even if the game ends while it is
    // open.
    QXPrefs::SetInt(seenKey, 1);
    QXPrefs::Save();
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_FollowUsDialog);
}

void FollowUsDialog::OnFollowMsg() {
    // A tap while the dialog is closing doesn't open the page again. Without internet the dialog
    // stays, ready for another try.
    if (IsHiding() || !ConnectivityPollManager::HasInternetWithErrorDisplay()) return;
    Device::OpenPage(Page());
    CloseScreen();
}
