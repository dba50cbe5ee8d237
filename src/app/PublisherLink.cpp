#include "app/PublisherLink.h"

#include "app/PurchaseSheet.h"
#include "core/downloads/CrmAssetDownloader.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/Servers.h"
#include "engine/net/Http.h"
#include "play/features/WindowsManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/fronts/DeepLinks.h"
#include "publisher_sdk/vendors/LocalCampaigns.h"
#include "publisher_sdk/vendors/LocalSocialNetwork.h"
#include "publisher_sdk/vendors/LocalSupport.h"
#include "services/links/DeepLinkManager.h"
#include "social/account/NetworkCard.h"
#include "store/purchases/FacebookStoreManager.h"
#include "ui/text/Localization.h"

REGISTER(PublisherLink);

using Quorvane::QuorvaneSDK;

namespace {

// Words of its own, or those for a plain question. Back means no.
void ShowAlert(const Quorvane::DialogConfig& config, Quorvane::LocalSupport::Answer answer) {
    const bool isPlain = config.pos_btn_label.empty();
    const bool waitsForMap = WindowsManager::Find() && !config.isAwaited;
    NotificationCenter::Post(
        waitsForMap ? NotificationType::UI_TellOnMap : NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = config.title,
                        .textKey = config.message,
                        .okButtonTextKey = isPlain ? "button.yes" : config.pos_btn_label,
                        .cancelButtonTextKey = isPlain ? "doYouLikeGameDialog.button.no" : config.neg_btn_label,
                        .onOk = [answer] { answer(true); },
                        .onCancel = [answer] { answer(false); }});
}

// Where a phone has a page for subscriptions.
void AskAboutRenewal(const Quorvane::ShopProduct& product, bool isRenewed, Quorvane::LocalShop::Renews answer) {
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = product.title,
                                             .textKey = isRenewed ? "trialShop.isRenewed" : "trialShop.isEnding",
                                             .okButtonTextKey = isRenewed ? "trialShop.end" : "trialShop.renew",
                                             .cancelButtonTextKey = isRenewed ? "trialShop.keep" : "button.notNow",
                                             .onOk = [answer, isRenewed] { answer(!isRenewed); },
                                             .isOkToLeave = isRenewed});
}

// Neither answer costs anything, so the careful one is the easy one, and what Back means.
void AskForAdsConsent(const std::function<void(bool)>& answer) {
    const std::string text =
        Text(Localization::Get("adsConsent.question"), "\n\n", Localization::Get("adsConsent.text"));
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "adsConsent.title",
                                             .textKey = text,
                                             .okButtonTextKey = "button.yes",
                                             .cancelButtonTextKey = "doYouLikeGameDialog.button.no",
                                             .onOk = [answer] { answer(true); },
                                             .onCancel = [answer] { answer(false); },
                                             .showPrivacyAndTermsOfUse = true,
                                             .isOkToLeave = true});
}

void Follow(const std::string& url, LinkOrigin origin) {
    if (DeepLinkManager* links = DeepLinkManager::Find()) links->ProcessUrl(url, origin);
}

// Those in the makers' own messages may give things; others come from wherever the player was.
bool FollowLink(const Quorvane::QVDeepLink& link) {
    using enum Quorvane::LinkSource;
    const bool isOurs = link.Source == Internal || link.Source == Notification;
    Follow(link.RawURL, isOurs ? LinkOrigin::Inside : LinkOrigin::Outside);
    return true;
}

