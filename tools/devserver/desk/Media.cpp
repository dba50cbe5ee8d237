/*
 * Makes a small PNG and a short MP3 in memory, once, when the pages are added; each request then
 * gets a copy of the finished bytes. SDL draws and encodes the picture into a fixed buffer. The
 * sound is computed as samples and encoded by libsndfile, which writes into a growing string
 * through the callbacks below.
 */
#include <SDL.h>
#include <SDL_image.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <numbers>
#include <vector>

#include "tools/devserver/desk/Desk.h"

namespace {

// A sun over the sea.
std::string MakePicture() {
    constexpr int size = 64;
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormat(0, size, size, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            // A disc of radius 16 around the middle. The sea begins at row 41 and is asked first
            // in the colours, so it covers the lower part of the sun.
            const bool isSun = std::hypot(x - size / 2, y - size / 2) < size / 4.0;
            const bool isSea = y > size * 5 / 8;
            const Uint8 color[4] = {Uint8(isSea ? 40 : 255),
                                    Uint8(isSea   ? 150
                                          : isSun ? 215
                                                  : 170),
                                    Uint8(isSea   ? 190
                                          : isSun ? 90
                                                  : 130),
                                    255};
            // Rows are found by the pitch, since a surface may pad them. The four bytes lie in the
            // order that RGBA32 has in memory.
            std::memcpy(static_cast<Uint8*>(surface->pixels) + y * surface->pitch + x * 4, color, sizeof color);
        }
    }
    // 65536 bytes, four times the raw 64 * 64 * 4 = 16384, because the stream can't enlarge the
    // string.
    std::string png(1 << 16, '\0');
    SDL_RWops* memory = SDL_RWFromMem(png.data(), static_cast<int>(png.size()));
    IMG_SavePNG_RW(surface.get(), memory, 0);
    png.resize(static_cast<std::size_t>(std::max<Sint64>(0, SDL_RWtell(memory))));
    SDL_RWclose(memory);
    return png;
}

// libsndfile writes through these.
struct Memory {
    // The whole file so far; `at` is where the next read or write begins, and Seek may put it
    // beyond the end.
    std::string bytes;
    std::size_t at = 0;
};

sf_count_t LengthOf(void* user) { return static_cast<sf_count_t>(static_cast<Memory*>(user)->bytes.size()); }
sf_count_t Tell(void* user) { return static_cast<sf_count_t>(static_cast<Memory*>(user)->at); }

// The three bases are the start, the current position and the end. A target before the start
// becomes 0, and the new position is returned, as libsndfile expects.
sf_count_t Seek(sf_count_t offset, int whence, void* user) {
    const sf_count_t from = whence == SEEK_CUR ? Tell(user) : whence == SEEK_END ? LengthOf(user) : 0;
    static_cast<Memory*>(user)->at = static_cast<std::size_t>(std::max<sf_count_t>(0, from + offset));
    return Tell(user);
}

sf_count_t Read(void* target, sf_count_t count, void* user) {
    auto& memory = *static_cast<Memory*>(user);
    // Copies no more than is left: with 10 bytes and the position at 8, a request for 5 returns 2.
    const std::size_t read = memory.bytes.copy(static_cast<char*>(target), static_cast<std::size_t>(count), memory.at);
    memory.at += read;
    return static_cast<sf_count_t>(read);
}

sf_count_t Write(const void* source, sf_count_t count, void* user) {
    auto& memory = *static_cast<Memory*>(user);
    const auto size = static_cast<std::size_t>(count);
    // Grows but never shrinks, so that going back to rewrite a header keeps what follows. With 100
    // bytes, 20 written at 0 leave 100, and 20 written at 90 make 110.
    memory.bytes.resize(std::max(memory.bytes.size(), memory.at + size));
    std::memcpy(memory.bytes.data() + memory.at, source, size);
    memory.at += size;
    return count;
}

// Half a second of a plucked note.
std::string MakeSound() {
    constexpr int rate = 44100;
    std::vector<float> samples(rate / 2);
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const double time = static_cast<double>(i) / rate;
        // A tone of 440 Hz that fades from 0.5 to about 0.009 at half a second, quiet enough to
        // end without an audible click.
        samples[i] = static_cast<float>(0.5 * std::exp(-8 * time) * std::sin(2 * std::numbers::pi * 440 * time));
    }
    Memory memory;
    // The order is fixed by the library's struct: length, seek, read, write, tell.
    SF_VIRTUAL_IO io{LengthOf, Seek, Read, Write, Tell};
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = 1;
    info.format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
    // Where the library can't open an MP3 for writing, the string stays empty and the page answers
    // with an empty body.
    if (SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &memory)) {
        sf_write_float(file, samples.data(), static_cast<sf_count_t>(samples.size()));
        // Closing writes what the encoder still holds, so it must come before the bytes are
        // returned.
        sf_close(file);
    }
    return memory.bytes;
}

}  // namespace

void AddMediaPages(DevServer& server) {
    server.Add("/picture.png",
               [picture = MakePicture()](const DevRequest&) { return DevReply{.type = "image/png", .body = picture}; });
    server.Add("/sound.mp3",
               [sound = MakeSound()](const DevRequest&) { return DevReply{.type = "audio/mpeg", .body = sound}; });
}
