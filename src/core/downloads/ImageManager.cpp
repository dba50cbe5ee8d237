/*
 * A picture is looked for in memory, then on the disk, then on the network, and bytes that are to
 * be shown wait in one queue that decodes them in turn. The flattened address, or a name the
 * caller gives, is the key in memory and on the disk. `pictures` holds shares and is trimmed by
 * size, while `shownAnywhere` only watches, so a picture dropped from the first but still on a
 * sprite is found again without a second texture. Bytes from the network reach the disk only after
 * they could be decoded.
 */
#include "core/downloads/ImageManager.h"

#include <openssl/sha.h>

#include <algorithm>
#include <chrono>
#include <optional>
#include <utility>

#include "core/net/CacheUtils.h"
#include "engine/object/World.h"
#include "engine/storage/Files.h"

REGISTER(ImageManager);

namespace {

constexpr std::size_t longestName = 160;
constexpr std::size_t mostBytes = 12 << 20;

std::string PictureFolder() { return Files::DataFolder() + "/imageCache"; }
std::string PictureFile(const std::string& name) { return name + ".png"; }
std::string PicturePath(const std::string& name) { return Text(PictureFolder(), "/", PictureFile(name)); }

std::string DigestOf(std::string_view text) {
    std::string digest(SHA_DIGEST_LENGTH, '\0');
    SHA1(reinterpret_cast<const unsigned char*>(text.data()), text.size(),
         reinterpret_cast<unsigned char*>(digest.data()));
    std::string hex;
    for (const char byte : digest) {
        // The cast keeps a byte above 127 from becoming a negative index: 0xAB gives 10 here and
        // 11 below, so "ab".
        hex += "0123456789abcdef"[static_cast<unsigned char>(byte) >> 4];
        hex += "0123456789abcdef"[byte & 15];
    }
    return hex;
}

}  // namespace

ImageManager& ImageManager::Instance() {
    // Once the handle is empty, the next call looks for a component in the world before it makes
    // one.
    static Handle<ImageManager> instance;
    if (!instance) instance = World::FindFirst<ImageManager>();
    if (!instance) instance = Object::Create("ImageManager", &World::PersistentRoot()).Add<ImageManager>();
    return *instance;
}

std::string ImageManager::FlattenURLToFilename(std::string_view url) {
    std::string name(url);
    if (const std::size_t at = name.find("://"); at != name.npos) name.replace(at, 3, "_");
    for (char& letter : name) {
        // The length is given because the sixth sign is a zero, where a plain literal would end.
        if (std::string_view("/&?\\:\0", 6).find(letter) != std::string_view::npos) letter = '_';
    }
    // At most 160 + 1 + 40 letters. The digest is of the whole address, so long ones that begin
    // alike stay apart.
    return name.size() > longestName ? Text(name.substr(0, longestName), "_", DigestOf(url)) : name;
}

void ImageManager::GetImage(const std::string& url, const OnComplete& onComplete) {
    GetImage(url, FlattenURLToFilename(url), onComplete);
}

void ImageManager::GetImage(const std::string& url, const std::string& name, const OnComplete& onComplete) {
    // The name becomes part of a path, so it is checked before the disk is touched.
    if (!Files::IsPlainName(name)) return onComplete(false, nullptr);
    if (const PictureRef known = Known(name)) return onComplete(true, known);
    if (!Files::Exists(PicturePath(name))) return Download(url, name, onComplete);
    ReadFromDisk(name, [=, this](const PictureRef& picture) {
        if (picture) return onComplete(true, picture);
        Files::Delete(PicturePath(name));  // damaged: it would fail for ever
        Download(url, name, onComplete);
    });
}

void ImageManager::ReadFromDisk(const std::string& name, Then then) {
    CacheUtils::LoadFromCache(
        *this, PictureFolder(), PictureFile(name),
        [=, this](const std::optional<std::string>& bytes) { bytes ? Read(name, *bytes, then) : then(nullptr); });
}

