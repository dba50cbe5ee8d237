/*
 * Reads pictures into surfaces of four bytes a pixel in the order red, green, blue, alpha. Decode
 * checks the size in the head first, then lets SDL_image unpack the bytes and multiplies the
 * colours by alpha; DecodeAside does the same on a thread of its own. Both ways of loading end in
 * the constructor, which converts the surface and logs failures.
 */
#include "engine/draw/PicturePixels.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/draw/PictureSize.h"

namespace {

constexpr int largestSide = 4096;  // that every phone can hold

void MultiplyByAlpha(SDL_Surface& surface) {
    for (int y = 0; y < surface.h; ++y) {
        // Rows are `pitch` bytes apart, which can be more than four times the width.
        auto* pixel = static_cast<std::uint8_t*>(surface.pixels) + static_cast<std::ptrdiff_t>(y) * surface.pitch;
        for (int x = 0; x < surface.w; ++x, pixel += 4) {
            for (int channel = 0; channel < 3; ++channel) {
                // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255 = 100.
                // Alpha 255 changes nothing.
                pixel[channel] = static_cast<std::uint8_t>((pixel[channel] * pixel[3] + 127) / 255);
            }
        }
    }
}

SDL_Surface* ToRgba(SDL_Surface* read) {
    return read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
}

}  // namespace

// Takes over `read` and frees it once it is converted; null is allowed and leaves the picture
// empty.
PicturePixels::PicturePixels(SDL_Surface* read, const std::string& name) : surface(ToRgba(read), SDL_FreeSurface) {
    SDL_FreeSurface(read);
    if (!surface) Log::Error("Picture \"", name, "\" can't be read: ", SDL_GetError());
}

PicturePixels PicturePixels::Decode(std::span<const std::uint8_t> bytes, const std::string& name) {
    const auto size = PictureSize::Read(bytes);
    // Checked before decoding, since unpacking is what takes the memory.
    if (!size || std::max(size->width, size->height) > largestSide) {
        // The constructor logs the SDL error, so the reason is put there.
        size ? SDL_SetError("it has %d x %d pixels", size->width, size->height)
             : SDL_SetError("it is no PNG, JPEG or WebP");
        return PicturePixels(nullptr, name);
    }
    SDL_RWops* memory = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    // The 1 makes SDL_image close the stream, also when it fails.
    PicturePixels pixels(memory ? IMG_Load_RW(memory, 1) : nullptr, name);
    if (!pixels.IsEmpty()) MultiplyByAlpha(*pixels.surface);
    return pixels;
}

std::future<PicturePixels> PicturePixels::DecodeAside(std::span<const std::uint8_t> bytes, const std::string& name) {
    // The name is copied but the span still points to the caller's bytes. A future from std::async
    // waits for its thread when it is destroyed.
    return std::async(std::launch::async, [bytes, name] {
        PicturePixels pixels = Decode(bytes, name);
        SDL_TLSCleanup();  // a thread that isn't SDL's own cleans up after itself
        return pixels;
    });
}

PicturePixels PicturePixels::Load(const std::string& path) { return PicturePixels(IMG_Load(path.c_str()), path); }

// This and the next two need a picture that isn't empty.
int PicturePixels::Width() const { return surface->w; }
int PicturePixels::Height() const { return surface->h; }
const std::uint8_t* PicturePixels::Data() const { return static_cast<const std::uint8_t*>(surface->pixels); }
