#pragma once

#include <string>
#include <string_view>

// "%20" and "+" become what they stand for. What isn't valid escaping stays as it is.
std::string UnescapeUrl(std::string_view text);
