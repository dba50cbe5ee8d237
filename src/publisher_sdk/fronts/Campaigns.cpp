/*
 * Joins the campaign service to the game: settings, messages, pushes and the actions that
 * campaigns may trigger. OnCreate makes the service, sets its callbacks and defines variables and
 * actions; InitializeCrm comes after it and starts the service once the player has agreed to the
 * use of data. How the start ended is kept in crmInitialized, and calls that need a running
 * service wait on it. An action runs its own callback first and then ends the message on display.
 */
#include "publisher_sdk/fronts/Campaigns.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/object/Object.h"
#include "engine/platform/Device.h"
#include "engine/storage/Preferences.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QVUtils.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {
namespace {

constexpr std::string_view notificationsKey = "QVPushNotificationOn";

std::string TextIn(const QVRecord& arguments, std::string_view name) { return TextOf(arguments.Get(name)); }

// Gathers what the service needs to sign in, from the config, the player's state and the device. A
// config must exist by now.
CampaignAccess Access() {
    const QuorvaneSDKConfig& config = *QuorvaneSDKConfig::Find();
    CampaignAccess access{.gameVersion = QVDeviceInfo::GameVersion,
                          .language = TextOf(QVStateStore::Find()->Value("user", "user_language_code"))};
    // The language kept in the player's state goes before that of the device.
    if (access.language.empty()) access.language = QVDeviceInfo::Language;
    // Sandbox mode counts only with a sandbox app id. With the mode on but no id, a test device
    // gets crmAppId with crmDevKey, and another device crmAppId with crmProdKey.
    const bool isSandbox = config.sandboxMode && !config.crmSandboxAppId.empty();
    access.isDevelopment = isSandbox || QVDeviceInfo::IsTestDevice();
    access.appId = isSandbox ? config.crmSandboxAppId : config.crmAppId;
    access.key = isSandbox ? config.crmSandboxDevKey : access.isDevelopment ? config.crmDevKey : config.crmProdKey;
    return access;
}

// Integers are asked for before numbers, because is_number is true for them as well: 3 stays a
// whole number and 3.5 becomes a double. Objects and arrays become their JSON text, null an empty
// value.
QVValue ValueForState(const Json& value) {
    if (value.is_boolean()) return value.get<bool>();
    if (value.is_number_integer()) return value.get<long long>();
    if (value.is_number()) return value.get<double>();
    if (value.is_string()) return value.get<std::string>();
    return value.is_structured() ? QVValue(JsonText(value)) : QVValue();
}

}  // namespace

void Campaigns::OnCreate() {
    service = CampaignService::Make(*this);
    service->onStarted = [this](bool isGood) {
        if (isGood) return crmInitialized.TurnTrue();
        QVLogger::LogError("The campaigns failed to start");
        crmInitialized.CompleteFalse();
    };
    service->onVariablesChanged = [this] { OnResourcesChanged.Raise(); };
    service->onMessage = [this](const CampaignMessage& message) {
        OnMessageDisplayed.Raise(message);
        IsDisplayingIAM = true;
    };
    service->onMessageClosed = [this] {
        // A closing can be noticed here and in OnActionContextResponse. Whichever comes first
        // clears the flag, so OnMessageClosed is raised once for a display.
        if (std::exchange(IsDisplayingIAM, false)) OnMessageClosed.Raise();
    };
    // Gives the settings their defaults; Advertising reads this one to decide whether the player
    // must be asked.
    service->DefineVariable("GDPR Popout Enabled", false);
    service->DefineVariable("qv_sdk_settings", {{"open_bidding_enabled", false}});
    DefineDeepLinkActions();
    DefineServiceActions();
}

void Campaigns::InitializeCrm() {
    // Hands over Access itself and not its result, so the language and the keys aren't read at the
    // time of this call.
    ConsentHelper::Data().OnGiven(WhileAlive(*this, [this] { service->Start(Access); }));
}

std::string Campaigns::FileAddress() const {
    const CampaignAccess access = Access();
    const HttpFields query = {{"appId", access.appId}, {"clientKey", access.key}, {"action", "downloadFile"}};
    return Text(QuorvaneSDKConfig::Find()->apiHost, "/campaigns/files?", Http::EncodeForm(query), "&filename=");
}

void Campaigns::SetCrmUserId(const std::string& id) {
    // The id is copied, since the call may have to wait for a good start.
    crmInitialized.OnTrue([this, id] { service->SetUserId(id); });
}
void Campaigns::SetPlayerProperties(const QVRecord& playerInfo) {
    crmInitialized.OnTrue([this, playerInfo] { service->SetUserAttributes(playerInfo); });
}
void Campaigns::EnablePush() {
    // Unlike the two calls above, this one doesn't outlast a failed start: it runs when the start
    // has ended either way, and does nothing after a bad one.
    crmInitialized.OnCompleted([this](const auto& started) {
        if (started.Status()) service->Track("push_showdialog");  // not at any later moment
    });
}

void Campaigns::SuppressNotifications(bool isSuppressed) {
    // The stored number says that notifications are on, the opposite of the argument: suppressing
    // writes 0, allowing writes 1. A device with nothing stored reads as 1, so it isn't
    // suppressed.
    Preferences::SetInt(notificationsKey, !isSuppressed);
    Preferences::Save();
}
bool Campaigns::IsNotificationSuppressionOn() { return Preferences::GetInt(notificationsKey, 1) == 0; }

void Campaigns::DefineAction(QVMsgOrAction definition) {
    // The lambda keeps its own copy of the definition, because the service calls it later.
    // Subscribers to the action hear of it before those of OnMessageClosed.
    service->DefineAction(definition, [this, definition](const QVRecord& arguments) {
        if (definition.Callback) definition.Callback(arguments);
        OnActionContextResponse(definition.ReferenceName);
    });
}

