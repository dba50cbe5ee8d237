/*
 * Queues the offers to log in and to follow the makers as steps after a level, and opens the email
 * dialog directly when its message comes. Both queued offers are checked twice, before queueing
 * and when the step runs, since the player may have acted in between. A step returns whether it
 * had something to show.
 */
#include "social/account/SocialOffers.h"

#include "core/messages/NotificationCenter.h"
#include "play/features/WindowsManager.h"
#include "social/account/FollowUsDialog.h"
#include "social/account/LoginToFacebookOrPlayAsGuestDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(SocialOffers);

using namespace SRResources::CanvasScreens;

void SocialOffers::OnBegin() {
    NotificationCenter::AddListener({this, &SocialOffers::OnViewingMap}, NotificationType::ViewingMap);
    NotificationCenter::AddListener({this, &SocialOffers::AskForEmail}, NotificationType::TriggerRegisterEmailPopup);
}

void SocialOffers::OnStart() { OfferLogin(); }

// Once there is a connection: offline nobody could take it, and it comes only once.
void SocialOffers::OfferLogin() {
    if (!LoginToFacebookOrPlayAsGuestDialog::IsWanted()) return;
    const auto show = [] {
        return LoginToFacebookOrPlayAsGuestDialog::IsDue() && GUIManager::ShowGUI(GUI_LoginOrGuestDialog) != nullptr;
    };
    WindowsManager::Instance()->AddStepAfterLevel(show, Urgency::Question, "login");
}

void SocialOffers::OnViewingMap() {
    OfferLogin();
    // Counted before the check, so the first view of the map is number 1.
    ++_numTimesViewedMapInThisSession;
    if (!FollowUsDialog::IsDue(_numTimesViewedMapInThisSession)) return;
    const auto offer = [this] {
        // Reads the count when the step runs: queued at view 3 and run after view 4, it asks with
        // 4.
        const bool isDue = FollowUsDialog::IsDue(_numTimesViewedMapInThisSession);
        if (isDue) FollowUsDialog::Offer();
        return isDue;
    };
    WindowsManager::Instance()->AddStepAfterLevel(offer, Urgency::Question, "follow us");
}

void SocialOffers::AskForEmail() { GUIManager::ShowGUI(GUI_RegisterEmailDialog); }
