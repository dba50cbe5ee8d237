// A picture that came from a server. Whoever shows it holds a share, and the last one frees it: so none vanishes from
// the screen, whatever the cache does.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/Image.h"
#include "engine/draw/PicturePixels.h"
#include "engine/draw/Texture.h"

class RemotePicture {
  public:
    // None where the bytes are no picture, or the placeholder of one.
    static std::shared_ptr<const RemotePicture> Read(const std::string& bytes, const std::string& name);
    static std::shared_ptr<const RemotePicture> From(const PicturePixels& pixels, const std::string& name);

    RemotePicture(std::unique_ptr<Texture> ownTexture, const std::string& name);
    ~RemotePicture();
    RemotePicture(const RemotePicture&) = delete;
    RemotePicture& operator=(const RemotePicture&) = delete;

    std::size_t Bytes() const;  // in the graphics memory

    const Image image;

  private:
    const std::unique_ptr<Texture> texture;
};

using PictureRef = std::shared_ptr<const RemotePicture>;

namespace TextureExtensions {

// Picture services send this size in place of what they don't have.
inline bool IsBogus(const Texture& texture) { return texture.Width() == 8 && texture.Height() == 8; }

}  // namespace TextureExtensions
