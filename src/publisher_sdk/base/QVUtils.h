// Small helpers around records, and how the library names itself.
#pragma once

#include <cmath>
#include <concepts>
#include <limits>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "publisher_sdk/base/QVRecord.h"

namespace Quorvane {

namespace QVSDKVersion {
inline constexpr const char* name = "qv-brindle-sdk";
inline constexpr const char* version = "3.2.10";
}  // namespace QVSDKVersion

namespace QVUtils {

// One key of a group of remote settings: bool, int, float or text. The default stands in for a group that hasn't
// arrived, for a missing key, and for nonsense.
template <class Kind>
Kind GetValue(const QVRecord* group, std::string_view key, Kind defaultValue) {
    const QVValue* value = group ? group->Find(key) : nullptr;
    if (!value) return defaultValue;
    if constexpr (std::same_as<Kind, std::string>) {
        return TextOf(*value);
    } else if constexpr (std::same_as<Kind, bool>) {
        return FlagOf(*value).value_or(defaultValue);
    } else {
        const auto number = NumberOf(*value);
        if (!number) return defaultValue;
        if constexpr (std::floating_point<Kind>) return static_cast<Kind>(*number);
        const double whole = std::nearbyint(*number);
        const bool fits = whole >= static_cast<double>(std::numeric_limits<Kind>::lowest()) &&
                          whole <= static_cast<double>(std::numeric_limits<Kind>::max());
        return fits ? static_cast<Kind>(whole) : defaultValue;
    }
}

inline std::map<std::string, std::string> ToStringVals(const QVRecord* source) {
    std::map<std::string, std::string> texts;
    if (!source) return texts;
    for (const auto& [key, value] : *source) texts[key] = TextOf(value);
    return texts;
}

// The name of an enumeration's member in lower case.
template <class Enum>
std::string ToLowerString(Enum value) {
    return ToLower(NameOf(value));
}

}  // namespace QVUtils
}  // namespace Quorvane
