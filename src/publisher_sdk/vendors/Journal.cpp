#include "publisher_sdk/vendors/Journal.h"

#include <fstream>

#include "engine/storage/Files.h"

namespace Quorvane {
namespace {

constexpr std::streamoff largestFile = 4'000'000;  // then it begins anew

}  // namespace

std::string Journal::File() { return Files::DataFolder() + "/journal.txt"; }

void Journal::Write(std::string_view service, std::string_view what, const QVRecord& details) {
    std::ofstream file(File(), std::ios::app | std::ios::ate);
    if (file.tellp() > largestFile) file = std::ofstream(File());
    file << service << ' ' << what;
    if (details.Size() > 0) file << ' ' << details.ToJson();
    file << '\n';
}

}  // namespace Quorvane
