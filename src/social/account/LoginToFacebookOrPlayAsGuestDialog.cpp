/*
 * Offers a login with its coin reward until a stored flag says that the question is settled. A tap
 * on playing as a guest and the news of a login end in the same handler, which stores the flag and
 * closes the screen.
 */
#include "social/account/LoginToFacebookOrPlayAsGuestDialog.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "social/account/FacebookHelper.h"
#include "social/account/SocialIncentive.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(LoginToFacebookOrPlayAsGuestDialog);

static constexpr const char* askedKey = "HasAlreadySeenDialogLoginOrPlayAsGuest";

void LoginToFacebookOrPlayAsGuestDialog::Describe(Class<LoginToFacebookOrPlayAsGuestDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("label", &LoginToFacebookOrPlayAsGuestDialog::label);
    c.Handler("OnPlayAsGuestButtonClickedMsg", &LoginToFacebookOrPlayAsGuestDialog::OnPlayAsGuestButtonClickedMsg);
}

bool LoginToFacebookOrPlayAsGuestDialog::IsDue() { return IsWanted() && ConnectivityPollManager::HasInternet(); }

bool LoginToFacebookOrPlayAsGuestDialog::IsWanted() {
    const FacebookHelper& session = *FacebookHelper::Instance();
    // Only a stored 1 counts as asked; whoever was logged in in the last run isn't asked either.
    return session.HasNetwork() && !session.WasLoggedInLastRun() && QXPrefs::GetInt(askedKey) != 1;
}

void LoginToFacebookOrPlayAsGuestDialog::ShowData() {
    const std::string text = Localization::Get("loginToFacebookOrPlayAsGuestDialog.text");
    // The amount goes in first, so that ArabicFix gets the finished sentence.
    label->SetText(StringExtension::ArabicFix(Format(text, {Text(SocialIncentive::Coins())})));
    NotificationCenter::AddListener({this, &LoginToFacebookOrPlayAsGuestDialog::OnPlayAsGuestButtonClickedMsg},
                                    NotificationType::FB_LoggedIn);
}

// Also once somebody has logged in.
void LoginToFacebookOrPlayAsGuestDialog::OnPlayAsGuestButtonClickedMsg() {
    QXPrefs::SetInt(askedKey, 1);
    QXPrefs::Save();
    // The news of a login can come while the screen is already on its way out; it isn't closed
    // twice.
    if (!IsHiding()) CloseScreen();
}
