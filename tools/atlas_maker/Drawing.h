// One SVG file, drawn into pixels.
#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
};

// Colours premultiplied by alpha, four bytes a pixel in the order red, green, blue, alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint32_t> data = std::vector<uint32_t>(size_t(width) * height);

    uint32_t& At(int x, int y) { return data[size_t(y) * width + x]; }
    uint32_t At(int x, int y) const { return data[size_t(y) * width + x]; }
};

// What is drawn at @2x; everything in it lies on even pixels, so that half of it is exact too.
struct Drawing {
    std::string name;
    float width = 0, height = 0;                // in the SVG's own units
    float scale = 1;                            // pixels of @1x for each unit
    std::optional<std::array<float, 4>> slice;  // left, top, right, bottom
    Pixels pixels;                              // only the part that is not empty
    PixelRect trim;                             // where that part lies in the whole picture
};

// The shapes and colours that all drawings may use, as one line of SVG.
std::string LoadSharedParts(const std::filesystem::path& file);

// Throws std::runtime_error naming the file and what is wrong with it.
Drawing Draw(const std::filesystem::path& file, const std::string& sharedParts);