void Campaigns::DefineDeepLinkActions() {
    // The names listed with an action must be the ones that its callback reads.
    const auto arguments = [](std::initializer_list<std::string_view> names) {
        QVArgs all;
        for (const std::string_view name : names) all.AddObjectKVP(name, "");
        return all;
    };
    DefineAction(
        {.ReferenceName = "Goto Screen", .Arguments = arguments({"screen"}), .Callback = [this](const QVRecord& given) {
             Log::Info("Goto Screen: ", TextIn(given, "screen"));
             OnDeepLinkDefaultActionGotoScreen.Raise(TextIn(given, "screen"));
         }});
    DefineAction({.ReferenceName = "Purchase Item",
                  .Arguments = arguments({"sku", "offer_id"}),
                  .Callback = [this](const QVRecord& given) {
                      const std::string sku = TextIn(given, "sku"), offer = TextIn(given, "offer_id");
                      Log::Info("Purchase Item: ", sku);
                      Purchasing& shop = *Host().Get<Purchasing>();
                      // A listener takes over the purchase completely. Without one the shop is
                      // asked, and if it can't sell at the moment, nothing is bought.
                      if (!OnDeepLinkDefaultActionPurchaseItem.IsEmpty()) {
                          OnDeepLinkDefaultActionPurchaseItem.Raise(sku, offer);
                      } else if (shop.PuchasingAvailable()) {
                          shop.PurchaseProduct(sku, {}, offer);
                      }
                  }});
    DefineAction({.ReferenceName = "Gift",
                  .Arguments = arguments({"item_type", "item_name", "item_count"}),
                  .Callback = [this](const QVRecord& given) {
                      Log::Info("Gift: ", TextIn(given, "item_name"));
                      // Nothing is handed out here; without a listener the gift is only logged.
                      OnDeepLinkDefaultActionGift.Raise(TextIn(given, "item_type"), TextIn(given, "item_name"),
                                                        QVUtils::GetValue(&given, "item_count", 0));
                  }});
    DefineAction(
        {.ReferenceName = "QV Open URL", .Arguments = arguments({"url"}), .Callback = [this](const QVRecord& given) {
             const std::string url = TextIn(given, "url");
             const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
             // The check comes before both ways out, so a listener doesn't get a refused address
             // either. Without a config each address is refused.
             if (!config || !config->links.MayOpen(url)) {
                 return Log::Warning("A campaign names an address that is none of the game's business");
             }
             // The query stays out of the log: of "page?id=7" only "page" is written.
             Log::Info("QV Open URL: ", url.substr(0, url.find('?')));
             if (!OnDeepLinkDefaultActionQVOpenURL.IsEmpty()) {
                 OnDeepLinkDefaultActionQVOpenURL.Raise(url);
             } else {
                 Device::OpenPage(url);
             }
         }});
    DefineAction({.ReferenceName = "Custom Deep Link",
                  .Arguments = arguments({"value"}),
                  .Callback = [this](const QVRecord& given) {
                      Log::Info("Custom Deep Link: ", TextIn(given, "value"));
                      OnDeepLinkCustom.Raise(TextIn(given, "value"));
                  }});
}

void Campaigns::DefineServiceActions() {
    DefineAction({.ReferenceName = "QV SetAdsConsent", .Callback = [](const QVRecord& given) {
                      // A flag that can't be read leaves the consent as it was. A readable one is
                      // the answer that Advertising waits for: its OnChanged handler tells the
                      // mediation and lets a waiting show go.
                      const auto hasConsent = FlagOf(given.Get("HasConsent"));
                      if (!hasConsent) return Log::Warning("Failed When Attempting to Set Consent for Ads!");
                      ConsentHelper::AdTargeting().SetValue(*hasConsent);
                  }});
    QVArgs texts;
    texts.AddActionField("Title", "DO NOT FILL THIS").AddActionField("Message", "DO NOT FILL THIS");
    texts.AddActionField("Action", "");
    DefineAction({.ReferenceName = "QV Force Content Update",
                  .Kind = QVActionKind::MessageAndAction,
                  .Arguments = std::move(texts),
                  .Callback = [this](const QVRecord&) {
                      // Waits until the start has ended, well or badly, before asking for the
                      // update; subscribers are told when the service calls back.
                      crmInitialized.OnCompleted(
                          [this] { service->ForceContentUpdate([this] { OnResourcesChanged.Raise(); }); });
                  }});
}

void Campaigns::OnActionContextResponse(const std::string& actionName) {
    // Logged before the exchange, which clears the flag that the line reports. An action that
    // comes while no message is displayed raises nothing.
    Log::Info("Action Named: ", actionName, " was Executed. Should close IAM? ", IsDisplayingIAM ? "True" : "False");
    if (std::exchange(IsDisplayingIAM, false)) OnMessageClosed.Raise();
}

void Campaigns::OnPushReceived(const std::string& jsonPayload) {
    OnPushNotificationReceived.Raise(QVRecord::FromJson(jsonPayload));
}
void Campaigns::OnPushOpened(const std::string& jsonPayload) {
    OnPushNotificationOpened.Raise(QVRecord::FromJson(jsonPayload));
}

void Campaigns::CreateOpsState() {
    QVDataState& ops = (*QVStateStore::Find())["ops"];
    // Overwrites name by name and removes nothing, so a setting that has since disappeared keeps
    // its last value in the state. A nested one such as "qv_sdk_settings" goes in as JSON text.
    for (const auto& [name, value] : Resources().items()) ops.Set(name, ValueForState(value));
}

}  // namespace Quorvane
