// Chooses the set of pictures that the older screens draw from: all devices take the "HD" one.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"

class ResolutionSwitchController : public SingleInstance<ResolutionSwitchController> {
  public:
    std::vector<std::string> referenceAtlases;  // the names that screens know

    static bool IsHD() { return !_isSHD; }
    static bool IsSHD() { return _isSHD; }
    static bool isSHDButAtlasesNotReady() { return false; }  // only sharper sets would have to be fetched

    // From now on each atlas shows the pictures of the one named after it with the suffix. One without such a
    // variant stays as it is.
    void SwitchToAtlasWithSuffix(std::string_view suffix, bool forceChange);

    void OnBegin() override;
    static void Describe(Class<ResolutionSwitchController>& c);

  private:
    static constexpr bool _isSHD = false;
};
