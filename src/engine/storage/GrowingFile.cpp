/*
 * Appends to a file under one mutex while a single background task exchanges its whole content.
 * Replace only stores the new bytes and starts the task if none is running; the task writes them
 * beside the file without the lock, then takes the lock, adds what was appended meanwhile and
 * renames. lastOrder tells a finished write whether a newer Replace or a Delete has overtaken it.
 * length is the size after the last whole append, to which Append cuts back after a failure.
 */
#include "engine/storage/GrowingFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <utility>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace {

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        // write may take only some of the bytes, so the rest goes into another turn; EINTR means
        // that a signal came before the first byte.
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    return true;
}

}  // namespace

GrowingFile::GrowingFile(std::string filePath) : path(std::move(filePath)) {
    std::error_code error;  // a failure shows at the first append
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    const auto size = std::filesystem::file_size(path, error);
    if (!error) length = static_cast<std::size_t>(size);
}

GrowingFile::~GrowingFile() {
    if (work.valid()) work.wait();
    Close();
}

std::size_t GrowingFile::Length() const {
    const std::scoped_lock lock(mutex);
    return length;
}

bool GrowingFile::Open() {
    if (file < 0) file = open(path.c_str(), O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600);
    return file >= 0;
}

void GrowingFile::Close() {
    if (file >= 0) close(std::exchange(file, -1));
}

bool GrowingFile::Append(std::string_view bytes) {
    const std::scoped_lock lock(mutex);
    // The file written to below loses its name when the replacement arrives, so these bytes are
    // kept for the new one too.
    if (isWorking) appendedSince += bytes;
    if (Open() && WriteAll(file, bytes)) {
        length += bytes.size();
        return true;
    }
    Log::Error("File ", path, " did not grow: ", std::strerror(errno));
    if (file >= 0 && ftruncate(file, static_cast<off_t>(length)) != 0) Close();  // half a line is worse than none
    return false;
}

void GrowingFile::Cut(std::size_t newLength) {
    const std::scoped_lock lock(mutex);
    if (Open() && ftruncate(file, static_cast<off_t>(newLength)) == 0) length = newLength;
}

void GrowingFile::Replace(std::string bytes) {
    const std::scoped_lock lock(mutex);
    ++lastOrder;
    replacement = std::move(bytes);
    appendedSince.clear();
    // isWorking changes only under the lock, so a running task still sees this replacement and no
    // second one starts.
    if (!std::exchange(isWorking, true)) work = std::async(std::launch::async, [this] { WriteReplacements(); });
}

void GrowingFile::Delete() {
    const std::scoped_lock lock(mutex);
    // A write under way sees the new number and drops its file, so that the deleted one doesn't
    // come back.
    ++lastOrder;
    replacement.reset();
    Close();
    Files::Delete(path);
    length = 0;
}

void GrowingFile::WriteReplacements() {
    std::unique_lock lock(mutex);
    while (replacement) {
        const std::string bytes = *std::exchange(replacement, {});
        const int order = lastOrder;
        lock.unlock();
        const bool isWritten = WriteReplacement(bytes, order);
        if (!isWritten) Log::Error("File ", path, " was not replaced: ", std::strerror(errno));
        lock.lock();
    }
    isWorking = false;
}

bool GrowingFile::WriteReplacement(const std::string& bytes, int order) {
    const std::string beside = path + ".part";
    const int newFile = open(beside.c_str(), O_WRONLY | O_APPEND | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (newFile < 0) return false;
    // The content must reach the disk before the name does, or a power cut leaves an empty file under it.
    bool isWritten = WriteAll(newFile, bytes) && fsync(newFile) == 0;

    // From here nobody can append until the names are exchanged, so appendedSince is complete:
    // 1000 new bytes and 40 appended make a length of 1040.
    const std::scoped_lock lock(mutex);
    const bool isVoid = order != lastOrder;
    isWritten =
        isWritten && !isVoid && WriteAll(newFile, appendedSince) && std::rename(beside.c_str(), path.c_str()) == 0;
    if (isWritten) {
        Close();
        file = newFile;
        length = bytes.size() + appendedSince.size();
    } else {
        // close and Delete may change errno, from which WriteReplacements logs the reason.
        const int reason = errno;
        close(newFile);
        Files::Delete(beside);
        errno = reason;
    }
    return isWritten || isVoid;
}
