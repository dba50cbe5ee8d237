/*
 * Turns the bytes of a sound file into a shared clip and, when a short one is wanted, into a
 * buffer on the device. Make finds out only the facts. IsDecoded starts the decoding in another
 * thread, and Buffer takes the result, hands it to OpenAL and lets go of the file. The bytes of a
 * streamed clip stay, since SoundStream reads from them while it plays.
 */
#include "engine/sound/SoundClip.h"

#include <AL/al.h>

#include <chrono>
#include <utility>

#include "engine/base/Log.h"
#include "engine/sound/ClipReader.h"
#include "engine/sound/Sound.h"
#include "engine/storage/FileView.h"
#include "engine/time/Clock.h"

ClipRef SoundClip::FromFile(const std::string& path) {
    const auto file = std::make_shared<const FileView>(path);
    if (file->IsOpen()) return Make(file, file->Bytes(), path);
    Log::Error("Sound ", path, ": can't be opened");
    return nullptr;
}

ClipRef SoundClip::FromMemory(std::vector<std::byte> bytes, std::string name) {
    // Shared, so that Make can hold a vector or a FileView alike, as a plain `const void` that is
    // still freed in the right way.
    const auto kept = std::make_shared<const std::vector<std::byte>>(std::move(bytes));
    return Make(kept, *kept, std::move(name));
}

ClipRef SoundClip::Make(std::shared_ptr<const void> source, std::span<const std::byte> bytes, std::string name) {
    std::optional<ClipFacts> facts = ClipFacts::Read(bytes);
    // Without quick facts the decoder is opened here, which also gives the reason where the sound
    // can't be played.
    if (!facts) {
        const ClipReader reader(bytes);
        if (const char* fault = reader.WhatIsWrong()) {
            Log::Error("Sound ", name, ": ", fault);
            return nullptr;
        }
        facts = reader.Facts();
    }
    std::shared_ptr<SoundClip> clip(new SoundClip);
    clip->name = std::move(name);
    clip->facts = *facts;
    // `bytes` points into what `source` holds, so the two are kept and dropped together.
    clip->source = std::move(source);
    clip->bytes = bytes;
    return clip;
}

// A driven clock would run far ahead of the decoding: Buffer() waits for it.
bool SoundClip::IsDecoded() const {
    // Must come first: Buffer has emptied `decoding` and `bytes`, and a new decoding would find
    // nothing to read.
    if (buffer) return true;
    if (!decoding.valid()) {
        decoding = std::async(std::launch::async, [this] {
            std::vector<std::int16_t> sound(facts.Size());
            // Cut to what was really read, by which Buffer notices a clip that ends too early.
            sound.resize(static_cast<std::size_t>(ClipReader(bytes).Read(sound) * facts.channels));
            return sound;
        });
    }
    return Clock::IsDriven() || decoding.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

unsigned SoundClip::Buffer() const {
    if (buffer) return buffer;
    Sound::Open();
    // Begins the decoding if nobody has asked for it yet; get() needs one to wait for.
    IsDecoded();
    std::vector<std::int16_t> sound = decoding.get();
    // A damaged middle plays as silence, so that the clip keeps its length.
    if (sound.size() < facts.Size()) Log::Error("Sound ", name, ": ends too early");
    sound.resize(facts.Size());
    alGenBuffers(1, &buffer);
    alBufferData(buffer, facts.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, sound.data(),
                 static_cast<ALsizei>(sound.size() * sizeof(std::int16_t)), SamplesPerSecond());
    // OpenAL has its own copy now, so the file's bytes can go.
    bytes = {};
    source.reset();
    return buffer;
}

SoundClip::~SoundClip() {
    // The thread uses this clip's members, so they must stay until it is done.
    if (decoding.valid()) decoding.wait();
    if (buffer && Sound::IsOpen()) alDeleteBuffers(1, &buffer);
}
