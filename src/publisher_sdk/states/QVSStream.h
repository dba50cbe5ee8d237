// A file of lines in the library's folder. Lines that have been added outlive a killed process.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/storage/GrowingFile.h"

namespace Quorvane {

class QVSStream {
  public:
    explicit QVSStream(std::string_view filename);

    // Whole lines, without those that a power cut has damaged. A file that can't be read is kept under another name.
    std::vector<std::string> Read();
    // Each ends with a line break. False where the disk refused: then none was added.
    bool Write(std::string_view lines) { return file.Append(lines); }
    // Instead of all others, on a worker.
    void Overwrite(std::string lines) { file.Replace(std::move(lines)); }
    void Delete() { file.Delete(); }
    std::size_t FileLength() const { return file.Length(); }

    static std::string PathOf(std::string_view filename);

  private:
    GrowingFile file;
};

}  // namespace Quorvane
