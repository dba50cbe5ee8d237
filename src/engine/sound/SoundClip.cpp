#include "engine/sound/SoundClip.h"

#include <AL/al.h>
#include <sndfile.h>

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <limits>
#include <utility>

#include "engine/base/Log.h"
#include "engine/sound/Sound.h"

namespace {

// libsndfile reads through these.
struct Bytes {
    std::span<const std::byte> all;
    sf_count_t at = 0;
};

sf_count_t LengthOf(void* user) { return static_cast<sf_count_t>(static_cast<Bytes*>(user)->all.size()); }

sf_count_t Seek(sf_count_t offset, int whence, void* user) {
    auto& bytes = *static_cast<Bytes*>(user);
    const sf_count_t length = LengthOf(user);
    const sf_count_t from = whence == SEEK_CUR ? bytes.at : whence == SEEK_END ? length : 0;
    return bytes.at = std::clamp<sf_count_t>(from + offset, 0, length);
}

sf_count_t Read(void* target, sf_count_t count, void* user) {
    auto& bytes = *static_cast<Bytes*>(user);
    count = std::min(count, LengthOf(user) - bytes.at);
    std::memcpy(target, bytes.all.data() + bytes.at, static_cast<std::size_t>(count));
    bytes.at += count;
    return count;
}

sf_count_t RefuseToWrite(const void*, sf_count_t, void*) { return 0; }

sf_count_t Tell(void* user) { return static_cast<Bytes*>(user)->at; }

struct Reader {
    Bytes bytes;
    SF_INFO info{};
    SNDFILE* file = nullptr;

    explicit Reader(std::span<const std::byte> all) : bytes{all} {
        SF_VIRTUAL_IO io{LengthOf, Seek, Read, RefuseToWrite, Tell};
        file = sf_open_virtual(&io, SFM_READ, &info, &bytes);
    }
    ~Reader() { sf_close(file); }
    Reader(const Reader&) = delete;
    Reader& operator=(const Reader&) = delete;
};

const char* WhatIsWrong(const Reader& reader) {
    constexpr sf_count_t longest = std::numeric_limits<int>::max() / 4;  // OpenAL counts bytes in an int
    if (!reader.file) return sf_strerror(nullptr);
    if (reader.info.channels > 2) return "more than two channels";
    if (reader.info.frames <= 0) return "no sound in it";
    if (reader.info.frames > longest) return "too long";
    return nullptr;
}

}  // namespace

ClipRef SoundClip::FromFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    const std::streamoff size = file ? static_cast<std::streamoff>(file.tellg()) : -1;
    std::vector<std::byte> bytes(static_cast<std::size_t>(std::max<std::streamoff>(size, 0)));
    file.seekg(0);
    if (size < 0 || !file.read(reinterpret_cast<char*>(bytes.data()), size)) {
        Log::Error("Sound ", path, ": can't be opened");
        return nullptr;
    }
    return FromMemory(std::move(bytes), path);
}

ClipRef SoundClip::FromMemory(std::vector<std::byte> bytes, std::string name) {
    const Reader reader(bytes);
    if (const char* fault = WhatIsWrong(reader)) {
        Log::Error("Sound ", name, ": ", fault);
        return nullptr;
    }
    std::shared_ptr<SoundClip> clip(new SoundClip);
    clip->name = std::move(name);
    clip->samples = static_cast<int>(reader.info.frames);
    clip->rate = reader.info.samplerate;
    clip->bytes = std::move(bytes);
    return clip;
}

unsigned SoundClip::Buffer() const {
    if (!buffer) Decode();
    return buffer;
}

void SoundClip::Decode() const {
    Sound::Open();
    const Reader reader(bytes);
    const int channels = reader.info.channels;
    // A damaged middle plays as silence, so that the clip keeps its length.
    std::vector<std::int16_t> sound(static_cast<std::size_t>(samples) * static_cast<std::size_t>(channels));
    if (sf_readf_short(reader.file, sound.data(), samples) < samples) Log::Error("Sound ", name, ": ends too early");
    alGenBuffers(1, &buffer);
    alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, sound.data(),
                 static_cast<ALsizei>(sound.size() * sizeof(std::int16_t)), rate);
    bytes = {};
}

SoundClip::~SoundClip() {
    if (buffer && Sound::IsOpen()) alDeleteBuffers(1, &buffer);
}