// Kept as it came: it has been read once, and a picture is known by its content, not by the ending of its file.
void ImageManager::Download(const std::string& url, const std::string& name, const OnComplete& onComplete) {
    downloads.Get(url, [=, this](const std::string* came) {
        if (!came) return onComplete(false, nullptr);
        // The bytes are copied because the download's own end with its routine, while decoding
        // takes until a later frame.
        Read(name, *came, [=, this, bytes = *came](const PictureRef& picture) {
            if (picture) CacheUtils::CacheToDisk(*this, bytes, PictureFolder(), PictureFile(name));
            onComplete(picture != nullptr, picture);
        });
    });
}

void ImageManager::Read(const std::string& name, const std::string& bytes, Then then) {
    unread.push_back({name, bytes, std::move(then)});
    if (!reading.IsRunning()) reading = Start(ReadInTurn());
}

// Beside the frames: a large picture takes longer than one of them.
Routine ImageManager::ReadInTurn() {
    // A callback below may ask for more pictures. They join the queue while this routine runs, and
    // this loop takes them too.
    while (!unread.empty()) {
        // Held here across the wait, because the decoder reads straight from these bytes.
        const Unread next = std::move(unread.front());
        unread.pop_front();
        const auto* data = reinterpret_cast<const std::uint8_t*>(next.bytes.data());
        std::future<PicturePixels> pixels = PicturePixels::DecodeAside({data, next.bytes.size()}, next.name);
        // Waiting for zero seconds only asks whether the result is there, so the frame is not held
        // up.
        co_await Until([&pixels] { return pixels.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
        next.then(Keep(next.name, pixels.get()));
    }
}

void ImageManager::PreDownloadImage(const std::string& url) {
    const std::string name = FlattenURLToFilename(url);
    if (!Files::IsPlainName(name) || Files::Exists(PicturePath(name))) return;
    downloads.Get(url, [=, this](const std::string* bytes) {
        // Decoded only as a test: the picture is let go at once, and just the bytes are kept.
        if (bytes && RemotePicture::Read(*bytes, name))
            CacheUtils::CacheToDisk(*this, *bytes, PictureFolder(), PictureFile(name));
    });
}

void ImageManager::LoadPredownloadedImage(const std::string& url, Then onComplete) {
    const std::string name = FlattenURLToFilename(url);
    if (const PictureRef known = Known(name)) return onComplete(known);
    Files::IsPlainName(name) ? ReadFromDisk(name, std::move(onComplete)) : onComplete(nullptr);
}

// Asking counts as wanting: it moves the picture to the back of the queue for removal. Null if no
// one holds it any more.
PictureRef ImageManager::Known(std::string_view name) {
    if (const auto kept = pictures.find(name); kept != pictures.end()) kept->second.turn = ++lastTurn;
    const auto found = shownAnywhere.find(name);
    return found == shownAnywhere.end() ? nullptr : found->second.lock();
}

PictureRef ImageManager::Keep(const std::string& name, const PicturePixels& pixels) {
    // The same picture may have been decoded twice for two requests. The later one gets the
    // texture that is there.
    PictureRef picture = Known(name);
    if (!picture) picture = RemotePicture::From(pixels, name);
    if (!picture) return nullptr;
    shownAnywhere[name] = picture;
    pictures[name] = {picture, ++lastTurn};
    MakeRoom();
    return picture;
}

// Those go first that nobody has wanted for the longest time. They come back from the disk.
void ImageManager::MakeRoom() {
    std::size_t bytes = 0;
    for (const auto& [name, kept] : pictures) bytes += kept.picture->Bytes();
    // 12 << 20 is 12582912 bytes, room for three pictures of 1024 x 1024 at four bytes a pixel; a
    // fourth drives out the oldest. The newest stays even if it alone is too large.
    while (bytes > mostBytes && pictures.size() > 1) {
        const auto oldest = std::ranges::min_element(pictures, {}, [](const auto& entry) { return entry.second.turn; });
        bytes -= oldest->second.picture->Bytes();
        pictures.erase(oldest);
    }
}

void ImageManager::UnloadImage(std::string_view name) {
    if (const auto found = pictures.find(name); found != pictures.end()) pictures.erase(found);
}

void ImageManager::ClearImagesInMemory() {
    pictures.clear();
    // After the clearing, since only then have those expired that nothing else holds.
    std::erase_if(shownAnywhere, [](const auto& entry) { return entry.second.expired(); });
}
