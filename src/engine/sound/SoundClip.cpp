#include "engine/sound/SoundClip.h"

#include <AL/al.h>

#include <cstdint>
#include <utility>

#include "engine/base/Log.h"
#include "engine/sound/ClipReader.h"
#include "engine/sound/Sound.h"
#include "engine/storage/FileView.h"

ClipRef SoundClip::FromFile(const std::string& path) {
    const auto file = std::make_shared<const FileView>(path);
    if (file->IsOpen()) return Make(file, file->Bytes(), path);
    Log::Error("Sound ", path, ": can't be opened");
    return nullptr;
}

ClipRef SoundClip::FromMemory(std::vector<std::byte> bytes, std::string name) {
    const auto kept = std::make_shared<const std::vector<std::byte>>(std::move(bytes));
    return Make(kept, *kept, std::move(name));
}

ClipRef SoundClip::Make(std::shared_ptr<const void> source, std::span<const std::byte> bytes, std::string name) {
    const ClipReader reader(bytes);
    if (const char* fault = reader.WhatIsWrong()) {
        Log::Error("Sound ", name, ": ", fault);
        return nullptr;
    }
    std::shared_ptr<SoundClip> clip(new SoundClip);
    clip->name = std::move(name);
    clip->samples = reader.Samples();
    clip->rate = reader.SamplesPerSecond();
    clip->source = std::move(source);
    clip->bytes = bytes;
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
    source.reset();
}

SoundClip::~SoundClip() {
    if (buffer && Sound::IsOpen()) alDeleteBuffers(1, &buffer);
}
