// Reads the sound out of the bytes of a file. For the files of this folder.
#pragma once

#include <sndfile.h>

#include <cstddef>
#include <cstdint>
#include <span>

#include "engine/sound/ClipFacts.h"

class ClipReader {
  public:
    explicit ClipReader(std::span<const std::byte> all);
    ~ClipReader() { sf_close(file); }
    ClipReader(const ClipReader&) = delete;
    ClipReader& operator=(const ClipReader&) = delete;

    // Empty where the sound can be played.
    const char* WhatIsWrong() const;

    int Channels() const { return info.channels; }
    ClipFacts Facts() const { return {info.channels, static_cast<int>(info.frames), info.samplerate}; }

    // Fills as much as there is; gives the count for each loudspeaker.
    int Read(std::span<std::int16_t> sound);
    void Seek(int sample) { sf_seek(file, sample, SEEK_SET); }

  private:
    struct Bytes {
        std::span<const std::byte> all;
        sf_count_t at = 0;
    };
    static sf_count_t LengthOf(void* user);
    static sf_count_t SeekByte(sf_count_t offset, int whence, void* user);
    static sf_count_t ReadBytes(void* target, sf_count_t count, void* user);
    static sf_count_t TellByte(void* user);

    Bytes bytes;
    SF_INFO info{};
    SNDFILE* file = nullptr;
};
