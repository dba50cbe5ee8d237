/*
 * Listens to the publisher's library and puts what it reports into the log of CheatsManager.
 * TellAllNews adds the listeners once a run, one group of them for each part of the library. They
 * hold on to nothing in a scene, so they keep working when LoadOtherScene replaces it. When a
 * SampleRunner is in the world at that first call, StandInForGame also takes over duties that the
 * game would have.
 */
#include "devtools/publisher/SampleRunner.h"

#include <utility>

#include "devtools/CheatsManager.h"
#include "engine/object/World.h"
#include "engine/run/Scenes.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/device/AndroidPermissions.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/fronts/Advertising.h"
#include "publisher_sdk/fronts/AppInbox.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/fronts/DeepLinks.h"
#include "publisher_sdk/fronts/Purchasing.h"

REGISTER(SampleRunner);

using namespace Quorvane;

namespace {

constexpr const char* firstScene = "PublisherTest";
constexpr const char* secondScene = "PublisherTestTwo";

template <class... Parts>
void Say(const Parts&... parts) {
    CheatsManager::Instance()->Say(parts...);
}

std::string ListOf(const std::optional<QVRecord>& values) {
    // A missing record gives an empty text, so callers needn't check. Each entry brings its own "
    // - " in front.
    std::string list;
    for (const QVProperty& one : values.value_or(QVRecord())) list += Text(" - ", one.key, ":", TextOf(one.value));
    return list;
}

template <class Value>
std::string InWords(const Value& value) {
    // Decided at compile time: a type with a ToString is told through it, any other goes straight
    // to Text. The leading space parts the value from what stands before it, so the labels passed
    // to TellEach end without one.
    if constexpr (requires { value.ToString(); }) {
        return Text(' ', value.ToString());
    } else {
        return Text(' ', value);
    }
}

// Tells what happened, and what came with it.
template <class... Values>
void TellEach(Subscribers<Values...>& event, const char* what) {
    // Only the pointer to the label is kept, so it has to be a literal or something else that
    // outlives the event. An event without values tells the label alone.
    event.Add([what](const Values&... values) { Say(what, InWords(values)...); });
}

void TellOfAds(Advertising& ads) {
    TellEach(ads.OnRewardedVideoAdAvailabilityChanged, "Videos are there:");
    TellEach(ads.OnRewardedVideoAdOpened, "Video opened");
    TellEach(ads.OnRewardedVideoAdStarted, "Video started");
    TellEach(ads.OnRewardedVideoAdEnded, "Video ended");
    TellEach(ads.OnRewardedVideoAdClosed, "Video closed");
    TellEach(ads.OnRewardedVideoAdRewarded, "Video pays");
    TellEach(ads.OnRewardedVideoAdShowFailed, "Video failed:");
    TellEach(ads.OnInterstitialAdReady, "Interstitial is ready");
    TellEach(ads.OnInterstitialAdOpened, "Interstitial opened");
    TellEach(ads.OnInterstitialAdShowSucceeded, "Interstitial is shown");
    TellEach(ads.OnInterstitialAdClicked, "Interstitial clicked");
    TellEach(ads.OnInterstitialAdClosed, "Interstitial closed");
    TellEach(ads.OnInterstitialAdLoadFailed, "Interstitial did not load:");
    TellEach(ads.OnInterstitialAdShowFailed, "Interstitial failed:");
    TellEach(ads.OnOfferwallAvailable, "An offerwall is there:");
    TellEach(ads.OnOfferwallOpened, "Offerwall opened");
    TellEach(ads.OnOfferwallClosed, "Offerwall closed");
    TellEach(ads.OnOfferwallShowFailed, "Offerwall failed:");
    // A record has to go through ListOf to be readable, so this event can't use TellEach.
    ads.OnOfferwallAdCredited.Add([](const QVRecord& credits) { Say("Offerwall pays", ListOf(credits)); });
}

void TellOfCampaigns(Campaigns& campaigns) {
    // The announcement hangs on a state that becomes true, not on a plain event like those below.
    campaigns.CrmInitialized().OnTrue([] { Say("The library and its services are ready"); });
    TellEach(campaigns.OnResourcesChanged, "Settings of campaigns have changed");
    // Written out by hand, to choose which parts of the message are told and in what order.
    campaigns.OnMessageDisplayed.Add([](const CampaignMessage& message) {
        Say("Message ", message.messageId, " to ", message.recipientId, ": ", message.messageBody, ", ",
            message.deliveryTimeStamp);
    });
    TellEach(campaigns.OnMessageClosed, "Message closed");
    campaigns.OnPushNotificationReceived.Add([](const auto& data) { Say("Push has come", ListOf(data)); });
    campaigns.OnPushNotificationOpened.Add([](const auto& data) { Say("Push was opened", ListOf(data)); });
    TellEach(campaigns.OnDeepLinkDefaultActionGotoScreen, "Campaign: go to");
    TellEach(campaigns.OnDeepLinkDefaultActionPurchaseItem, "Campaign: buy");
    TellEach(campaigns.OnDeepLinkDefaultActionGift, "Campaign: gift");
    TellEach(campaigns.OnDeepLinkDefaultActionQVOpenURL, "Campaign: page");
    TellEach(campaigns.OnDeepLinkCustom, "Campaign: link");
    // The action does nothing but tell its arguments, which shows that a campaign has reached the
    // device and with what values.
    campaigns.Service().DefineAction(
        {.ReferenceName = "QV Complete", .Arguments = QVArgs().AddObjectKVP("URL", "https://example.com/complete")},
        [](const QVRecord& arguments) { Say("QV Complete", ListOf(arguments)); });
}

void TellOfStates() {
    // Only the name is told; the three other values that come with an event are left out to keep
    // the line short.
    QuorvaneSDK::Analytics().OnEventTracked.Add(
        [](const std::string& name, const auto&, const auto&, const auto&) { Say("EVENT TRACKED: ", name); });
    // Each of these states has its own event, and just the key that changed is told, not its
    // value.
    for (const char* state : {"user", "device", "game", "attribution", "tech"}) {
        QuorvaneSDK::States()[state].HasChanged.Add([](const auto& changed) { Say("STATE CHANGE: ", changed.Key()); });
    }
    ConsentHelper::AdTargeting().OnChanged.Add([](bool isGiven) { Say("Consent to ads: ", isGiven); });
    ConsentHelper::Data().OnChanged.Add([](bool isGiven) { Say("Consent to data: ", isGiven); });
}

void TellOfDevice() {
    QuorvaneSDK::OnDeviceRegistrationComplete().OnCompleted([](const RegistrationResponse& answer) {
        // Message and error are both told, whichever of them is filled.
        Say("Registered as ", answer.qvdid, answer.test_device ? ", for tests " : " ", answer.message, answer.error);
    });
    // The permissions component is looked up on the object that carries the library, so it has to
    // sit there.
    QuorvaneSDK::Instance().Host().Get<AndroidPermissions>()->OnAndroidPermissionCallback.Add([](const auto& results) {
        for (const AndroidPermissionRequestResult& one : results) {
            // Every status but PERMISSION_GRANTED is told as denied; the raw one follows, to tell
            // such cases apart.
            const bool isGranted = one.Status() == NativeAndroidPermissionStatus::PERMISSION_GRANTED;
            Say(one.Permission, isGranted ? ": granted " : ": denied ", one.RawStatus,
                one.NeverAskAgain ? ", never ask again" : "");
        }
    });
}

void TellOfShop(Purchasing& shop) {
    TellEach(shop.OnPurchasingInitialized, "The shop is open");
    TellEach(shop.OnPurchasingInitializeFailure, "The shop stays closed:");
    TellEach(shop.OnProductPurchaseFailed, "Not bought:");
    // Tells and no more. Completing the purchase is a separate listener in StandInForGame, so that
    // watching the shop within the game doesn't interfere with it.
    shop.OnProductPurchaseSuccess.Add([](const ShopPurchase& purchase) { Say("Bought ", purchase.product); });
}

// In the game others follow links, dress its notifications and hand over what was bought.
void StandInForGame() {
    NativeUtils::SetCustomNotificationIconResource("qv_notif_icon");
    NativeUtils::SetCustomLocalNotificationSoundResource("qv_notif_sound");
    NativeUtils::SetCustomPushNotificationSoundResource("qv_notif_channel", "SDK CHANNEL - SOUND", "qv_notif_sound");
    // Assigned, not added like the listeners elsewhere, so it takes the place of a handler set
    // earlier. That is one reason to do this only without the game.
    QuorvaneSDK::Links().OnDeepLink = [](const QVDeepLink& link) {
        Say("Link from ", NameOf(link.Source), ": ", link.RawURL, ", to ", link.Domain, ", ", link.Action,
            ListOf(link.Props));
        return false;
    };
    // A second listener on the event that TellOfShop tells of. With nobody to hand anything over,
    // the purchase is completed at once.
    QuorvaneSDK::Shop().OnProductPurchaseSuccess.Add(
        [](const ShopPurchase& purchase) { QuorvaneSDK::Shop().CompletePurchase(purchase); });
}

}  // namespace