// What campaigns ask for has a link of its own.
void FollowCampaigns(Quorvane::Campaigns& campaigns) {
    const auto follow = [](const std::string& url) { Follow(url, LinkOrigin::Inside); };
    const auto followWith = [follow](std::string_view name, const HttpFields& parameters) {
        follow(Text(DeepLinkManager::DEEP_LINK_PREFIX, name, '?', Http::EncodeForm(parameters)));
    };
    campaigns.OnDeepLinkDefaultActionQVOpenURL.Add(follow);
    campaigns.OnDeepLinkCustom.Add(follow);
    campaigns.OnDeepLinkDefaultActionGotoScreen.Add(
        [follow](const std::string& screen) { follow(Text(DeepLinkManager::DEEP_LINK_PREFIX, screen)); });
    campaigns.OnDeepLinkDefaultActionPurchaseItem.Add([followWith](const std::string& sku, const std::string& offer) {
        followWith("buy", {{"sku", sku}, {"offer_id", offer}});
    });
    campaigns.OnDeepLinkDefaultActionGift.Add([followWith](const std::string&, const std::string& name, int count) {
        followWith("give", {{"item1", Text(count, '_', name)}});
    });
}

}  // namespace

void PublisherLink::OnBegin() {
    Port<PublisherPort>::Register(this);
    Quorvane::LocalSupport::showAlert = ShowAlert;
    Quorvane::LocalCampaigns::askForAdsConsent = AskForAdsConsent;
    Quorvane::LocalCampaigns::awaitTurn = [](const auto& run) {
        if (PublisherLink* link = Find()) link->Start(link->AwaitTurn(run));
    };
    Quorvane::LocalCampaigns::isOnline = ConnectivityPollManager::HasInternet;
    Quorvane::LocalSocialNetwork::showCard = NetworkCard::Ask;
    Quorvane::LocalShop::askPlayer = PurchaseSheet::Ask;
    Quorvane::LocalShop::askAboutRenewal = AskAboutRenewal;
    if (!Servers::Url(Servers::canvas, "").empty()) {
        Quorvane::ShopService::makeOther = [](Component& owner) {
            return std::make_unique<FacebookStoreManager>(owner);
        };
    }
    QuorvaneSDK& sdk = QuorvaneSDK::Instance();
    // On a desk one address stands for all of the publisher's servers.
    const std::string server = Servers::Url(Servers::publisher, "");
    if (!server.empty()) Quorvane::QuorvaneSDKConfig::UseServer(server);
    Quorvane::Consent& consent = Quorvane::ConsentHelper::Data();
    if (!consent.IsSet()) consent.SetValue(true);
    QuorvaneSDK::Links().OnDeepLink = FollowLink;
    FollowCampaigns(QuorvaneSDK::Crm());
    QuorvaneSDK::Crm().CrmInitialized().OnTrue(
        [] { CrmAssetDownloader::Instance().UseAddress(QuorvaneSDK::Crm().FileAddress()); });
    // On a first run there is none yet; the library then takes the one that registration brings.
    if (!sdk.Qvdid().empty()) sdk.SetPlayerID(sdk.Qvdid());
}

// By now everybody who waits for the library has said so. The first letters already speak the player's language.
void PublisherLink::OnStart() {
    NotificationCenter::AddListener({this, &PublisherLink::TellLanguage}, NotificationType::ChangedLanguage);
    TellLanguage();
    QuorvaneSDK::Instance().Initialize();
}

void PublisherLink::TellLanguage() {
    QuorvaneSDK::States()["user"].Set("user_language_code", Localization::Language());
}

// What a campaign does by itself may open a screen, also that of an event whose settings came with it: they are read
// first when the map lies free.
Routine PublisherLink::AwaitTurn(std::function<void()> run) {
    co_await Until(WindowsManager::IsMapFree);
    const auto step = [run] {
        run();
        return !WindowsManager::IsMapFree();
    };
    WindowsManager::Instance()->AddStepAfterLevel(step, Urgency::Asked);
}

void PublisherLink::OnDestroy() {
    if (IsTheInstance()) Port<PublisherPort>::Register(nullptr);
}

std::string PublisherLink::DeviceId() const { return QuorvaneSDK::Instance().Qvdid(); }
bool PublisherLink::HasHelpPages() const { return QuorvaneSDK::Support().Installed(); }
