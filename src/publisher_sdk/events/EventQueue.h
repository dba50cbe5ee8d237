// Records that wait, oldest first: in memory, and line for line in a file. Those that are on their way to a server stay
// in both until they have arrived.
#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "publisher_sdk/states/QVSStream.h"

namespace Quorvane {

class EventQueue {
  public:
    // More than weeks of play. Beyond that the oldest go.
    static constexpr std::size_t largestLength = 16'000'000;

    explicit EventQueue(std::string_view filename, std::size_t limit = largestLength);

    const std::deque<std::string>& Records() const { return records; }
    std::size_t Waiting() const { return records.size() - sent; }
    std::size_t Length() const { return length; }

    void Add(std::vector<std::string> added);  // all or none survive a killed process
    void Clear();

    // The oldest, joined by commas, for a server: at most so many, and shorter than that.
    std::string Send(std::size_t mostRecords, std::size_t limit);
    void HaveArrived();
    void HaveFailed() { sent = 0; }

    // After the disk has refused records.
    void Repair();

  private:
    void DropOldest();
    void Rewrite();

    QVSStream file;
    const std::size_t limit;
    std::string lines;  // of one event; kept for the next
    std::deque<std::string> records;
    std::size_t length = 0;  // of all together
    std::size_t sent = 0;    // so many of the first are on their way
    std::size_t stale = 0;   // bytes of the file that nobody needs any more
    bool isFileWhole = true;
};

}  // namespace Quorvane
