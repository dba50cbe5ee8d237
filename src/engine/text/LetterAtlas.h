// The texture that holds the letters of all fonts, filled row by row.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"

class Texture;

class LetterAtlas {
  public:
    static constexpr int side = 2048;

    // The place in the texture, min at the lower left corner of the letter. False when the atlas is full.
    bool Add(int width, int height, const std::uint8_t* distances, Rect& uv);
    void Clear();
    Texture& Picture();

  private:
    std::unique_ptr<Texture> texture;
    std::vector<std::uint8_t> edged;
    int x = 0;
    int y = 0;
    int rowHeight = 0;
};
