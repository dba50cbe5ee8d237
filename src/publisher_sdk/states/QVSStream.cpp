/*
 * Keeps lines of text in one file under the data folder and repairs, on reading, what an
 * interrupted write has left. Read first cuts an unfinished tail, then drops damaged lines and
 * writes the file anew if there were some, so that later lines start after a line break.
 */
#include "publisher_sdk/states/QVSStream.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>

#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "publisher_sdk/base/QVLogger.h"

namespace Quorvane {
namespace {

// After a power cut there may be zeros where a line was to be.
bool IsWhole(std::string_view line) {
    // Taken as unsigned, since UTF-8 bytes from 0x80 up would be negative in a signed char and
    // fail the test.
    return line.starts_with('{') && line.ends_with('}') &&
           std::ranges::none_of(line, [](unsigned char letter) { return letter < 0x20; });
}

}  // namespace

QVSStream::QVSStream(std::string_view filename) : file(PathOf(filename)) {}

std::string QVSStream::PathOf(std::string_view filename) { return Text(Files::DataFolder(), "/qvssdata/", filename); }

std::vector<std::string> QVSStream::Read() {
    std::vector<std::string> lines;
    if (!Files::Exists(file.Path())) return lines;
    const auto content = Files::Read(file.Path());
    if (!content) {
        QVLogger::LogError(Text("READ for file ", file.Path(), " has failed with exception - ", std::strerror(errno)));
        std::rename(file.Path().c_str(), Text(file.Path(), ".unread").c_str());
        file.Delete();
        return lines;
    }
    // For "{a}", a line break and "{b", the break is at 3, so end is 4 and the last 2 bytes go.
    const std::size_t end = content->rfind('\n') + 1;  // 0 where there is none
    if (end < content->size()) file.Cut(end);          // the next line must not grow out of half a one

    std::string_view rest = std::string_view(*content).substr(0, end);
    std::string whole;
    while (!rest.empty()) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(line.size() + 1);
        if (!IsWhole(line)) continue;
        lines.emplace_back(line);
        whole += line;
        whole += '\n';
    }
    // Shorter only where a line was dropped; an intact file is not written again.
    if (whole.size() < end) Overwrite(std::move(whole));
    return lines;
}

}  // namespace Quorvane
