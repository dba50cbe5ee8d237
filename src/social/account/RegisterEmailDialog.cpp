/*
 * Checks the form of the typed address, hands it to SocialManager and pays ten coins for it once.
 * ShowData marks the dialog as seen as soon as it opens. The mark for the coins is another one,
 * set in the callback given to Buy, so whoever closes the dialog without an address can still earn
 * them later.
 */
#include "social/account/RegisterEmailDialog.h"

#include <regex>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "player/inventory/Offer.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "social/account/SocialManager.h"
#include "ui/text/Localization.h"

REGISTER(RegisterEmailDialog);

namespace {

constexpr int coinsForStamp = 10;
constexpr const char* emailAskedKey = "HasSeenRegisterEmailDialog";
constexpr const char* emailPaidKey = "GotCoinsForEmail";

void Say(const std::string& titleKey, const std::string& text) {
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = titleKey, .textKey = text});
}

}  // namespace

void RegisterEmailDialog::Describe(Class<RegisterEmailDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("emailField", &RegisterEmailDialog::emailField);
    c.Handler("OnSignupButtonClickedMsg", &RegisterEmailDialog::OnSignupButtonClickedMsg);
}

bool RegisterEmailDialog::IsAddress(std::string_view text) {
    static const std::regex pattern(R"([\w!#$%&'*+\-/=?^`{|}~]+(\.[\w!#$%&'*+\-/=?^`{|}~]+)*)"
                                    R"(@((([\w\-]+\.)+[a-zA-Z]{2,4})|(([0-9]{1,3}\.){3}[0-9]{1,3})))");
    constexpr std::size_t longest = 254;  // of all that are in use; and a match takes time
    return text.size() <= longest && std::regex_match(text.begin(), text.end(), pattern);
}

void RegisterEmailDialog::ShowData() {
    emailField->SetHint(Localization::Get("registerEmail.example"));
    QXPrefs::SetInt(emailAskedKey, 1);
    QXPrefs::Save();
}

void RegisterEmailDialog::OnSignupButtonClickedMsg() {
    if (IsHiding()) return;
    if (!IsAddress(emailField->text)) {
        return Say("registerEmail.error.title", Localization::Get("registerEmail.error.text"));
    }
    SocialManager::Instance()->SetEmail(emailField->text);
    ClosedByPlayerMsg();
    // The address is already saved and the dialog closed here, so somebody paid before can still
    // change the address, without coins or message.
    if (QXPrefs::GetInt(emailPaidKey) == 1) return;
    const Offer stamp{.reason = "email", .contents = {{VorlandexInventoryItem::coins, coinsForStamp}}};
    Buy(stamp, [] { QXPrefs::SetInt(emailPaidKey, 1); });
    Analytics::Get().TrackMilestone({.type = "Email Registered Manually", .change = ToEconomyChange(stamp)});
    Say("purchasingCoinsSuccessful.title",
        Format(Localization::Get("purchasingCoinsSuccessful.text"), {Text(coinsForStamp)}));
}
