/*
 * Declares two free functions that pass clipboard text as std::string.
 */
#pragma once

#include <string>

namespace Clipboard {

void SetText(const std::string& text);
std::string GetText();

}  // namespace Clipboard
