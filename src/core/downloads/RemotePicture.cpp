/*
 * Turns bytes into pixels and pixels into a texture, and provides that as an image under a name
 * for as long as the object lives.
 */
#include "core/downloads/RemotePicture.h"

#include <utility>

#include "engine/base/Text.h"

PictureRef RemotePicture::Read(const std::string& bytes, const std::string& name) {
    return From(PicturePixels::Decode({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, name), name);
}

PictureRef RemotePicture::From(const PicturePixels& pixels, const std::string& name) {
    if (pixels.IsEmpty()) return nullptr;
    auto texture = std::make_unique<Texture>(pixels.Width(), pixels.Height(), pixels.Data());
    if (TextureExtensions::IsBogus(*texture)) return nullptr;
    return std::make_shared<const RemotePicture>(std::move(texture), name);
}

RemotePicture::RemotePicture(std::unique_ptr<Texture> ownTexture, const std::string& name)
    : image(Text("downloaded ", name)), texture(std::move(ownTexture)) {
    // Read from the member, as the parameter has been moved from and is null.
    const Vec2 size{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    Image::Provide(
        image.Name(),
        {.texture = texture.get(), .size = size, .drawn = {{0, 0}, size}, .uv = {{0, 1}, {1, 0}}, .border = {}});
}

// Four bytes a pixel: 150 x 150 makes 90000. ImageManager trims its memory by this.
std::size_t RemotePicture::Bytes() const { return std::size_t{4} * texture->Width() * texture->Height(); }

// This runs before the members are destroyed, so the image is withdrawn while its texture still
// exists.
RemotePicture::~RemotePicture() { Image::Withdraw(*texture); }
