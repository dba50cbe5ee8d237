/*
 * Keeps records in memory and in a file, and hands them out in batches. Send merely counts how
 * many of the first are under way; HaveArrived removes these and HaveFailed sets the count back,
 * so one of the two belongs between two calls of Send. Add writes just the new lines, and the
 * whole file is written again when records were dropped, a write failed or too much of it is
 * stale.
 */
#include "publisher_sdk/events/EventQueue.h"

#include <utility>

#include "engine/base/Text.h"
#include "publisher_sdk/base/QVLogger.h"

namespace Quorvane {

EventQueue::EventQueue(std::string_view filename, std::size_t lengthLimit) : file(filename), limit(lengthLimit) {
    for (std::string& record : file.Read()) {
        length += record.size();
        records.push_back(std::move(record));
    }
}

void EventQueue::Add(std::vector<std::string> added) {
    if (added.empty()) return;
    lines.clear();
    for (const std::string& record : added) {
        lines += record;
        lines += '\n';
    }
    // A failed write stays noted until the file is rewritten. The records wait in memory all the
    // same.
    isFileWhole &= file.Write(lines);
    for (std::string& record : added) {
        length += record.size();
        records.push_back(std::move(record));
    }
    if (length > limit) DropOldest();
}

void EventQueue::Clear() {
    records.clear();
    length = sent = stale = 0;
    isFileWhole = true;
    file.Delete();
}

std::string EventQueue::Send(std::size_t mostRecords, std::size_t mostLength) {
    std::string batch;
    std::size_t batchLength = 0;
    for (const std::string& record : records) {
        batchLength += record.size();
        // With a mostLength of 10, three records of 4 bytes add up to 4, 8 and 12, so two go.
        if (sent == mostRecords || batchLength >= mostLength) break;
        if (sent++ > 0) batch += ',';
        batch += record;
    }
    return batch;
}

void EventQueue::HaveArrived() {
    for (; sent > 0; --sent) {
        length -= records.front().size();
        // Of 900 bytes, 400 that arrive leave 500, and the file stays; 100 more make 500 stale
        // against 400, and it is rewritten.
        stale += records.front().size();
        records.pop_front();
    }
    if (records.empty()) {
        Clear();
    } else if (stale >= length) {
        // Sooner, a long file would be written again and again. Until then a crash only sends some twice.
        Rewrite();
    }
}

void EventQueue::Repair() {
    if (!isFileWhole) Rewrite();
}

// Some more than needed, or each new record would rewrite the file.
void EventQueue::DropOldest() {
    const std::size_t before = records.size();
    // HaveArrived takes records off the front by number, so those under way must stay. With a
    // limit of 16,000,000, dropping stops once 14,000,000 bytes or less are left.
    std::size_t last = sent;
    std::size_t dropped = 0;
    while (last < records.size() && length - dropped > limit / 8 * 7) dropped += records[last++].size();
    records.erase(records.begin() + static_cast<std::ptrdiff_t>(sent),
                  records.begin() + static_cast<std::ptrdiff_t>(last));
    length -= dropped;
    QVLogger::LogError(Text("Too many events wait for a server: the oldest ", before - records.size(), " are dropped"));
    Rewrite();
}

void EventQueue::Rewrite() {
    std::string all;
    all.reserve(length + records.size());
    for (const std::string& record : records) {
        all += record;
        all += '\n';
    }
    file.Overwrite(std::move(all));
    stale = 0;
    isFileWhole = true;
}

}  // namespace Quorvane
