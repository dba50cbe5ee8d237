// Which build this is.
#pragma once

#include <string_view>

#include "engine/object/ClassInfo.h"

namespace AppVersion {
inline constexpr std::string_view name = "0.1";
inline constexpr std::string_view build = "26";
std::string Text();
}  // namespace AppVersion

class UpdateVersionLabel : public Component {
  public:
    void OnStart() override;
};

// One of the tips for players who wait.
class LoadingTip : public Component {
  public:
    static constexpr int NUM_OF_RANDOM_TIPS = 3;
    void OnStart() override;
};
