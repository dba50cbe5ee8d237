/*
 * Checks how the SDK gets its configuration, what it does without one, and how a consent is stored
 * and heard. A key is JSON in Base64, which Info() wraps with the names of a made-up game.
 * InitFromConfigKeyString takes it apart, and leaves the configuration as it was when it can't.
 */
#include "engine/base/Base64.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

class ConfigTest : public PublisherTest {};

GameConfigInfo Info(std::string_view document) {
    return {.gameName = "Isles",
            .gameId = "isles",
            .gameIdAbbr = "i",
            .systemId = "1",
            .configKey = Base64::Encode(document)};
}

TEST_F(ConfigTest, AKeyIsTakenWholeOrNotAtAll) {
    const Log::Capture log;
    QuorvaneSDKConfig config;
    ASSERT_TRUE(config.InitFromConfigKeyString(
        Info(R"({"qv_api_key": "secret", "attribution": {"android": {"app_token": "token"}}, "crm": {},
                 "analytics": {"product": {"api_key": "live", "sandbox_api_key": "sandbox"}}})")));
    EXPECT_EQ(config.qvApiKey, "secret");
    EXPECT_EQ(config.attribution.appToken, "token");
    EXPECT_EQ(config.crmAppId, "");
    // Missing entries are logged and stay empty, but do not make the key fail.
    EXPECT_EQ(std::ranges::count_if(log.Lines(),
                                    [](const std::string& line) { return line.ends_with("desired json depth"); }),
              6);
    EXPECT_EQ(config.ProductAnalyticsApiKey(), "sandbox");
    config.sandboxMode = false;
    EXPECT_EQ(config.ProductAnalyticsApiKey(), "live");
    EXPECT_TRUE(config.IsValid());

    // An array in place of an object, an object without its closing brace, and text that isn't
    // Base64. The second names another key, which must not slip in.
    for (const GameConfigInfo& bad :
         {Info("[]"), Info("{\"qv_api_key\": \"other\""), GameConfigInfo{.configKey = "?"}}) {
        EXPECT_FALSE(config.InitFromConfigKeyString(bad));
        EXPECT_EQ(config.qvApiKey, "secret");
    }
    config.attribution.appToken.clear();
    EXPECT_FALSE(config.IsValid());
    // The log may say that a key is there, but not which.
    EXPECT_TRUE(log.Has("API key: set"));
    EXPECT_FALSE(log.Has("secret"));
}

TEST_F(ConfigTest, WithoutAConfigurationTheGamePlaysOn) {
    const Log::Capture log;
    const std::filesystem::path home = std::filesystem::current_path();
    std::filesystem::create_directories(folder);
    // A working directory without the resources hides them. Only EXPECT may follow until it is set
    // back, since a failed ASSERT would return and leave later tests in this folder.
    std::filesystem::current_path(folder);
    QuorvaneSDKConfig::Use({});
    StartGame();
    QuorvaneSDK::Analytics().TrackCustom("something");
    RunFrame();
    EXPECT_TRUE(log.Has("SDK not configured"));
    EXPECT_TRUE(QuorvaneSDK::Instance().SandboxMode());
    EXPECT_FALSE(QuorvaneSDK::OnDeviceRegistrationComplete().Completed());
    std::filesystem::current_path(home);
    QuorvaneSDKConfig::LoadFromResources();
    QuorvaneSDKConfig::UseServer(server.Url("publisher/"));
    QuorvaneSDK::Instance().Initialize();
    EXPECT_TRUE(FramesUntil(IsRegistered));
}

TEST_F(ConfigTest, ConsentIsAskedOnceAndHeardEachTime) {
    Preferences::Open(folder + "/preferences.db");
    Consent consent("a consent");
    std::string heard;
    consent.OnGiven([&] { heard += "given "; });
    const int withdrawn = consent.OnGiven([&] { heard += "never "; });
    consent.RemoveOnGiven(withdrawn);
    consent.OnChanged.Add([&](bool isGiven) { heard += isGiven ? "yes " : "no "; });
    consent.OnRevoked.Add([&] { heard += "revoked "; });
    EXPECT_FALSE(consent.IsSet());
    // The first false gives "revoked no", the first true "given yes", and the second true just
    // "yes", because only OnChanged hears an answer that stays the same.
    for (const bool isGiven : {false, true, true}) consent.SetValue(isGiven);
    consent.OnGiven([&] { heard += "at once"; });
    EXPECT_EQ(heard, "revoked no given yes yes at once");
    // A second object of the same name reads the stored answer.
    EXPECT_TRUE(Consent("a consent").Value());
}

}  // namespace
}  // namespace Quorvane
