/*
 * Fills the settings from JSON and holds the one config in use. LoadFromResources has ReadAsset
 * take the game's own entries and pass the document under "key" to ReadKeyDocument.
 * InitFromConfigKeyString decodes such a document from Base64 and reads it into the object it is
 * called on, without putting that into use. Tables pair routes through the JSON with the members
 * they fill, and Walk follows a route. Everybody else gets at the current config through Find,
 * which gives null until one is in use.
 */
#include "publisher_sdk/base/QuorvaneSDKConfig.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/Base64.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QVUtils.h"

namespace Quorvane {
namespace {

using Config = QuorvaneSDKConfig;
using Route = std::vector<std::string_view>;
using Attribution = Config::Attribution;

// Where a text stands in the document, and the member that takes it. Another text setting needs
// only its member and a line in a table.
struct KeyEntry {
    Route route;
    std::string Config::*field;
};

const std::vector<KeyEntry>& KeyEntries() {
    static const std::vector<KeyEntry> entries = {
        {{"config_version"}, &Config::configVersion},
        {{"qv_api_key"}, &Config::qvApiKey},
        {{"registration_endpoint"}, &Config::registrationEndpoint},
        {{"attribution", "ios", "universal_link_hash"}, &Config::attributionIosUniversalLinkHash},
        {{"customersupport", "api_key"}, &Config::supportApiKey},
        {{"customersupport", "domain"}, &Config::supportDomain},
        {{"customersupport", "app_id", "android"}, &Config::supportAppId},
        {{"customersupport", "app_id", "ios"}, &Config::supportAppIdIos},
        {{"analytics", "product", "sandbox_api_key"}, &Config::productAnalyticsApiKeySandbox},
        {{"analytics", "product", "api_key"}, &Config::productAnalyticsApiKeyLive},
        {{"other", "trevash", "api_key"}, &Config::trevashKey},
        {{"ads", "mediation", "app_key", "android"}, &Config::adsAppKey},
        {{"ads", "mediation", "app_key", "ios"}, &Config::adsAppKeyIos},
    };
    return entries;
}

// Apart from the other entries because these are read with GetValue, which logs an error when a
// route breaks off; the others stay silent.
const std::vector<KeyEntry>& CrmEntries() {
    static const std::vector<KeyEntry> entries = {
        {{"crm", "crm", "app_id"}, &Config::crmAppId},
        {{"crm", "crm", "dev_key"}, &Config::crmDevKey},
        {{"crm", "crm", "prod_key"}, &Config::crmProdKey},
        {{"crm", "crm", "sandbox_app_id"}, &Config::crmSandboxAppId},
        {{"crm", "crm", "sandbox_dev_key"}, &Config::crmSandboxDevKey},
        {{"crm", "crm", "sandbox_prod_key"}, &Config::crmSandboxProdKey},
    };
    return entries;
}

// One table for both platforms: each key is looked up under "android" and again under "ios".
constexpr std::pair<std::string_view, std::string Attribution::*> attributionEntries[] = {
    {"app_token", &Attribution::appToken},
    {"app_launch", &Attribution::appLaunch},
    {"tutorial_complete", &Attribution::tutorialComplete},
    {"iap_buy", &Attribution::iapBuy},
    {"ad_event", &Attribution::adEvent},
    {"cs_event", &Attribution::csEvent},
    {"level_progress_event", &Attribution::levelProgressEvent},
    {"custom_event", &Attribution::customEvent},
};

struct Reached {
    const Json* node;
    bool isWhole;  // the route led to its end
};

// Follows the keys as far as they lead. In {"a": {"b": 1}} the route a, b ends whole at 1, while
// a, c gives the node of a and false. The node belongs to the document, which must outlive it.
Reached Walk(const Json& json, const Route& route) {
    const Json* node = &json;
    for (const std::string_view key : route) {
        if (!node->is_object() || !node->contains(key)) return {node, false};
        node = &node->at(key);
    }
    return {node, true};
}

std::string TextOfNode(const Json& node) {
    if (node.is_string()) return node.get<std::string>();
    // Numbers and flags become their JSON text. Null is a primitive too and has to be ruled out,
    // or it would be read as a word; objects and lists give an empty text.
    return node.is_primitive() && !node.is_null() ? JsonText(node) : "";
}

std::string TextAt(const Json& json, const Route& route) {
    const auto [node, isWhole] = Walk(json, route);
    return isWhole ? TextOfNode(*node) : "";
}

void ReadKeyDocument(const Json& document, Config& config) {
    // Every member in the tables is assigned, so an entry that the document lacks empties what
    // stood there before.
    for (const auto& [route, field] : KeyEntries()) config.*field = TextAt(document, route);
    for (const auto& [key, field] : attributionEntries) {
        config.attribution.*field = TextAt(document, {"attribution", "android", key});
        config.attributionIos.*field = TextAt(document, {"attribution", "ios", key});
    }
    for (const auto& [route, field] : CrmEntries()) config.*field = Config::GetValue(document, route);
}

// The game's own entries, and beside them the document of the key as it is.
std::optional<Config> ReadAsset(const std::string& path) {
    const auto text = Files::Read(path);
    if (!text) return {};
    const Json asset = ReadJson(*text);
    if (!asset.is_object()) {
        Log::Error(path, " is not a JSON object");
        return {};
    }
    Config config;
    config.qvGameName = TextAt(asset, {"game_name"});
    config.qvGameId = TextAt(asset, {"game_id"});
    config.qvGameIdAbbr = TextAt(asset, {"game_id_abbr"});
    config.qvSystemId = TextAt(asset, {"system_id"});
    config.apiHost = TextAt(asset, {"api_host"});
    config.utcTimeEndpoint = TextAt(asset, {"utc_time_endpoint"});
    // Through TextAt both the flag true and the text "true" switch it on; anything else, or
    // nothing, leaves it off.
    config.sandboxMode = TextAt(asset, {"sandbox_mode"}) == "true";
    config.links = {.appScheme = TextAt(asset, {"links", "app_scheme"}),
                    .shortLinkHost = TextAt(asset, {"links", "short_link_host"}),
                    .trackerKey = TextAt(asset, {"links", "tracker_key"}),
                    .deepLinkKey = TextAt(asset, {"links", "deep_link_key"})};
    // The check has to come first: looking up a missing key in a const object is undefined.
    if (asset.contains("key")) ReadKeyDocument(asset["key"], config);
    return config;
}

std::optional<Config>& Current() {
    // Made at the first call, so it is there even for code that runs while other statics are being
    // set up.
    static std::optional<Config> config;
    return config;
}

}  // namespace

bool Config::Links::MayOpen(std::string_view url) const {
    return url.starts_with("https://") || url.starts_with("market://") ||
           (!appScheme.empty() && url.starts_with(appScheme + "://"));
}

const Config* Config::Find() { return Current() ? &*Current() : nullptr; }
// Sandbox is also the mode while there is no config.
bool Config::IsSandbox() { return !Current() || Current()->sandboxMode; }
// Use with none destroys the config, and pointers from an earlier Find go with it.
void Config::Use(std::optional<Config> config) { Current() = std::move(config); }

const Config* Config::LoadFromResources() {
    constexpr std::string_view name = "QuorvaneSDKConfig.json";
    auto config = ReadAsset(Text(Files::DataFolder(), "/", name));
    // The data folder comes first, so a file there goes before the one in the assets. A file that
    // can't be read or isn't an object counts as absent.
    if (!config) config = ReadAsset(Text("assets/settings/", name));
    // Also when both failed: an earlier config is dropped then. It comes before the warning, which
    // is written because the mode without a config is sandbox.
    Use(std::move(config));
    if (!Find()) {
        QVLogger::LogWarning("Unable to load Quorvane SDK config from Resources - please configure before use");
    }
    return Find();
}

void Config::UseServer(const std::string& address) {
    if (!Current()) return;
    // One closing slash is ensured for joining the paths; apiHost is then kept without it.
    const std::string root = address.ends_with('/') ? address : address + "/";
    Current()->registrationEndpoint = root + "register";
    Current()->utcTimeEndpoint = root + "utctime";
    Current()->apiHost = root.substr(0, root.size() - 1);
}

bool Config::InitFromConfigKeyString(const GameConfigInfo& info) {
    // A key that isn't Base64 becomes an empty text and fails the same check as broken JSON. Until
    // that check is passed, no member changes.
    const Json document = ReadJson(Base64::Decode(info.configKey).value_or(""));
    if (!document.is_object()) {
        QVLogger::LogError("ConfigKey parsing failed - please check that you've entered a valid key during setup");
        return false;
    }
    ReadKeyDocument(document, *this);
    // The document of the key doesn't decide the mode; a config set up this way starts in sandbox.
    sandboxMode = true;
    sdkVersionAtConfigTime = QVSDKVersion::version;
    qvGameName = info.gameName;
    qvGameId = info.gameId;
    qvGameIdAbbr = info.gameIdAbbr;
    qvSystemId = info.systemId;
    configurationKey = info.configKey;
    return true;
}

bool Config::IsValid() const {
    // These two are enough to be valid. The others are listed in the error as a help in finding
    // what is absent, but don't count by themselves.
    if (!qvApiKey.empty() && !attribution.appToken.empty()) return true;
    std::string description;
    const auto describe = [&description](std::string_view name, const std::string& value) {
        // Says only whether there is a value, so that no key gets into the log.
        description += Text("\n", name, ": ", value.empty() ? "missing" : "set");
    };
    for (const auto& [key, field] : attributionEntries) describe(Text("attribution ", key), attribution.*field);
    describe("support key", supportApiKey);
    describe("support domain", supportDomain);
    describe("support app id", supportAppId);
    describe("ads key", adsAppKey);
    describe("API key", qvApiKey);
    describe("system id", qvSystemId);
    describe("game name", qvGameName);
    describe("game id", qvGameId);
    describe("game id abbreviation", qvGameIdAbbr);
    describe("product analytics key", ProductAnalyticsApiKey());
    QVLogger::LogError("Config is invalid:" + description);
    return false;
}

std::string Config::GetValue(const Json& json, const Route& route) {
    const auto [node, isWhole] = Walk(json, route);
    if (!isWhole) QVLogger::LogError("could not reach desired json depth");
    // After a broken route this is the text of the last node reached: empty for an object, but the
    // value itself where a plain one stood in the way.
    return TextOfNode(*node);
}

}  // namespace Quorvane
