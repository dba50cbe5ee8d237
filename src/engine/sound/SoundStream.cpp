/*
 * Plays a long clip through a ring of eight buffers, queued on the source as they are filled. A
 * thread opens the reader; once IsOpen finds it ready, Begin queues the first piece and starts the
 * source. From then on Refill must be called regularly: it takes played pieces off and adds new
 * ones until Fill meets the end. `oldest` and `queued` mirror the source's queue and must change
 * with it.
 */
#include "engine/sound/SoundStream.h"

#include <algorithm>
#include <chrono>
#include <span>
#include <utility>

#include "engine/time/Clock.h"

// `clip` is declared before `opening`, so the thread finds it set; at the end `opening` goes first
// and waits for the thread.
SoundStream::SoundStream(ClipRef streamedClip, ALuint ownSource, bool isLoop)
    : clip(std::move(streamedClip)),
      opening(std::async(std::launch::async, [this] { return std::make_unique<ClipReader>(clip->StreamedBytes()); })),
      source(ownSource),
      loops(isLoop) {
    for (Piece& piece : pieces) alGenBuffers(1, &piece.buffer);
    IsOpen();
}

SoundStream::~SoundStream() {
    // Buffers can't be deleted while the source still holds them.
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    for (const Piece& piece : pieces) alDeleteBuffers(1, &piece.buffer);
}

// A driven clock would run far ahead of the opening.
bool SoundStream::IsOpen() {
    if (reader) return true;
    if (!Clock::IsDriven() && opening.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    reader = opening.get();
    sound.resize(static_cast<std::size_t>(pieceSamples * reader->Channels()));
    // SetPosition may have moved the place before the reader was there.
    reader->Seek(readPosition);
    Begin();
    return true;
}

void SoundStream::Begin() {
    oldest = queued = 0;
    // Without channels `sound` has no room: nothing is queued, and the stream counts as ended.
    isReadToEnd = sound.empty();  // damaged
    AddPieces(1);
    alSourcePlay(source);
}

void SoundStream::AddPieces(int atMost) {
    for (; atMost > 0 && queued < pieces.size(); --atMost) {
        // The first piece behind the queued ones: with `oldest` 6 and 3 queued, (6 + 3) % 8 =
        // piece 1.
        Piece& piece = pieces[(oldest + queued) % pieces.size()];
        if (!Fill(piece)) return;
        alSourceQueueBuffers(source, 1, &piece.buffer);
        ++queued;
    }
}

bool SoundStream::Fill(Piece& piece) {
    if (isReadToEnd) return false;
    piece.start = readPosition;
    const auto channels = static_cast<std::size_t>(reader->Channels());
    std::size_t filled = 0;
    // A loop goes on within the piece, without a gap: with 1000 samples left, the piece takes
    // these and 3096 from the beginning.
    while (filled < sound.size()) {
        const int count = reader->Read(std::span(sound).subspan(filled));
        filled += static_cast<std::size_t>(count) * channels;
        readPosition += count;
        if (filled == sound.size()) break;
        // A damaged clip that gives nothing from its beginning on ends here too.
        isReadToEnd = !loops || (count == 0 && readPosition == 0);
        if (isReadToEnd) break;
        readPosition = 0;
        reader->Seek(0);
    }
    alBufferData(piece.buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, sound.data(),
                 static_cast<ALsizei>(filled * sizeof(std::int16_t)), clip->SamplesPerSecond());
    // Nothing is left when the clip ended exactly with the piece before; an empty piece is not
    // queued.
    return filled > 0;
}

void SoundStream::Refill() {
    if (!IsOpen()) return;
    ALint played = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    for (int i = 0; i < played; ++i) {
        alSourceUnqueueBuffers(source, 1, &pieces[oldest].buffer);
        oldest = (oldest + 1) % pieces.size();
        --queued;
    }
    // Replaces what was played and adds one, so the queue grows from 1 piece to 8 over several
    // calls.
    AddPieces(played + 1);
    if (played == 0) return;
    ALint state = AL_PLAYING;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    // A source that ran out of pieces has stopped by itself and must be started again.
    if (state == AL_STOPPED && queued > 0) alSourcePlay(source);
}

bool SoundStream::HasEnded() const {
    ALint state = AL_PLAYING;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    // Being stopped is not enough, as a source that ran out of pieces stops too.
    return reader && state == AL_STOPPED && isReadToEnd;
}

int SoundStream::Position() const {
    ALint offset = 0;
    alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);
    // The offset counts from the oldest queued piece. In a loop it may pass the end: start 98000
    // and offset 3000 in a clip of 100000 give 1000.
    return (pieces[oldest].start + offset) % clip->Samples();
}

void SoundStream::SetPosition(int sample) {
    alSourceStop(source);
    // Takes the whole queue off the source, after which Begin can count from 0.
    alSourcei(source, AL_BUFFER, 0);
    readPosition = sample;
    if (!reader) return;  // it begins there
    reader->Seek(sample);
    Begin();
}
