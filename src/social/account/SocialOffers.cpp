#include "social/account/SocialOffers.h"

#include "core/messages/NotificationCenter.h"
#include "play/features/WindowsManager.h"
#include "social/account/FollowUsDialog.h"
#include "social/account/LoginToFacebookOrPlayAsGuestDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

static const Registered<SocialOffers> registered("SocialOffers");

using namespace SRResources::CanvasScreens;

void SocialOffers::OnBegin() {
    NotificationCenter::AddListener({this, &SocialOffers::OnViewingMap}, NotificationType::ViewingMap);
    NotificationCenter::AddListener({this, &SocialOffers::AskForEmail}, NotificationType::TriggerRegisterEmailPopup);
}

void SocialOffers::OnStart() {
    if (!LoginToFacebookOrPlayAsGuestDialog::IsDue()) return;
    WindowsManager::Instance()->AddStepAfterLevel(
        [] { return LoginToFacebookOrPlayAsGuestDialog::IsDue() && GUIManager::ShowGUI(GUI_LoginOrGuestDialog); });
}

void SocialOffers::OnViewingMap() {
    ++_numTimesViewedMapInThisSession;
    if (!FollowUsDialog::IsDue(_numTimesViewedMapInThisSession)) return;
    WindowsManager::Instance()->AddStepAfterLevel([this] {
        const bool isDue = FollowUsDialog::IsDue(_numTimesViewedMapInThisSession);
        if (isDue) FollowUsDialog::Offer();
        return isDue;
    });
}

void SocialOffers::AskForEmail() { GUIManager::ShowGUI(GUI_RegisterEmailDialog); }
