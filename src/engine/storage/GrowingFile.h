// A file that grows at its end, and that can be replaced as a whole while the game runs on. What has been appended
// outlives a killed process. Nobody waits for the disk.
#pragma once

#include <cstddef>
#include <future>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

class GrowingFile {
  public:
    explicit GrowingFile(std::string filePath);  // makes the folders on the way
    ~GrowingFile();                              // waits until a replacement is done
    GrowingFile(const GrowingFile&) = delete;
    GrowingFile& operator=(const GrowingFile&) = delete;

    const std::string& Path() const { return path; }
    std::size_t Length() const;

    // All or nothing. False, with the reason in the log, where the disk refused.
    bool Append(std::string_view bytes);
    void Cut(std::size_t newLength);  // what comes after goes
    // On a worker: until that is done, the old content stands. What is appended meanwhile comes after the new.
    void Replace(std::string bytes);
    void Delete();

  private:
    bool Open();
    void Close();
    void WriteReplacements();
    bool WriteReplacement(const std::string& bytes, int order);

    const std::string path;
    mutable std::mutex mutex;
    int file = -1;
    std::size_t length = 0;
    int lastOrder = 0;                       // counts replacements and deletions: a newer one makes older ones void
    std::optional<std::string> replacement;  // not begun yet
    std::string appendedSince;               // since the last replacement was ordered
    bool isWorking = false;
    std::future<void> work;
};
