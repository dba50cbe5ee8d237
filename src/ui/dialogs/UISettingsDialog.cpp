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
#include "ui/widgets/Toast.h"
#include "ui/widgets/VersionLabel.h"

static const Registered<UISettingsDialog> registered("UISettingsDialog");

namespace {

// Each language names itself.
std::string OwnNameOf(const std::string& language) { return Localization::Get("language." + language, true); }

// A level is spelled to its end in the language that it began in.
bool MayChangeLanguage() {
    const MenuState state = Port<ScreenFlowPort>::Get().CurrentState();
    return state != MenuState::Playing && state != MenuState::Paused;
}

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
    c.Field("SubscriptionButton", &UISettingsDialog::SubscriptionButton);
    c.Handler("onClickHelpButton", &UISettingsDialog::onClickHelpButton);
    c.Handler("onClickSubscription", &UISettingsDialog::onClickSubscription);
    c.Handler("CopyQvdIdToClipBoard", &UISettingsDialog::CopyQvdIdToClipBoard);
}

void UISettingsDialog::ShowData() {
    const Listener changed{this, &UISettingsDialog::OnChangedLanguage};
    if (!NotificationCenter::IsAlreadyRegistered(changed, NotificationType::ChangedLanguage)) {
        NotificationCenter::AddListener(changed, NotificationType::ChangedLanguage);
    }
    languages->Init({GameConstants::SUPPORTED_LANGUAGES.begin(), GameConstants::SUPPORTED_LANGUAGES.end()},
                    Localization::Language(), OwnNameOf,
                    [this](const std::string& language) { ChangeLanguageMsg(language); });
    languages->Host().Parent()->SetActive(MayChangeLanguage());
    appVersionText->text = AppVersion::Text();
    helpButton->SetActive(Port<PublisherPort>::Get().HasHelpPages());
    const StorePort& store = Port<StorePort>::Get();
    SubscriptionButton->SetActive(store.OffersSubscription() || store.HasActiveSubscription());
    const std::string deviceId = Port<PublisherPort>::Get().DeviceId();
    Qvdid->text = deviceId + "   " + Localization::Get("settings.qvid", true);
    Qvdid->Host().Parent()->SetActive(!deviceId.empty());
    serverUserId->text = Port<SocialPort>::Get().ServerUserId();
    serverUserId->Host().SetActive(!serverUserId->text.empty());

    constexpr float aroundRows = 180;
    rows->Arrange();
    paper->SetHeight(aroundRows + rows->Size().y);
}

void UISettingsDialog::ChangeLanguageMsg(const std::string& newLang) {
    if (newLang != Localization::Language()) NotificationCenter::Post(NotificationType::DownloadLanguagePack, newLang);
}

void UISettingsDialog::OnChangedLanguage() { ShowData(); }

void UISettingsDialog::onClickHelpButton() { NotificationCenter::Post(NotificationType::ShowFeedbackDialog, ""); }

void UISettingsDialog::onClickSubscription() {
    CloseScreen();
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_VIPDialog);
}

void UISettingsDialog::CopyQvdIdToClipBoard() {
    Clipboard::SetText(Port<PublisherPort>::Get().DeviceId());
    Toast::Show(Localization::Get("settings.screen.clipboarddescription", true));
}
