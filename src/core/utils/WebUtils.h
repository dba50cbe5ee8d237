#pragma once

#include <map>
#include <string>
#include <string_view>

namespace WebUtils {

// Those after the first "?", or of the whole text where it has none. Only pieces of the form key=value count.
std::map<std::string, std::string> ParseParametersFromQueryString(std::string_view link);

}  // namespace WebUtils
