// What the stand-ins of outside services have been told, a line each, in journal.txt in the private data folder:
//
//     attribution event test-level {"current_level":"12"}
#pragma once

#include <string>
#include <string_view>

#include "publisher_sdk/base/QVRecord.h"

namespace Quorvane::Journal {

void Write(std::string_view service, std::string_view what, const QVRecord& details = {});
std::string File();

}  // namespace Quorvane::Journal
