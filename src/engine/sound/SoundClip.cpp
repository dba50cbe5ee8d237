#include "engine/sound/SoundClip.h"

#include <AL/al.h>

#include <algorithm>
#include <cstdint>
#include <fstream>
#include <utility>

#include "engine/base/Log.h"
#include "engine/sound/ClipReader.h"
#include "engine/sound/Sound.h"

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
    const ClipReader reader(bytes);
    if (const char* fault = reader.WhatIsWrong()) {
        Log::Error("Sound ", name, ": ", fault);
        return nullptr;
    }
    std::shared_ptr<SoundClip> clip(new SoundClip);
    clip->name = std::move(name);
    clip->samples = reader.Samples();
    clip->rate = reader.SamplesPerSecond();
    clip->bytes = std::move(bytes);
    return clip;
}

unsigned SoundClip::Buffer() const {
    if (!buffer) Decode();
    return buffer;
}

void SoundClip::Decode() const {
    Sound::Open();
    ClipReader reader(bytes);
    const int channels = reader.Channels();
    // A damaged middle plays as silence, so that the clip keeps its length.
    std::vector<std::int16_t> sound(static_cast<std::size_t>(samples) * static_cast<std::size_t>(channels));
    if (reader.Read(sound) < samples) Log::Error("Sound ", name, ": ends too early");
    alGenBuffers(1, &buffer);
    alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, sound.data(),
                 static_cast<ALsizei>(sound.size() * sizeof(std::int16_t)), rate);
    bytes = {};
}

SoundClip::~SoundClip() {
    if (buffer && Sound::IsOpen()) alDeleteBuffers(1, &buffer);
}
