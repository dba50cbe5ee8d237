// Each thing that the publisher's library can do, with made-up values. The screen tells what comes back.
#include <nlohmann/json.hpp>

#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "engine/storage/Preferences.h"
#include "publisher_sdk/ConsentHelper.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/device/AndroidPermissions.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/fronts/Advertising.h"
#include "publisher_sdk/fronts/AppInbox.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/fronts/DeepLinks.h"
#include "publisher_sdk/fronts/Purchasing.h"

using namespace Quorvane;

namespace {

constexpr const char* storage = "android.permission.WRITE_EXTERNAL_STORAGE";
const EconomyChange change{{"soft", "coins", 5}, {"hard", "coins", -2}, {"item", "joker", 1}};

template <class... Parts>
void Say(const Parts&... parts) {
    CheatsManager::Instance()->Say(parts...);
}

// Once a run.
void Listen() {
    static bool isListening = false;
    if (std::exchange(isListening, true)) return;
    QuorvaneSDK::Analytics().OnEventTracked.Add(
        [](const std::string& name, const auto&, const auto&, const auto&) { Say("EVENT TRACKED: ", name); });
    for (const char* state : {"user", "device", "game", "attribution", "tech"}) {
        QuorvaneSDK::States()[state].HasChanged.Add([](const auto& changed) { Say("STATE CHANGE: ", changed.Key()); });
    }
    ConsentHelper::AdTargeting().OnChanged.Add([](bool isGiven) { Say("Consent to ads: ", isGiven); });
    ConsentHelper::Data().OnChanged.Add([](bool isGiven) { Say("Consent to data: ", isGiven); });
    Advertising& ads = QuorvaneSDK::Ads();
    ads.OnRewardedVideoAdRewarded.Add([](const AdsPlacement& placement) { Say("Video pays ", placement.ToString()); });
    ads.OnRewardedVideoAdShowFailed.Add([](const AdsError& error) { Say("Video failed: ", error.ToString()); });
    ads.OnInterstitialAdReady.Add([] { Say("Interstitial is ready"); });
    ads.OnInterstitialAdLoadFailed.Add([](const AdsError& error) { Say("Interstitial failed: ", error.ToString()); });
    ads.OnOfferwallShowFailed.Add([](const AdsError& error) { Say("Offerwall failed: ", error.ToString()); });
    QuorvaneSDK::Support().OnCsNotificationCountReceived.Add([](int count) { Say("Answers from support: ", count); });
    QuorvaneSDK::Inbox().OnInboxChanged.Add([](int unread) { Say("Inbox: ", unread, " unread"); });
    QuorvaneSDK::Crm().OnMessageDisplayed.Add([](const auto&) { Say("A campaign shows a message"); });
    QuorvaneSDK::Crm().OnPushNotificationReceived.Add([](const auto&) { Say("A push notification has come"); });
}

// ---- who plays

struct Profile {
    const char* key;
    QVValue value;
};
const Profile profile[] = {{"user_name_first", "Layla"},
                           {"user_name_last", "Sample"},
                           {"user_email", "layla@example.com"},
                           {"user_name_ingame", "Captain L"},
                           {"user_dob", "1990-05-17"},
                           {"user_age", 36LL},
                           {"user_country", "JO"},
                           {"user_city", "Amman"},
                           {"user_gender", "F"},
                           {"user_id_gamecenter", "G:1234567"},
                           {"user_id_googleplay", "g987654"},
                           {"user_id_facebook", "100200300"}};

void FillProfile() {
    for (const auto& [key, value] : profile) QuorvaneSDK::States()["user"].Set(key, value);
}

void SetAlliance(const QVValue& name) { QuorvaneSDK::States()["custom_state"].Set("alliance_name", name); }

// ---- events

void TrackFtueStep() {
    const int step = Preferences::GetInt("ftu_step", 1) + 1;
    QuorvaneSDK::Analytics().TrackMilestone({.type = "FTUE step", .name = Text("persistedStep ", step)});
    Preferences::SetInt("ftu_step", step);
}

void TrackCustom() {
    QuorvaneSDK::Analytics().TrackCustom(
        "my_custom_event",
        {{"num_stars_gathered", 3LL}, {"user_opened_chest", true}, {"foo", QVList{"one", "two", "three"}}});
}

void TrackPurchase(IAPEvent kind) {
    QuorvaneSDK::Analytics().TrackPurchase(kind,
                                           {.sku = "sample_pack",
                                            .offerId = "sample_offer",
                                            .localRevAmount = 0.99,
                                            .currencyIsoCode = "USD",
                                            .receipt = "receipt",
                                            .transactionId = "transaction"},
                                           {{"item", "joker", 1}});
}

// ---- what phones have

void ListSettings() {
    Say("Settings of campaigns: ", QuorvaneSDK::Crm().Resources().size(), " groups");
    Say("iap_timeout: ", TextOf(QuorvaneSDK::States().Value("ops", "iap_timeout")));
}

void ListProducts() {
    if (!QuorvaneSDK::Shop().PuchasingAvailable()) return Say("The shop is closed");
    for (const ShopProduct& product : QuorvaneSDK::Shop().ListAvailableProducts()) {
        Say(product.id, ": ", product.price, ' ', product.currency);
    }
}

void ListInbox() {
    const AppInbox& inbox = QuorvaneSDK::Inbox();
    Say("Inbox: ", inbox.GetUnreadMessagesCount(), " unread of ", inbox.GetTotalMessageCount());
    for (const InboxMessage& message : inbox.InboxMessages()) Say(message.Title, " - ", message.Subtitle);
}

void ReadInbox() {
    for (const InboxMessage& message : std::vector(QuorvaneSDK::Inbox().InboxMessages())) {
        QuorvaneSDK::Inbox().ReadMessage(message.MessageId);
    }
}

void EmptyInbox() {
    for (const InboxMessage& message : std::vector(QuorvaneSDK::Inbox().InboxMessages())) {
        QuorvaneSDK::Inbox().DeleteMessage(message.MessageId);
    }
}

void Remind(int seconds) {
    NativeUtils::ScheduleLocalNotification("Hello", Text("This was set up ", seconds, " seconds ago"), seconds);
}

void Alert() {
    QuorvaneSDK::Instance().ShowNativeAlert(
        "Question", "Is this a message of the phone?", "Yes", "No", [] { Say("Yes"); }, [] { Say("No"); });
}

void TellWhoWeAre() {
    Say("Device ", QuorvaneSDK::Instance().Qvdid(), QuorvaneSDK::Instance().IsTestDevice() ? ", for tests" : "");
    Say("Bundle ", NativeUtils::GetBundleId());
}

void FollowLink() { QuorvaneSDK::Links().HandleDeepLink("islesofletters://settings?from=tools", LinkSource::Internal); }

void Unless(bool isDone, const char* what) {
    if (!isDone) Say(what);
}

}  // namespace

