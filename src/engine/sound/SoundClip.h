// A sound in memory, Ogg, MP3 or WAV. Whoever plays or keeps a clip holds a share of it; the last one frees it.
#pragma once

#include <cstddef>
#include <cstdint>
#include <future>
#include <memory>
#include <span>
#include <string>
#include <vector>

class ClipReader;
class SoundClip;
using ClipRef = std::shared_ptr<const SoundClip>;

class SoundClip {
  public:
    // What can't be read is logged with its name and the reason, and gives none. None plays as silence.
    static ClipRef FromFile(const std::string& path);
    static ClipRef FromMemory(std::vector<std::byte> bytes, std::string name);

    const std::string& Name() const { return name; }
    int Samples() const { return samples; }
    int SamplesPerSecond() const { return rate; }
    float Length() const { return static_cast<float>(samples) / static_cast<float>(rate); }

    // Long ones are decoded while they play. Anything shorter is decoded whole, beside the frames, when it is first
    // wanted: most clips of a run never play.
    bool IsStreamed() const { return Length() > 5; }
    bool IsDecoded() const;   // asking for it begins that
    unsigned Buffer() const;  // on the audio device
    std::unique_ptr<ClipReader> OpenReader() const;

    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

  private:
    SoundClip() = default;
    static ClipRef Make(std::shared_ptr<const void> source, std::span<const std::byte> bytes, std::string name);

    std::string name;
    int channels = 1;
    int samples = 0;  // of each loudspeaker
    int rate = 0;
    mutable std::shared_ptr<const void> source;  // holds the bytes
    mutable std::span<const std::byte> bytes;
    mutable std::unique_ptr<ClipReader> reader;  // of a long one, for the first that plays it
    mutable std::future<std::vector<std::int16_t>> decoding;
    mutable unsigned buffer = 0;
};
