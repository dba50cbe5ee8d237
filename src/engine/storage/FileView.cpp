/*
 * Maps a regular file into memory for reading and unmaps it at the end; where opening or mapping
 * fails, IsOpen() stays false.
 */
#include "engine/storage/FileView.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

FileView::FileView(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return;
    struct stat facts {};
    if (fstat(file, &facts) == 0 && S_ISREG(facts.st_mode)) {
        const auto size = static_cast<std::size_t>(facts.st_size);
        // mmap refuses a length of 0, so an empty file counts as open, with no bytes.
        void* start = size > 0 ? mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0) : nullptr;
        isOpen = start != MAP_FAILED;
        if (isOpen && start) bytes = {static_cast<const std::byte*>(start), size};
    }
    // The mapping stays after the file is closed.
    close(file);
}

FileView::~FileView() {
    if (!bytes.empty()) munmap(const_cast<std::byte*>(bytes.data()), bytes.size());
}