void SampleRunner::TellAllNews() {
    static bool isTelling = false;
    // The listeners are never removed, so a second round would tell everything twice. SampleRunner
    // starts again with each of its scenes, and exchange lets only the first call through.
    if (std::exchange(isTelling, true)) return;
    TellOfStates();
    TellOfDevice();
    TellOfCampaigns(QuorvaneSDK::Crm());
    TellOfAds(QuorvaneSDK::Ads());
    TellOfShop(QuorvaneSDK::Shop());
    CustomerSupportManager& support = QuorvaneSDK::Support();
    TellEach(support.OnCsNotificationCountReceived, "Answers from support:");
    TellEach(support.OnCsSessionBegan, "Support opened");
    TellEach(support.OnCsSessionEnded, "Support closed");
    QuorvaneSDK::Inbox().OnInboxChanged.Add([](int unread) { Say("Inbox: ", unread, " unread"); });
    // Settled at the first call for the whole run: if that came from the game, a SampleRunner
    // appearing later changes nothing.
    if (IsRunning()) StandInForGame();
}

bool SampleRunner::IsRunning() { return World::FindFirst<SampleRunner>() != nullptr; }

// Goes back and forth between the two; if the first isn't found, it is the one to load.
void SampleRunner::LoadOtherScene() { Scenes::Load(Scenes::Find(firstScene) ? secondScene : firstScene); }

void SampleRunner::OnStart() {
    // Comes before the tools are shown, so that what they set off is already listened to. This
    // component exists by now, so IsRunning holds.
    TellAllNews();
    CheatsManager::TEST_ShowCHEATS();
}
