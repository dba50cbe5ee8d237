// A sound in memory, Ogg, MP3 or WAV. Whoever plays or keeps a clip holds a share of it; the last one frees it.
#pragma once

#include <cstddef>
#include <cstdint>
#include <future>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/sound/ClipFacts.h"

class SoundClip;
using ClipRef = std::shared_ptr<const SoundClip>;

class SoundClip {
  public:
    // What can't be read is logged with its name and the reason, and gives none. None plays as silence.
    static ClipRef FromFile(const std::string& path);
    static ClipRef FromMemory(std::vector<std::byte> bytes, std::string name);

    const std::string& Name() const { return name; }
    int Samples() const { return facts.samples; }
    int SamplesPerSecond() const { return facts.samplesPerSecond; }
    float Length() const { return static_cast<float>(Samples()) / static_cast<float>(SamplesPerSecond()); }

    // Long ones are decoded while they play. Anything shorter is decoded whole, beside the frames, when it is first
    // wanted: most clips of a run never play.
    bool IsStreamed() const { return Length() > 5; }
    bool IsDecoded() const;   // asking for it begins that
    unsigned Buffer() const;  // on the audio device
    std::span<const std::byte> StreamedBytes() const { return bytes; }

    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

  private:
    SoundClip() = default;
    static ClipRef Make(std::shared_ptr<const void> source, std::span<const std::byte> bytes, std::string name);

    std::string name;
    ClipFacts facts;
    mutable std::shared_ptr<const void> source;  // holds the bytes
    mutable std::span<const std::byte> bytes;
    mutable std::future<std::vector<std::int16_t>> decoding;
    mutable unsigned buffer = 0;
};
