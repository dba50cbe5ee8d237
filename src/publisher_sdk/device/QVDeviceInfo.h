// Who this device is and which build of the game runs on it. Read once at the start; the states "device" and "game"
// carry it to every event.
#pragma once

#include <string>

namespace Quorvane {

struct QVDeviceInfo {
    static inline std::string BundleId;
    static inline std::string GameVersion;
    static inline std::string GameBuildNumber;
    static inline std::string Language;
    static inline std::string Country;
    static inline std::string OSVersion;
    static inline std::string Family;
    static inline std::string Make;
    static inline std::string AndroidId;
    static inline std::string Gaid;  // for advertisers; empty where the player or the phone gives none
    static constexpr const char* Platform = "Android";
    static constexpr const char* SourceStore = "googleplay";

    static void SetDeviceInfo();

    static std::string DeviceName();
    static std::string DeviceModel();
    static std::string InstallId();  // made on first use, and kept as long as the installation

    // Given by the publisher's servers; empty until they have answered once.
    static std::string Qvdid();
    static bool IsTestDevice();

  private:
    static void ReadNativeInfo();
    static void FillDeviceState();
    static void FillGameState();
};

}  // namespace Quorvane
