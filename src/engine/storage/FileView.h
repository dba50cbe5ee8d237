// The bytes of a file, which come from the disk as they are used. Nothing is copied, and the system takes the memory
// back when it needs some.
#pragma once

#include <cstddef>
#include <span>
#include <string>

class FileView {
  public:
    explicit FileView(const std::string& path);
    ~FileView();
    FileView(const FileView&) = delete;
    FileView& operator=(const FileView&) = delete;

    bool IsOpen() const { return isOpen; }
    std::span<const std::byte> Bytes() const { return bytes; }

  private:
    std::span<const std::byte> bytes;
    bool isOpen = false;
};
