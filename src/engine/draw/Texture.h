// A picture in the graphics memory. Colours are stored multiplied by their alpha.
#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/draw/PicturePixels.h"

class Texture {
  public:
    // From PNG, JPEG or WebP. None where the file or the bytes are no picture; the log says why.
    static std::unique_ptr<Texture> Load(const std::string& path);
    static std::unique_ptr<Texture> Decode(std::span<const std::uint8_t> bytes, const std::string& name);
    enum class Kind { Colors, Alpha };
    // From rows of red, green, blue, alpha, or of alpha alone, the upper row first.
    Texture(int width, int height, const std::uint8_t* pixels, Kind kind = Kind::Colors);
    // To be drawn into. It takes no memory before that.
    Texture(int width, int height);
    // Of an atlas page: read when it is first drawn, and again for another window. Its colours are stored
    // multiplied already. With smaller copies it can be drawn at less than half its size without flicker.
    Texture(int width, int height, std::string path, bool hasSmallerCopies = false);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return width; }
    int Height() const { return height; }
    unsigned Id() const;
    // False while another thread reads the page: it isn't drawn yet. Asking for it begins that.
    bool IsReady() const { return (id && !IsLost()) || path.empty() || !ReadsAhead() || (BeginReading(), false); }
    bool IsLost() const;  // made before the present window

    // Replaces a part; x and y count from the upper left corner.
    void Update(int x, int y, int partWidth, int partHeight, const std::uint8_t* pixels);

    // A place within an opaque part, where it has one that is known: plain areas can be drawn from there.
    const std::optional<Vec2>& PlainPlace() const { return plainPlace; }
    void SetPlainPlace(Vec2 place) { plainPlace = place; }

    static const Texture& White();
    static std::size_t HeldBytes();  // of all textures, in the graphics memory
    // Frees the atlas pages that nothing was drawn from in these seconds. They are read again when they are needed.
    static void LetUnseenGo(double seconds);
    // From here on pages are read beside the frames that need them, and one of them comes into each frame. Off, a page
    // is read within the frame, so that no picture lacks it.
    static void ReadAhead(bool isOn);
    static void TakeOneRead();

  private:
    static bool ReadsAhead();
    void BeginReading() const;
    bool HasBeenRead() const;
    void TakePage() const;
    void Upload(int uploadWidth, int uploadHeight, const std::uint8_t* pixels) const;
    void Hold(std::size_t bytes) const;
    std::size_t WithCopies(std::size_t bytes) const { return hasSmallerCopies ? bytes * 4 / 3 : bytes; }
    void LetGo();
    // Before a page is read: where much is held, those go first that were seen longest ago.
    static void MakeRoom(std::size_t bytes);

    std::string path;
    std::optional<Vec2> plainPlace;
    int width;
    int height;
    bool hasSmallerCopies = false;
    mutable unsigned id = 0;
    mutable int context = 0;
    mutable std::size_t heldBytes = 0;
    mutable double lastDrawn = 0;
    mutable std::future<PicturePixels> reading;
    Kind kind = Kind::Colors;
};
