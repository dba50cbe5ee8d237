// Each thing that the publisher's library can do, with made-up values. The screen tells what comes back.
#include <nlohmann/json.hpp>

#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "devtools/publisher/SampleRunner.h"
#include "engine/base/Json.h"
#include "engine/storage/Preferences.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/base/QVUtils.h"
#include "publisher_sdk/device/AndroidPermissions.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/fronts/Advertising.h"
#include "publisher_sdk/fronts/AppInbox.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/fronts/DeepLinks.h"
#include "publisher_sdk/fronts/Purchasing.h"

using namespace Quorvane;

namespace {

// Asking for the permission and telling its state both use this name, so that the two buttons
// speak of the same one.
constexpr const char* storage = "android.permission.WRITE_EXTERNAL_STORAGE";
// One made-up change for logins, exchanges, ads and purchases. Each entry has a kind, a name and
// an amount, and an amount may be below zero: here 5 coins come in, 2 of another kind go out, and
// a joker is added.
const EconomyChange change{{"soft", "coins", 5}, {"hard", "coins", -2}, {"item", "joker", 1}};

template <class... Parts>
void Say(const Parts&... parts) {
    CheatsManager::Instance()->Say(parts...);
}

// ---- who plays

struct Profile {
    const char* key;
    // Holds text as well as whole numbers, so that the age can stand in the same table as the
    // names.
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

// Writes the table pair by pair into the state called "user". Pressing again sets the same keys to
// the same values, so nothing piles up. A new row in the table needs no change here.
void FillProfile() {
    for (const auto& [key, value] : profile) QuorvaneSDK::States()["user"].Set(key, value);
}

// Joining and leaving both come through here: the entry alliance_name is set anew each time and
// not taken out.
void SetAlliance(const QVValue& name) { QuorvaneSDK::States()["custom_state"].Set("alliance_name", name); }

// ---- events

void TrackFtueStep() {
    // The stored step is the last one told, and 1 stands in when nothing is stored. The first
    // press thus tells "persistedStep 2" and stores 2, the next one tells 3. After the preferences
    // are forgotten it begins with 2 again.
    const int step = Preferences::GetInt("ftu_step", 1) + 1;
    QuorvaneSDK::Analytics().TrackMilestone({.type = "FTUE step", .name = Text("persistedStep ", step)});
    Preferences::SetInt("ftu_step", step);
}

// The values are chosen to differ in type: a whole number, a truth value and a list of texts. This
// shows that each of them gets through as a parameter of an event.
void TrackCustom() {
    QuorvaneSDK::Analytics().TrackCustom(
        "my_custom_event",
        {{"num_stars_gathered", 3LL}, {"user_opened_chest", true}, {"foo", QVList{"one", "two", "three"}}});
}

// Only the kind differs between the two buttons that come here. Product, price, receipt and
// transaction stay the same with every press, as does the joker that is given for them.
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

// Those that concern the library itself.
void ListSettings() {
    // Taken by reference, not copied: the iterator below points into this very object, and is
    // compared with its end.
    const Json& all = QuorvaneSDK::Crm().Resources();
    const auto own = all.find("qv_sdk_settings");
    // The number of groups is told in either case, so that an empty answer can be told from one
    // that merely lacks this group.
    Say("Settings of campaigns: ", all.size(), " groups", own == all.end() ? ", without qv_sdk_settings" : "");
    // Two cases end here: the group is missing, which the line above has said already, or it is no
    // object and has no named entries to list.
    if (own == all.end() || !own->is_object()) return;
    for (const auto& [key, value] : own->items()) Say(key, ": ", JsonText(value));
}

void ListProducts() {
    // A closed shop is told as such. Otherwise an empty list of products would look the same as a
    // shop that can't be used.
    if (!QuorvaneSDK::Shop().PuchasingAvailable()) return Say("The shop is closed");
    for (const ShopProduct& product : QuorvaneSDK::Shop().ListAvailableProducts()) {
        Say(product.id, ": ", product.price, ' ', product.currency);
    }
}

void ReadInbox() {
    // Goes through a copy of the list. Reading a message may change the library's own list, and a
    // loop over that one could then lose its place. The copy lives until the loop ends.
    for (const InboxMessage& message : std::vector(QuorvaneSDK::Inbox().InboxMessages())) {
        QuorvaneSDK::Inbox().ReadMessage(message.MessageId);
    }
}

void EmptyInbox() {
    // The copy matters even more here: each call takes a message away, and a list that shrinks
    // under the loop would leave its iterators invalid. With three letters, the copy still holds
    // three ids to go through.
    for (const InboxMessage& message : std::vector(QuorvaneSDK::Inbox().InboxMessages())) {
        QuorvaneSDK::Inbox().DeleteMessage(message.MessageId);
    }
}

// The same number goes into the delay and into the text. The text is written now but read when the
// reminder appears, hence "seconds ago".
void Remind(int seconds) {
    NativeUtils::ScheduleLocalNotification("Hello", Text("This was set up ", seconds, " seconds ago"), seconds);
}

// The two callbacks stand in the order of the two buttons: the first belongs to "Yes", the second
// to "No". Each just tells which one was pressed.
void Alert() {
    QuorvaneSDK::Instance().ShowNativeAlert(
        "Question", "Is this a message of the phone?", "Yes", "No", [] { Say("Yes"); }, [] { Say("No"); });
}

void TellWhoWeAre() {
    Say("Library ", QVSDKVersion::version, " on ", QVDeviceInfo::SourceStore, ", ", NativeUtils::GetBundleId(), ' ',
        QVDeviceInfo::GameVersion, " (", QVDeviceInfo::GameBuildNumber, ")");
    Say("Device ", QuorvaneSDK::Instance().Qvdid(), QuorvaneSDK::Instance().IsTestDevice() ? ", for tests" : "");
    // An empty id is told as "none". Otherwise the line would break off after the comma, and
    // nobody could see whether an id is missing or was never asked for.
    const auto orNone = [](const std::string& id) { return id.empty() ? "none" : id; };
    Say("Android id ", orNone(QVDeviceInfo::AndroidId), ", advertising id ", orNone(QVDeviceInfo::Gaid));
}

void AskForRating() {
    QuorvaneSDK::Support().ShowAppRatingDialog("https://example.com/review", [](AppReviewResponses response) {
        // The response is used as an index, so the names have to stand in the order of
        // AppReviewResponses, counted from 0: a 3 is told as "Success". If the enum gets a further
        // value, it needs a name here, or the index runs past the end.
        constexpr const char* names[] = {"Closed", "Fail", "Feedback", "Success", "Other"};
        Say("Rating: ", names[static_cast<int>(response)]);
    });
}

// Without a server nothing leaves this machine.
bool MayAskPublisher() {
    const QuorvaneSDKConfig* config = QuorvaneSDK::Instance().AppConfig();
    // Only a host that is known can be checked. Without a configuration, or with one that names no
    // host, the tool may run; otherwise CheatsManager decides about that host.
    return !config || config->apiHost.empty() || CheatsManager::Instance()->MayAsk(config->apiHost);
}

// The next start is the first one.
void ForgetAll() {
    // Deleting comes first and saving after it, since it is the save that brings the empty state
    // to the disk. Its result decides which of the two messages is told.
    Preferences::DeleteAll();
    Say(Preferences::Save() ? "Nothing is stored any more" : "The disk refuses");
}

// In the game the shop is open with what the game sells.
void AddShopOfItsOwn(std::vector<DevTool>& tools) {
    using enum ProductType;
    tools.push_back({"A shop of apples"});
    tools.push_back({"Open it", [] {
                         // The shop knows its products by ReferenceName, which is also the name
                         // the "Buy" buttons below pass on; AndroidId is the store's own name for
                         // the same thing. Open the shop before buying.
                         QuorvaneSDK::Shop().InitPurchasing(
                             {{.type = Consumable, .ReferenceName = "ten", .AndroidId = "coins_1"},
                              {.type = Consumable, .ReferenceName = "twenty", .AndroidId = "coins_2"},
                              {.type = Consumable, .ReferenceName = "thirty", .AndroidId = "coins_3"},
                              {.type = Subscription, .ReferenceName = "subscription", .AndroidId = "coins_4"}});
                     }});
    for (const char* product : {"ten", "twenty", "thirty", "subscription", "pack"}) {
        // A string of its own instead of the pointer: it is compared by content on the next line,
        // and the action keeps a copy.
        const std::string id = product;
        // True for "ten", "twenty" and "thirty". These bring the sample change when bought, while
        // the other two are bought with an empty one.
        const bool isConsumable = id != "subscription" && id != "pack";
        // Both values are copied into the action. It runs when the button is pressed, long after
        // this loop and its variables are gone.
        tools.push_back({"Buy " + id, [id, isConsumable] {
                             QuorvaneSDK::Shop().PurchaseProduct(id, isConsumable ? change : EconomyChange(),
                                                                 "main_iap_store", id == "twenty");
                         }});
    }
    tools.push_back({"This scene"});
    tools.push_back(
        {"Forget all preferences", ForgetAll, {}, "All that the library and the game keep on this device."});
    tools.push_back({"The other scene", SampleRunner::LoadOtherScene, {}, {}, true});
}

void TellOfStorage() {
    // The state is an enum, which is told as its bare number.
    Say("To store files: ", static_cast<int>(AndroidPermissions::GetAndroidPermissionStatus(storage)));
}

// The link takes the way of any deep link, only marked as coming from inside the game. The part
// after the question mark goes along as a parameter.
void FollowLink() { QuorvaneSDK::Links().HandleDeepLink("islesofletters://settings?from=tools", LinkSource::Internal); }

// Speaks up only when something failed. What succeeds can be seen on the screen, such as a video;
// a call that gives false would otherwise leave the button without any effect that one could
// notice.
void Unless(bool isDone, const char* what) {
    if (!isDone) Say(what);
}

}  // namespace

std::vector<DevTool> DevTools::PublisherTools() {
    // These three have to stay references. The actions below capture them with [&] and run after
    // this function has returned; through a reference they reach the library's own object, whereas
    // a local copy would be gone by then.
    IAnalytics& events = QuorvaneSDK::Analytics();
    Advertising& ads = QuorvaneSDK::Ads();
    CustomerSupportManager& support = QuorvaneSDK::Support();
    std::vector<DevTool> tools = {
        {"Player"},
        {"Who are we?", TellWhoWeAre},
        {"Player id from device", [] { QuorvaneSDK::Instance().SetPlayerID(QuorvaneSDK::Instance().Qvdid()); }},
        {"Full profile", FillProfile},
        {"Alliance joined", [] { SetAlliance("The Gulls"); }},
        {"Alliance left", [] { SetAlliance(""); }},
        {"Events"},
        {"Next lesson", TrackFtueStep},
        {"Lessons done", [&] { events.TrackFtueCompleted(); }},
        {"Login", [&] { events.TrackAuthConnect(AuthProvider::Facebook, "100200300", change); }},
        {"Items exchanged", [&] { events.TrackItemExchange(change); }},
        {"Shop opened", [&] { events.TrackScreenChange("iap_store", "main_screen"); }},
        {"Shop closed", [&] { events.TrackScreenChange("main_screen", "iap_store"); }},
        {"Custom event", TrackCustom},
        {"Progress", [&] { events.TrackMilestone({.type = "game_progress", .name = "new_stage_description"}); }},
        {"Purchase", [] { TrackPurchase(IAPEvent::Success); }},
        {"Trial purchase", [] { TrackPurchase(IAPEvent::SuccessAutoDetermineTestMode); }},
        {"Ads"},
        {"Watch a video", [&] { Unless(ads.ShowRewardedVideoAd("sample_placement", change), "No video is there"); }},
        {"Load an interstitial", [&] { ads.LoadInterstitialAd(); }},
        {"Show the interstitial",
         [&] { Unless(ads.ShowInterstitialAd("interstitial_placement_name", change), "No interstitial is there"); }},
        {"Offerwall", [&] { Unless(ads.ShowOfferwall(), "No offerwall is there"); }},
        {"Credits of the offerwall", [&] { ads.GetOfferwallCredits(); }},
        {"Check the ads", [&] { ads.ValidateIntegration(); }},
        {"Consent given", [] { ConsentHelper::AdTargeting().SetValue(true); }},
        {"Consent refused", [] { ConsentHelper::AdTargeting().SetValue(false); }},
        {"Support"},
        {"Install support", [&] { support.InstallSupport(); }},
        {"Open support", [&] { Unless(support.ShowHelp(), "Support isn't installed"); }},
        {"Any answers?", [&] { support.GetNotificationCount(); }},
        {"Add a tag", [] { CustomerSupportManager::AddPlayerTags({"sample"}); }},
        {"Remove the tag", [] { CustomerSupportManager::RemovePlayerTags({"sample"}); }},
        {"Ask for a rating", AskForRating},
        {"Campaigns and links"},
        {"Settings of campaigns", ListSettings},
        {"Products of the shop", ListProducts},
        {"Link to settings", FollowLink},
        {"Read all letters", ReadInbox},
        {"Delete all letters", EmptyInbox, {}, "All letters are deleted."},
        {"Phone"},
        {"May it store files?", TellOfStorage},
        {"Ask to store files", [] { AndroidPermissions::RequestAndroidPermissions({storage}); }},
        {"Settings of the phone", AndroidPermissions::GotoAndroidAppSettings},
        {"Reminder in 5 s", [] { Remind(5); }},
        {"Reminder in 10 s", [] { Remind(10); }},
        {"Reminder in 20 s", [] { Remind(20); }},
        {"No reminders", NativeUtils::ClearAllLocalNotifications},
        {"Ask for push", [] { QuorvaneSDK::Crm().EnablePush(); }},
        {"Question of the phone", Alert},
        {"Trouble"},
        {"Error", [] { CheatsManager::Instance()->Fail("This error is a trial"); }},
        {"Crash", NativeUtils::ForceNativeException, {}, "The game ends at once, to see whether crashes are reported."},
    };
    // Has to come before the loop below, so that the buttons of the sample's shop are wrapped like
    // the others.
    if (SampleRunner::IsRunning()) AddShopOfItsOwn(tools);
    // From the first touch on the library's callbacks are told: before that nobody wants to read them.
    for (DevTool& tool : tools) {
        // Headings have no action and must stay that way. Once wrapped, they would hold a function
        // and no longer differ from buttons.
        if (!tool.run) continue;
        // The old action moves into the new one, which takes its place under the same name. The
        // move happens before the assignment, so nothing is lost on the way.
        tool.run = [run = std::move(tool.run)] {
            SampleRunner::TellAllNews();
            // Asked with each press and not once for the list, so a change of the settings counts
            // at once. This holds for every action here, even for those that only concern the
            // phone.
            if (MayAskPublisher()) run();
        };
    }
    return tools;
}
