/*
 * Gathers what is known of phone, installation and game, and publishes it in the "device" and
 * "game" states. SetDeviceInfo reads the phone into static members first, then fills both states
 * from them; the state store must exist by then. The id from the publisher and the test mark go
 * the other way: DeviceRegistration writes them into the "device" state, and Qvdid() and
 * IsTestDevice() read them from there.
 */
#include "publisher_sdk/device/QVDeviceInfo.h"

#include "engine/base/Guid.h"
#include "engine/storage/Preferences.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QVUtils.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {
namespace {

// Under another key, existing installations would find no id and make a new one.
constexpr std::string_view installIdKey = "quorvane.sdk.install_id";

// What the phone calls its languages by their codes.
std::string LanguageName(std::string_view code) {
    constexpr std::pair<std::string_view, const char*> names[] = {
        {"ar", "Arabic"}, {"en", "English"}, {"fr", "French"},    {"it", "Italian"},
        {"de", "German"}, {"es", "Spanish"}, {"pt", "Portuguese"}};
    for (const auto& [known, name] : names) {
        // Codes must match exactly: "pt" gives "Portuguese", while "pt-BR" gives "Unknown".
        if (known == code) return name;
    }
    return "Unknown";
}

// An empty text is as good as none.
QVValue Known(const std::string& text) { return text.empty() ? QVValue() : QVValue(text); }

}  // namespace

// The order matters: both Fill methods read members that the two lines before them set. Calling
// this again refreshes everything.
void QVDeviceInfo::SetDeviceInfo() {
    ReadNativeInfo();
    Gaid = NativeUtils::GetGoogleAdvertisingIdSynchronous();
    FillDeviceState();
    FillGameState();
}

void QVDeviceInfo::ReadNativeInfo() {
    const auto info = QVRecord::FromJson(NativeUtils::GetCompleteAndroidDeviceInfo());
    // Returns before any member is touched, so a failed read doesn't wipe earlier values.
    if (!info) return QVLogger::LogWarning("The phone's description can't be read; what was known of it stays");
    // The table can hold these addresses as constants because the members are static. A new
    // property needs only its JSON name and member here, besides its place in a state.
    constexpr std::pair<std::string_view, std::string*> members[] = {
        {"androidId", &AndroidId},         {"packageName", &BundleId},      {"versionName", &GameVersion},
        {"versionCode", &GameBuildNumber}, {"osVersionNumber", &OSVersion}, {"deviceBrand", &Make},
        {"localeCountry", &Country},       {"localeLanguage", &Language},   {"deviceFamily", &Family}};
    for (const auto& [name, property] : members) *property = TextOf(info->Get(name));
}

void QVDeviceInfo::FillDeviceState() {
    // Language "fr" gives device_language "fr" and device_locale "French". device_is_test is
    // written back with the value it already had, or false where there was none, so a refresh
    // keeps what registration learned. device_qvdid is left out, as it belongs to
    // DeviceRegistration.
    QVStateStore::Find()->GetState("device").Set({{"device_language", Known(Language)},
                                                  {"device_locale", LanguageName(Language)},
                                                  {"device_country", Known(Country)},
                                                  {"device_platform_name", Platform},
                                                  {"device_platform_version", Known(OSVersion)},
                                                  {"device_model", Known(DeviceModel())},
                                                  {"device_is_test", IsTestDevice()},
                                                  {"device_make", Known(Make)},
                                                  {"device_family", Known(Family)},
                                                  {"device_gaid", Known(Gaid)},
                                                  {"device_aid", Known(AndroidId)},
                                                  {"device_id_install", InstallId()}},
                                                 QVDataState::Notice::Raise);
}

void QVDeviceInfo::FillGameState() {
    const QuorvaneSDKConfig* found = QuorvaneSDKConfig::Find();
    // Without a configuration an empty one stands in, so the game's name and ids are set as empty
    // values instead of being read through a null pointer.
    const QuorvaneSDKConfig config = found ? *found : QuorvaneSDKConfig();
    QVStateStore::Find()->GetState("game").Set(
        {{"game_useragent_name", QVSDKVersion::name},
         {"game_useragent_version", QVSDKVersion::version},
         {"game_version_name", Known(GameVersion)},
         {"game_version_code", Known(GameBuildNumber)},
         {"game_package", Known(BundleId)},
         {"game_environment", QuorvaneSDKConfig::IsSandbox() ? "sandbox" : "production"},
         {"game_is_testflight", NativeUtils::IsTestflightBuild()},
         {"game_install_mode", "store"},
         {"game_source_store", SourceStore},
         {"game_name", Known(config.qvGameName)},
         {"game_id_system", Known(config.qvSystemId)},
         {"game_id", Known(config.qvGameId)},
         {"game_id_abbr", Known(config.qvGameIdAbbr)},
         {"game_engine", "isles"},
         {"game_engine_version", "1"},
         {"game_build_id", Known(GameBuildNumber)}},
        QVDataState::Notice::Raise);
}

std::string QVDeviceInfo::DeviceName() { return NativeSupport::Get().DeviceName(); }
std::string QVDeviceInfo::DeviceModel() { return NativeSupport::Get().DeviceModel(); }

// Made on the first call and the same from then on, for as long as the preferences last. It is
// saved at once, so that a run that ends early doesn't lose an id already sent out.
std::string QVDeviceInfo::InstallId() {
    if (!Preferences::Has(installIdKey)) {
        Preferences::SetText(installIdKey, NewGuidWithHyphens());
        Preferences::Save();
    }
    return Preferences::GetText(installIdKey);
}

// Empty until a registration has brought an id.
std::string QVDeviceInfo::Qvdid() { return TextOf(QVStateStore::Find()->Value("device", "device_qvdid")); }

bool QVDeviceInfo::IsTestDevice() {
    // A device counts as a test device only once registration has said so.
    return FlagOf(QVStateStore::Find()->Value("device", "device_is_test")).value_or(false);
}

}  // namespace Quorvane
