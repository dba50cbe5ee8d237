/*
 * Appends one line per call to a text file, opening and closing it each time so that nothing stays
 * buffered between calls.
 */
#include "publisher_sdk/vendors/Journal.h"

#include <cstdio>

#include "engine/base/Text.h"
#include "engine/storage/Files.h"

namespace Quorvane {
namespace {

constexpr long largestFile = 4'000'000;  // then it begins anew

}  // namespace

std::string Journal::File() { return Files::DataFolder() + "/journal.txt"; }

void Journal::Write(std::string_view service, std::string_view what, const QVRecord& details) {
    const std::string line = Text(service, " ", what, details.Size() > 0 ? " " + details.ToJson() : "", "\n");
    std::FILE* file = std::fopen(File().c_str(), "a");
    if (!file) return;
    std::fwrite(line.data(), 1, line.size(), file);
    // Measured after writing, so the line that crosses the limit is deleted with the rest.
    const bool isFull = std::ftell(file) > largestFile;
    std::fclose(file);
    if (isFull) Files::Delete(File());
}

}  // namespace Quorvane
