#include "engine/text/LetterAtlas.h"

#include <algorithm>
#include <cstring>
#include <vector>

#include "engine/draw/Texture.h"

bool LetterAtlas::Add(int width, int height, int pitch, const std::uint8_t* distances, Rect& uv) {
    constexpr int gap = 1;
    if (x + width > side) {
        x = 0;
        y += rowHeight + gap;
        rowHeight = 0;
    }
    if (y + height > side || width > side) return false;
    std::vector<std::uint8_t> rows(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    for (int row = 0; row < height; ++row) {
        std::memcpy(&rows[static_cast<std::size_t>(row) * static_cast<std::size_t>(width)], distances + row * pitch,
                    static_cast<std::size_t>(width));
    }
    const_cast<Texture&>(Picture()).Update(x, y, width, height, rows.data());
    const auto share = [](int pixel) { return static_cast<float>(pixel) / side; };
    uv = {{share(x), share(y + height)}, {share(x + width), share(y)}};
    x += width + gap;
    rowHeight = std::max(rowHeight, height);
    return true;
}

void LetterAtlas::Clear() {
    texture.reset();
    x = y = rowHeight = 0;
}

const Texture& LetterAtlas::Picture() {
    if (!texture) {
        const std::vector<std::uint8_t> empty(static_cast<std::size_t>(side) * side);
        texture = std::make_unique<Texture>(side, side, empty.data(), Texture::Kind::Alpha);
    }
    return *texture;
}
