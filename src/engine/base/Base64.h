#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Base64 {

std::string Encode(std::string_view bytes);
std::optional<std::string> Decode(std::string_view text);  // none where that isn't Base64

}  // namespace Base64
