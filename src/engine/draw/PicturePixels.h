// The colours of a picture, read from its file. That takes long, and any thread may do it; a texture takes them on the
// main one.
#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <span>
#include <string>

struct SDL_Surface;

class PicturePixels {
  public:
    // From PNG, JPEG or WebP, multiplied by their alpha. Empty where the bytes are no picture; the log says why.
    static PicturePixels Decode(std::span<const std::uint8_t> bytes, const std::string& name);
    // On another thread. The bytes must outlive the answer.
    static std::future<PicturePixels> DecodeAside(std::span<const std::uint8_t> bytes, const std::string& name);
    // As the file stores them.
    static PicturePixels Load(const std::string& path);

    bool IsEmpty() const { return !surface; }
    int Width() const;
    int Height() const;
    const std::uint8_t* Data() const;

  private:
    explicit PicturePixels(SDL_Surface* read, const std::string& name);
    std::shared_ptr<SDL_Surface> surface;
};
