#include "engine/text/LetterAtlas.h"

#include <algorithm>
#include <vector>

#include "engine/draw/Texture.h"

bool LetterAtlas::Add(int width, int height, const std::uint8_t* distances, Rect& uv) {
    constexpr int gap = 1;
    if (x + width > side) {
        x = 0;
        y += rowHeight + gap;
        rowHeight = 0;
    }
    if (y + height > side || width > side) return false;
    Picture().Update(x, y, width, height, distances);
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

Texture& LetterAtlas::Picture() {
    if (!texture) {
        const std::vector<std::uint8_t> empty(static_cast<std::size_t>(side) * side);
        texture = std::make_unique<Texture>(side, side, empty.data(), Texture::Kind::Alpha);
    }
    return *texture;
}
