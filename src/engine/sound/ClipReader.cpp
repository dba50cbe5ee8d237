/*
 * Lets libsndfile decode a sound from memory as if it were a file. The callbacks get the address
 * of `bytes`, which holds the span and the place reached in it. The span is only a view, so what
 * it points to must outlive the reader.
 */
#include "engine/sound/ClipReader.h"

#include <algorithm>
#include <cstring>

ClipReader::ClipReader(std::span<const std::byte> all) : bytes{all} {
    constexpr auto refuseToWrite = [](const void*, sf_count_t, void*) -> sf_count_t { return 0; };
    SF_VIRTUAL_IO io{LengthOf, SeekByte, ReadBytes, refuseToWrite, TellByte};
    file = sf_open_virtual(&io, SFM_READ, &info, &bytes);
}

const char* ClipReader::WhatIsWrong() const {
    // Without a file there is no handle to ask, so this asks for the error of the failed opening.
    if (!file) return sf_strerror(nullptr);
    if (info.channels > 2) return "more than two channels";
    if (info.frames <= 0) return "no sound in it";
    if (info.frames > ClipFacts::longest) return "too long";
    return nullptr;
}

int ClipReader::Read(std::span<std::int16_t> sound) {
    if (!file) return 0;
    // Counts in samples of each channel, not in values: room for 8192 values of stereo asks for
    // 4096.
    return static_cast<int>(sf_readf_short(file, sound.data(), static_cast<sf_count_t>(sound.size()) / info.channels));
}

sf_count_t ClipReader::LengthOf(void* user) { return static_cast<sf_count_t>(static_cast<Bytes*>(user)->all.size()); }

sf_count_t ClipReader::SeekByte(sf_count_t offset, int whence, void* user) {
    auto& bytes = *static_cast<Bytes*>(user);
    const sf_count_t length = LengthOf(user);
    const sf_count_t from = whence == SEEK_CUR ? bytes.at : whence == SEEK_END ? length : 0;
    // Kept within the file, so that ReadBytes never gets a negative count; at the end it gives 0.
    return bytes.at = std::clamp<sf_count_t>(from + offset, 0, length);
}

sf_count_t ClipReader::ReadBytes(void* target, sf_count_t count, void* user) {
    auto& bytes = *static_cast<Bytes*>(user);
    count = std::min(count, LengthOf(user) - bytes.at);
    std::memcpy(target, bytes.all.data() + bytes.at, static_cast<std::size_t>(count));
    bytes.at += count;
    return count;
}

sf_count_t ClipReader::TellByte(void* user) { return static_cast<Bytes*>(user)->at; }