std::vector<DevTool> DevTools::PublisherTools() {
    Listen();
    IAnalytics& events = QuorvaneSDK::Analytics();
    Advertising& ads = QuorvaneSDK::Ads();
    CustomerSupportManager& support = QuorvaneSDK::Support();
    return {
        {"Who are we?", TellWhoWeAre},
        {"Player: device id", [] { QuorvaneSDK::Instance().SetPlayerID(QuorvaneSDK::Instance().Qvdid()); }},
        {"Player: full profile", FillProfile},
        {"Alliance: joined", [] { SetAlliance("The Gulls"); }},
        {"Alliance: left", [] { SetAlliance(""); }},
        {"Event: next lesson", TrackFtueStep},
        {"Event: lessons done", [&] { events.TrackFtueCompleted(); }},
        {"Event: login", [&] { events.TrackAuthConnect(AuthProvider::Facebook, "100200300", change); }},
        {"Event: items", [&] { events.TrackItemExchange(change); }},
        {"Event: shop opened", [&] { events.TrackScreenChange("iap_store", "main_screen"); }},
        {"Event: shop closed", [&] { events.TrackScreenChange("main_screen", "iap_store"); }},
        {"Event: custom", TrackCustom},
        {"Event: progress", [&] { events.TrackMilestone({.type = "game_progress", .name = "new_stage_description"}); }},
        {"Event: purchase", [] { TrackPurchase(IAPEvent::Success); }},
        {"Event: trial purchase", [] { TrackPurchase(IAPEvent::SuccessAutoDetermineTestMode); }},
        {"Ads: video", [&] { Unless(ads.ShowRewardedVideoAd("sample_placement", change), "No video is there"); }},
        {"Ads: load a page", [&] { ads.LoadInterstitialAd(); }},
        {"Ads: page",
         [&] { Unless(ads.ShowInterstitialAd("interstitial_placement_name", change), "No interstitial is there"); }},
        {"Ads: offerwall", [&] { Unless(ads.ShowOfferwall(), "No offerwall is there"); }},
        {"Ads: consent given", [&] { ads.SetConsent(true); }},
        {"Ads: consent refused", [&] { ads.SetConsent(false); }},
        {"Support: install", [&] { support.InstallSupport(); }},
        {"Support: open", [&] { Unless(support.ShowHelp(), "Support isn't installed"); }},
        {"Support: answers?", [&] { support.GetNotificationCount(); }},
        {"Support: add tag", [] { CustomerSupportManager::AddPlayerTags({"sample"}); }},
        {"Support: remove tag", [] { CustomerSupportManager::RemovePlayerTags({"sample"}); }},
        {"Settings of campaigns", ListSettings},
        {"Shop: products", ListProducts},
        {"Inbox: list", ListInbox},
        {"Inbox: read all", ReadInbox},
        {"Inbox: empty", EmptyInbox, {}, "All letters are deleted."},
        {"Link to settings", FollowLink},
        {"Storage: allowed?", [] { Say(static_cast<int>(AndroidPermissions::GetAndroidPermissionStatus(storage))); }},
        {"Storage: ask", [] { AndroidPermissions::RequestAndroidPermissions({storage}); }},
        {"Settings of the phone", AndroidPermissions::GotoAndroidAppSettings},
        {"Reminder in 5 s", [] { Remind(5); }},
        {"Reminder in 10 s", [] { Remind(10); }},
        {"Reminder in 20 s", [] { Remind(20); }},
        {"No reminders", NativeUtils::ClearAllLocalNotifications},
        {"Push: ask", [] { QuorvaneSDK::Crm().EnablePush(); }},
        {"Message of the phone", Alert},
        {"Crash", NativeUtils::ForceNativeException, {}, "The game ends at once, to see whether crashes are reported."},
    };
}
