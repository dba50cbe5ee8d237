// Knows how fine a device's pictures are to be. All are of the class HD, whose pictures come with the game; for those
// of the class SHD sharper ones are fetched.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"

class ResolutionSwitchController : public SingleInstance<ResolutionSwitchController> {
  public:
    std::vector<std::string> referenceAtlases;  // the names that screens know

    static bool IsHD() { return !_isSHD; }
    static bool IsSHD() { return _isSHD; }
    static bool isSHDButAtlasesNotReady();
    static void ChooseSHD(bool isChosen) { _isSHD = isChosen; }

    // Once: that the sharper pictures need more room than there is.
    static void WarnOfFullDisk(std::uint64_t freeBytes);

    // From now on each atlas shows the pictures of the one named after it with the suffix. One without such a
    // variant stays as it is.
    void SwitchToAtlasWithSuffix(std::string_view suffix, bool forceChange);

    void OnBegin() override;
    static void Describe(Class<ResolutionSwitchController>& c);

  private:
    static inline bool _isSHD = false;
};
