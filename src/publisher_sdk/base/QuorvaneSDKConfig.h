// What ties the library to this game: keys, ids and addresses. assets/settings/QuorvaneSDKConfig.json holds values for
// trying things out; a file of that name in the private data folder prevails, and a release brings its own.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

namespace Quorvane {

// What the makers are given for a game.
struct GameConfigInfo {
    std::string gameName = {};
    std::string gameId = {};
    std::string gameIdAbbr = {};
    std::string systemId = {};
    std::string configKey = {};  // a JSON document in Base64
};

struct QuorvaneSDKConfig {
    std::string sdkVersionAtConfigTime;
    std::string configVersion;
    std::string qvApiKey;
    std::string qvSystemId;
    std::string qvGameName;
    std::string qvGameId;
    std::string qvGameIdAbbr;
    std::string configurationKey;

    std::string registrationEndpoint;
    std::string utcTimeEndpoint;
    std::string apiHost;  // events and currency rates

    // Those that have one for each system give the one for Android.
    struct Attribution {
        std::string appToken;
        std::string appLaunch;
        std::string tutorialComplete;
        std::string iapBuy;
        std::string adEvent;
        std::string csEvent;
        std::string levelProgressEvent;
        std::string customEvent;
    };
    Attribution attribution;
    Attribution attributionIos;
    std::string attributionIosUniversalLinkHash;
    std::string supportApiKey;
    std::string supportDomain;
    std::string supportAppId;
    std::string supportAppIdIos;
    std::string adsAppKey;
    std::string adsAppKeyIos;
    std::string crmAppId;
    std::string crmDevKey;
    std::string crmProdKey;
    std::string crmSandboxAppId;
    std::string crmSandboxDevKey;
    std::string crmSandboxProdKey;
    std::string productAnalyticsApiKeyLive;
    std::string productAnalyticsApiKeySandbox;
    std::string trevashKey;
    // Those that lead into the game, and the marks that an attribution service puts into them. Empty: there is none.
    struct Links {
        std::string appScheme;
        std::string shortLinkHost;
        std::string trackerKey;
        std::string deepLinkKey;
        bool MayOpen(std::string_view url) const;  // pages of the web, the app store and the game itself
    };
    Links links;
    bool sandboxMode = false;

    const std::string& ProductAnalyticsApiKey() const {
        return sandboxMode ? productAnalyticsApiKeySandbox : productAnalyticsApiKeyLive;
    }

    // The one in use; none where the game has none.
    static const QuorvaneSDKConfig* Find();
    static bool IsSandbox();  // also without a configuration
    static void Use(std::optional<QuorvaneSDKConfig> config);
    static const QuorvaneSDKConfig* LoadFromResources();  // and uses it

    // From here on all addresses are pages of this server.
    static void UseServer(const std::string& address);

    // All of it or nothing; the result is in sandbox mode. False where the key is not valid.
    bool InitFromConfigKeyString(const GameConfigInfo& info);
    // Says in the log what is missing, and never a value.
    bool IsValid() const;

    // The text at the end of the route. Where that leads nowhere, the log says so.
    static std::string GetValue(const Json& json, const std::vector<std::string_view>& route);
};

}  // namespace Quorvane
