/*
 * Puts pictures into OpenGL ES textures and counts the bytes they take. A texture made from pixels
 * is uploaded at once where a window is open, while an atlas page only joins a list and comes in
 * later through Id() or TakeOneRead(). Both end in TakePage(), which collects what a thread has
 * read beforehand or reads on the spot, and first drops pages drawn longest ago when much is held.
 * A page can return because its path is kept; other pixels are not kept and go with their window.
 */
#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/base/Log.h"
#include "engine/platform/Window.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"

namespace {

unsigned FormatOf(Texture::Kind kind) { return kind == Texture::Kind::Alpha ? GL_ALPHA : GL_RGBA; }

std::size_t heldByAll = 0;

// Allocated once and not freed, so that a texture destroyed at the end of the program can still
// take itself out.
std::vector<Texture*>& PagesFromFiles() {
    static auto& pages = *new std::vector<Texture*>;
    return pages;
}

constexpr std::size_t crowdedBytes = 50 << 20;
constexpr int readersAtOnce = 3;
constexpr double justSeen = 0.75;  // seconds; what flickers or comes with each move stays

bool readsAhead = false;
// Reads begun and not yet collected, finished ones too, so at most three decoded pages wait in
// memory.
int readers = 0;

}  // namespace

std::unique_ptr<Texture> Texture::Load(const std::string& path) {
    const std::string bytes = Files::Read(path).value_or("");
    return Decode({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, path);
}

std::unique_ptr<Texture> Texture::Decode(std::span<const std::uint8_t> bytes, const std::string& name) {
    const PicturePixels pixels = PicturePixels::Decode(bytes, name);
    if (pixels.IsEmpty()) return nullptr;
    return std::make_unique<Texture>(pixels.Width(), pixels.Height(), pixels.Data());
}

Texture::Texture(int textureWidth, int textureHeight, const std::uint8_t* pixels, Kind textureKind)
    : width(textureWidth), height(textureHeight), kind(textureKind) {
    if (Window::IsOpen()) Upload(width, height, pixels);
}

Texture::Texture(int textureWidth, int textureHeight)
    : width(textureWidth), height(textureHeight), context(Window::ContextNumber()), kind(Kind::Colors) {}

Texture::Texture(int textureWidth, int textureHeight, std::string texturePath, bool keepsSmallerCopies)
    : path(std::move(texturePath)), width(textureWidth), height(textureHeight), hasSmallerCopies(keepsSmallerCopies) {
    PagesFromFiles().push_back(this);
}

unsigned Texture::Id() const {
    // Stamped before the page is taken, so that MakeRoom() doesn't drop this very page as the
    // oldest.
    lastDrawn = Clock::RealNow();
    if (id && !IsLost()) return id;
    const bool isNew = !id && Window::IsOpen() && !IsLost();
    // A lost one draws as white; one that never had storage gives 0.
    if (path.empty() && !isNew) return id ? White().Id() : 0;  // its pixels are gone for good
    path.empty() ? Upload(width, height, nullptr) : TakePage();
    return id;
}

void Texture::TakePage() const {
    const bool isReadAhead = reading.valid();
    const PicturePixels pixels = isReadAhead ? reading.get() : PicturePixels::Load(path);
    readers -= isReadAhead ? 1 : 0;
    MakeRoom(WithCopies(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4));
    constexpr std::uint8_t nothing[4] = {};
    // A page that can't be read becomes one clear pixel: it then has an id and isn't read again at
    // every draw.
    pixels.IsEmpty() ? Upload(1, 1, nothing) : Upload(pixels.Width(), pixels.Height(), pixels.Data());
    if (!hasSmallerCopies) return;
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    // Each copy has a quarter of the pixels of the one before, about a third more in all:
    // 4,194,304 bytes become 5,592,405.
    Hold(WithCopies(heldBytes));
}

void Texture::ReadAhead(bool isOn) { readsAhead = isOn; }
bool Texture::ReadsAhead() { return readsAhead && Window::IsOpen(); }

void Texture::BeginReading() const {
    if (reading.valid() || readers == readersAtOnce) return;
    ++readers;
    reading = std::async(std::launch::async, [page = path] {
        PicturePixels pixels = PicturePixels::Load(page);
        SDL_TLSCleanup();  // a thread that isn't SDL's own cleans up after itself
        return pixels;
    });
}

bool Texture::HasBeenRead() const {
    return reading.valid() && reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// Takes one page a call, which spreads the uploads over the frames. The page counts as drawn now,
// or its old time could let it be dropped before its first draw.
void Texture::TakeOneRead() {
    const auto page = std::ranges::find_if(PagesFromFiles(), &Texture::HasBeenRead);
    if (page == PagesFromFiles().end()) return;
    (*page)->lastDrawn = Clock::RealNow();
    (*page)->TakePage();
}

void Texture::Upload(int uploadWidth, int uploadHeight, const std::uint8_t* pixels) const {
    context = Window::ContextNumber();
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Rows follow each other without gaps. With the default of 4, a row of 5 alpha bytes would be
    // read as 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const unsigned format = FormatOf(kind);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<int>(format), uploadWidth, uploadHeight, 0, format, GL_UNSIGNED_BYTE,
                 pixels);
    Hold(static_cast<std::size_t>(uploadWidth) * static_cast<std::size_t>(uploadHeight) *
         (kind == Kind::Alpha ? 1 : 4));
}

void Texture::Hold(std::size_t bytes) const {
    // The difference may wrap below zero, and the unsigned sum wraps back: from 100 to 40 bytes
    // the total falls by 60.
    heldByAll += bytes - heldBytes;
    heldBytes = bytes;
}

std::size_t Texture::HeldBytes() { return heldByAll; }

void Texture::LetGo() {
    Hold(0);
    // A lost id belongs to a context that is gone; in the present one the same number may name
    // another texture.
    if (id && Window::IsOpen() && !IsLost()) glDeleteTextures(1, &id);
    id = 0;
}

void Texture::LetUnseenGo(double seconds) {
    for (Texture* page : PagesFromFiles()) {
        if (page->id && page->lastDrawn < Clock::RealNow() - seconds) page->LetGo();
    }
}

void Texture::MakeRoom(std::size_t bytes) {
    while (heldByAll + bytes > crowdedBytes) {
        Texture* oldest = nullptr;
        for (Texture* page : PagesFromFiles()) {
            if (page->id && (!oldest || page->lastDrawn < oldest->lastDrawn)) oldest = page;
        }
        // Pages seen within the last 0.75 seconds stay even if the limit is passed, so this may
        // return with less room than was asked for.
        if (!oldest || oldest->lastDrawn > Clock::RealNow() - justSeen) return;
        oldest->LetGo();
    }
}

Texture::~Texture() {
    LetGo();
    // An uncollected read gives its place back. Destroying `reading` afterwards waits for its
    // thread to end.
    if (reading.valid()) --readers;
    if (!path.empty()) std::erase(PagesFromFiles(), this);
}

bool Texture::IsLost() const { return Window::IsOpen() && context != Window::ContextNumber(); }

void Texture::Update(int x, int y, int partWidth, int partHeight, const std::uint8_t* pixels) {
    if (!id || IsLost()) return;
    glBindTexture(GL_TEXTURE_2D, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, partWidth, partHeight, FormatOf(kind), GL_UNSIGNED_BYTE, pixels);
}

const Texture& Texture::White() {
    constexpr std::uint8_t pixel[] = {255, 255, 255, 255};
    static std::unique_ptr<Texture> white;
    if (!white || white->IsLost()) white = std::make_unique<Texture>(1, 1, pixel);
    return *white;
}
