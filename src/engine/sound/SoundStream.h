// Plays a long clip on a source of the device, a few pieces ahead. For the files of this folder.
#pragma once

#include <AL/al.h>

#include <array>
#include <cstdint>
#include <future>
#include <memory>
#include <vector>

#include "engine/sound/ClipReader.h"
#include "engine/sound/SoundClip.h"

class SoundStream {
  public:
    SoundStream(ClipRef streamedClip, ALuint ownSource, bool isLoop);
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    // Decodes what has become free, and one piece more until all are in use: to decode them together takes too long for
    // a frame. After a halt of the program the sound goes on where it was.
    void Refill();
    bool HasEnded() const;
    int Position() const;
    void SetPosition(int sample);

  private:
    static constexpr int pieceSamples = 4096;
    struct Piece {
        ALuint buffer = 0;
        int start = 0;  // its first sample in the clip
    };

    bool IsOpen();
    void Begin();
    void AddPieces(int atMost);
    bool Fill(Piece& piece);  // false at the end of the clip

    ClipRef clip;
    std::future<std::unique_ptr<ClipReader>> opening;  // beside the frames: it builds the decoder's tables
    std::unique_ptr<ClipReader> reader;
    ALuint source;
    bool loops;
    bool isReadToEnd = false;
    int readPosition = 0;
    std::array<Piece, 8> pieces;
    std::size_t oldest = 0;  // of the queued pieces
    std::size_t queued = 0;
    std::vector<std::int16_t> sound;
};
