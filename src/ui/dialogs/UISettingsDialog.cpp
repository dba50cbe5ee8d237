/*
 * Fills the settings page from the ports for screen flow, publisher, store and social network.
 * ShowData serves both as the first fill and as the listener for language and login changes, so it
 * must be repeatable and redraws the whole page. The click handlers mostly just send a request: a
 * new language or a logout shows up here once the matching notification arrives.
 */
#include "ui/dialogs/UISettingsDialog.h"

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "engine/platform/Clipboard.h"
#include "ports/Port.h"
#include "ports/PublisherPort.h"
#include "ports/ScreenFlowPort.h"
#include "ports/SocialPort.h"
#include "ports/StorePort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"
#include "ui/widgets/Toast.h"
#include "ui/widgets/VersionLabel.h"

REGISTER(UISettingsDialog);

namespace {

// Each language names itself.
std::string OwnNameOf(const std::string& language) { return Localization::Get("language." + language, true); }

// A level is spelled to its end in the language that it began in, by the player who began it.
bool IsOutsideOfLevels() { return !Port<ScreenFlowPort>::Get().IsInLevel(); }

}  // namespace

void UISettingsDialog::Describe(Class<UISettingsDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &UISettingsDialog::paper);
    c.Field("rows", &UISettingsDialog::rows);
    c.Field("languages", &UISettingsDialog::languages);
    c.Field("serverUserId", &UISettingsDialog::serverUserId);
    c.Field("Qvdid", &UISettingsDialog::Qvdid);
    c.Field("appVersionText", &UISettingsDialog::appVersionText);
    c.Field("helpButton", &UISettingsDialog::helpButton);
    c.Field("connect", &UISettingsDialog::connect);
    c.Field("portrait", &UISettingsDialog::portrait);
    c.Field("playerName", &UISettingsDialog::playerName);
    c.Field("guest", &UISettingsDialog::guest);
    c.Field("member", &UISettingsDialog::member);
    c.Handler("OnClickLogout", &UISettingsDialog::OnClickLogout);
    c.Field("SubscriptionButton", &UISettingsDialog::SubscriptionButton);
    c.Field("visitor", &UISettingsDialog::visitor);
    c.Field("subscriber", &UISettingsDialog::subscriber);
    c.Handler("onClickHelpButton", &UISettingsDialog::onClickHelpButton);
    c.Handler("onClickSubscription", &UISettingsDialog::onClickSubscription);
    c.Handler("CopyQvdIdToClipBoard", &UISettingsDialog::CopyQvdIdToClipBoard);
}

void UISettingsDialog::ShowData() {
    using enum NotificationType;
    // ShowData runs again on each of these notifications, so the check keeps the same listener
    // from being added twice.
    const Listener changed{this, &UISettingsDialog::ShowData};
    for (const auto type : {ChangedLanguage, FB_LoggedIn, FB_LoggedOut, FB_RetrievedUserDetails}) {
        if (!NotificationCenter::IsAlreadyRegistered(changed, type)) NotificationCenter::AddListener(changed, type);
    }
    languages->Init({GameConstants::SUPPORTED_LANGUAGES.begin(), GameConstants::SUPPORTED_LANGUAGES.end()},
                    Localization::Language(), OwnNameOf,
                    [this](const std::string& language) { ChangeLanguageMsg(language); });
    // Hides the row around the dropdown, not just the dropdown, so no language can be picked
    // during a level.
    languages->Host().Parent()->SetActive(IsOutsideOfLevels());
    appVersionText->text = AppVersion::Text();
    helpButton->SetActive(Port<PublisherPort>::Get().HasHelpPages());
    const StorePort& store = Port<StorePort>::Get();
    const bool isSubscriber = store.HasActiveSubscription();
    // A subscriber keeps the button even when the store offers no subscription, since it leads to
    // the page where the subscription is managed.
    SubscriptionButton->SetActive(isSubscriber || store.OffersSubscription());
    for (const auto& part : visitor) part->SetActive(!isSubscriber);
    for (const auto& part : subscriber) part->SetActive(isSubscriber);
    const std::string deviceId = Port<PublisherPort>::Get().DeviceId();
    Qvdid->text = deviceId;
    // An empty id hides its whole row, caption included; the server's user id below follows the
    // same rule.
    Qvdid->Host().Parent()->SetActive(!deviceId.empty());
    serverUserId->text = Port<SocialPort>::Get().ServerUserId();
    serverUserId->Host().Parent()->SetActive(!serverUserId->text.empty());
    ShowPlayer();

    constexpr float aroundRows = 180, friendAbove = 380;
    // Has to come last, since the rows switched on or off above decide the measured height. Rows
    // 900 high give a paper of 180 + 900 = 1080, with -190 passed as the second value.
    rows->Arrange();
    paper->SetHeight(aroundRows + rows->Size().y, -friendAbove / 2);
}

void UISettingsDialog::ChangeLanguageMsg(const std::string& newLang) {
    // Picking the current language does nothing. Another one is only requested here; the page
    // changes when ChangedLanguage arrives and calls ShowData.
    if (newLang != Localization::Language()) NotificationCenter::Post(NotificationType::DownloadLanguagePack, newLang);
}

void UISettingsDialog::ShowPlayer() {
    const SocialPort& social = Port<SocialPort>::Get();
    // A non-empty user id is what counts as logged in, and it decides which of the two sets of
    // parts is visible.
    const bool isMember = !social.UserId().empty();
    // Connecting needs a social network and, like the language, is offered only outside of levels,
    // so the player can't change in the middle of one.
    connect->SetActive(social.HasNetwork() && IsOutsideOfLevels());
    for (const auto& part : guest) part->SetActive(!isMember);
    for (const auto& part : member) part->SetActive(isMember);
    portrait->Show(social.UserId());
    playerName->SetPlainText(StringExtension::ArabicFix(social.FirstName()));
}

// The page isn't touched here; FB_LoggedOut brings it back through ShowData, which then shows the
// guest parts.
void UISettingsDialog::OnClickLogout() { Port<SocialPort>::Get().LogOut(); }

void UISettingsDialog::onClickHelpButton() { NotificationCenter::Post(NotificationType::ShowFeedbackDialog, ""); }

void UISettingsDialog::onClickSubscription() {
    // Settings close before the subscription page opens, so the two don't lie on top of each
    // other.
    CloseScreen();
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_VIPDialog);
}

void UISettingsDialog::CopyQvdIdToClipBoard() {
    // Takes the id from the port again, not from the label, so the copy doesn't depend on what is
    // displayed.
    Clipboard::SetText(Port<PublisherPort>::Get().DeviceId());
    Toast::Show(Localization::Get("settings.screen.clipboarddescription", true));
}
