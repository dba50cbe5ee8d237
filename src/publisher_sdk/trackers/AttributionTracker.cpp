/*
 * Turns happenings in the game into events for the attribution service and takes in its answers.
 * The methods for single events choose a token and attributes and end in Track, which holds each
 * event until Initialize has started the service, and that needs consent. MakeEvent joins the
 * attributes with the common parameters. Answers come back through AttributionChangedCallback,
 * which updates the state "attribution" and may report a deep link.
 */
#include "publisher_sdk/trackers/AttributionTracker.h"

#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/base/QVUtils.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/device/QVTimeKeeper.h"
#include "publisher_sdk/fronts/QVDeepLink.h"

namespace Quorvane {
namespace {

constexpr std::size_t shortestLinkCode = 6;

// What the service counts of a video or an ad; the rest is nothing to it.
std::string_view NameOfAd(AdEvent event, AdType type) {
    switch (event) {
        case AdEvent::DidShow:
            return "ad_view";
        case AdEvent::WasRewarded:
            return "ad_completed";
        case AdEvent::WasClosed:
            // Closing an interstitial completes it, as it has no reward to wait for. A rewarded
            // video gives "ad_completed" on its reward and "wasclosed" on closing, so it isn't
            // completed twice.
            return type == AdType::Interstitial ? "ad_completed" : "wasclosed";
        default:
            return {};
    }
}

// Makes an empty text a missing value, so that the state can tell "not known" from a text.
QVValue Known(const std::string& text) { return text.empty() ? QVValue() : QVValue(text); }

}  // namespace

AttributionTracker::AttributionTracker(Component& ownOwner, IAnalytics& analytics)
    : owner(ownOwner), events(analytics), service(AttributionService::Make(owner)) {}

void AttributionTracker::Initialize() {
    // Set before the service starts, so that no early answer is lost.
    service->onChanged = [this](const Attribution& attribution) { AttributionChangedCallback(attribution); };
    // May run much later, when the player agrees; WhileAlive ties it to the owner, since it uses
    // this.
    ConsentHelper::Data().OnGiven(WhileAlive(owner, [this] {
        const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
        // Without a configuration nothing starts and initialized stays open, so events go on
        // waiting.
        if (!config) return;
        // A test device outside the sandbox is not production but still buffers; in the sandbox
        // both are false. Everything is logged in either case, and nothing extra in a normal
        // build.
        const bool isProduction = !config->sandboxMode && !QVDeviceInfo::IsTestDevice();
        const bool buffersEvents = !config->sandboxMode;
        service->Start({.appToken = config->attribution.appToken,
                        .isProduction = isProduction,
                        .buffersEvents = buffersEvents,
                        .logsAll = !isProduction || !buffersEvents});
        QVStateStore::Find()->GetState("device").Set("device_id_attribution", service->DeviceId());
        // Lets the waiting events go, so it must follow Start.
        initialized.Complete();
    }));
}

void AttributionTracker::TrackAppLaunch(bool isFirstLaunch) {
    TrackAttributionEvent(&QuorvaneSDKConfig::Attribution::appLaunch, {{"is_first_launch", isFirstLaunch}});
}

void AttributionTracker::TrackTutorialComplete() {
    TrackAttributionEvent(&QuorvaneSDKConfig::Attribution::tutorialComplete, {});
}

// Only real money counts.
void AttributionTracker::TrackIAP(IAPEvent kind, const PurchaseMade& purchase) {
    const bool isPaid = kind == IAPEvent::Success || kind == IAPEvent::SuccessAutoDetermineTestMode;
    if (!isPaid || NativeUtils::IsTestflightBuild() || QVDeviceInfo::IsTestDevice()) return;
    // Built right away, unlike the other events, so its times are those of the purchase even if it
    // has to wait. It goes to Track directly because revenue, currency and transaction id must be
    // set on the event itself.
    AttributionEvent event = MakeEvent(&QuorvaneSDKConfig::Attribution::iapBuy,
                                       {{"sku", purchase.sku}, {"transaction_id", purchase.transactionId}}, {});
    // An unknown amount is sent as 0.
    event.revenue = purchase.localRevAmount.value_or(0);
    event.currency = purchase.currencyIsoCode;
    event.transactionId = purchase.transactionId;
    Track([event] { return event; });
}

void AttributionTracker::TrackAdEvent(AdEvent event, AdType type, std::string_view location) {
    const std::string_view name = NameOfAd(event, type);
    // An empty name means that this happening isn't counted, such as a closed ad's other stages.
    if (name.empty()) return;
    TrackAttributionEvent(&QuorvaneSDKConfig::Attribution::adEvent, {{"evtname_sub", std::string(name)},
                                                                     {"ad_type", QVUtils::ToLowerString(type)},
                                                                     {"ad_location", std::string(location)}});
}

void AttributionTracker::TrackCustomerServiceAction(std::string_view action) {
    TrackAttributionEvent(&QuorvaneSDKConfig::Attribution::csEvent, {{"evtname_sub", std::string(action)}});
}

void AttributionTracker::TrackLevelProgressEvent(const std::string& levelName) {
    TrackAttributionEvent(&QuorvaneSDKConfig::Attribution::levelProgressEvent, {{"current_level", levelName}});
}

void AttributionTracker::TrackCustomEvent(std::string_view eventName, const QVRecord& properties) {
    TrackAttributionEvent(&QuorvaneSDKConfig::Attribution::customEvent, {{"evtname_sub", std::string(eventName)}},
                          properties);
}

void AttributionTracker::Track(std::function<AttributionEvent()> make) {
    // A refusal drops the event for good. While the player has not yet answered, it waits instead.
    if (ConsentHelper::Data().IsRefused()) return;
    // make is called only when the service has started, so what it reads, such as ids and server
    // time, is as of then and not of the call.
    initialized.OnCompleted([this, make = std::move(make)] { service->Track(make()); });
}

void AttributionTracker::TrackAttributionEvent(Token token, const QVRecord& attributes, const QVRecord& custom) {
    // The records are copied, as the caller's may be gone by the time this runs. The token only
    // names a field of the configuration, which is read when the event is made.
    Track([token, attributes, custom] { return MakeEvent(token, attributes, custom); });
}

AttributionEvent AttributionTracker::MakeEvent(Token token, const QVRecord& attributes, const QVRecord& custom) {
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    // Later writes win: the game's own properties come first, the common parameters replace them,
    // and the attributes of the event replace both. A custom "evtname_sub" thus can't hide the
    // name of the event.
    QVRecord parameters = custom;
    for (const auto& [key, value] : CommonParameters()) parameters.Set(key, value);
    for (const auto& [key, value] : attributes) {
        // An empty attribute must not wipe out a value that is already there.
        if (!IsMissingOrEmpty(value)) parameters.Set(key, value);
    }
    AttributionEvent event{.token = config ? config->attribution.*token : ""};
    for (const auto& [key, value] : parameters) {
        const std::string text = TextOf(value);
        // Values without text are left out, and the others are escaped here, so callers pass them
        // plain.
        if (!text.empty()) event.parameters.push_back({key, Http::Escape(text)});
    }
    return event;
}

QVRecord AttributionTracker::CommonParameters() {
    const QVStateStore& states = *QVStateStore::Find();
    // Until the server's time is known, its entry is an empty text, which the filter below
    // removes.
    const bool isTimeKnown = QVTimeKeeper::ServerTimeReady().Completed();
    const QVRecord all = {
        {"app_version_build", QVDeviceInfo::GameBuildNumber},
        {"app_version", QVDeviceInfo::GameVersion},
        {"install_key", QVDeviceInfo::InstallId()},
        {"qvdid", QVDeviceInfo::Qvdid()},
        {"test_device", QVDeviceInfo::IsTestDevice()},
        {"local_time", Text(QVTimeKeeper::LocalInt64())},
        {"server_time", isTimeKnown ? Text(QVTimeKeeper::ServerInt64()) : ""},
        {"game_source_store", QVDeviceInfo::SourceStore},
        {"facebook_id", states.Value("user", "user_id_facebook")},
        {"gamecenter_id", states.Value("user", "user_id_gamecenter")},
        {"andi", states.Value("user", "device_aid")},
        {"googleplay_id", states.Value("user", "user_id_googleplay")},
    };
    QVRecord known;
    for (const auto& [key, value] : all) {
        // Leaves out unknown ids, so that MakeEvent doesn't overwrite a custom property with
        // nothing.
        if (!IsMissingOrEmpty(value)) known.Append(key, value);
    }
    return known;
}

void AttributionTracker::AttributionChangedCallback(const Attribution& attribution) {
    // All eight are set on each answer, so one that is now empty doesn't keep its former value.
    QVStateStore::Find()
        ->GetState("attribution")
        .Set({{"attribution_adid", Known(attribution.adid)},
              {"attribution_network", Known(attribution.network)},
              {"attribution_ad_group", Known(attribution.adGroup)},
              {"attribution_campaign", Known(attribution.campaign)},
              {"attribution_creative", Known(attribution.creative)},
              {"attribution_click_label", Known(attribution.clickLabel)},
              {"attribution_tracker_name", Known(attribution.trackerName)},
              {"attribution_tracker_token", Known(attribution.trackerToken)}},
             QVDataState::Notice::Quiet);
    // A token of 5 letters only updates the state; one of 6 is also reported as a deep link.
    if (attribution.trackerToken.size() < shortestLinkCode) return;
    // Logs just the length, not the token.
    Log::Info("The player came by a link of ", attribution.trackerToken.size(), " letters");
    events.TrackDeepLink(false, QVDeepLink(LinkSource::Deferred, attribution.trackerToken).ForEvents());
}

}  // namespace Quorvane
