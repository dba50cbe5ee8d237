/*
 * Packs letters into one square texture from left to right, in rows as high as their tallest
 * letter. Nothing is removed singly: only Clear starts over.
 */
#include "engine/text/LetterAtlas.h"

#include <algorithm>

#include "engine/draw/Texture.h"

bool LetterAtlas::Add(int width, int height, const std::uint8_t* distances, Rect& uv) {
    // An empty edge around it, because the texture holds anything at first: to clear all of it takes a frame's time.
    const int fullWidth = width + 2;
    const int fullHeight = height + 2;
    if (x + fullWidth > side) {
        x = 0;
        y += rowHeight;
        rowHeight = 0;
    }
    if (y + fullHeight > side || fullWidth > side) return false;
    edged.assign(static_cast<std::size_t>(fullWidth) * static_cast<std::size_t>(fullHeight), 0);
    for (int row = 0; row < height; ++row) {
        std::copy_n(distances + row * width, width, &edged[static_cast<std::size_t>((row + 1) * fullWidth + 1)]);
    }
    Picture().Update(x, y, fullWidth, fullHeight, edged.data());
    const auto share = [](int pixel) { return static_cast<float>(pixel) / side; };
    // Rows count downwards here, so min has the larger v: a first letter of 47 by 50 gets v from
    // 51 / 2048 to 1 / 2048.
    uv = {{share(x + 1), share(y + 1 + height)}, {share(x + 1 + width), share(y + 1)}};
    x += fullWidth;
    rowHeight = std::max(rowHeight, fullHeight);
    return true;
}

void LetterAtlas::Clear() {
    // Every uv handed out is void from here on. Picture() makes the next texture when it is asked.
    texture.reset();
    x = y = rowHeight = 0;
}

Texture& LetterAtlas::Picture() {
    if (!texture) texture = std::make_unique<Texture>(side, side, nullptr, Texture::Kind::Alpha);
    return *texture;
}
