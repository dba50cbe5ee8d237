// Turns a letter's shape into distances to its edge.
#pragma once

#include <cstdint>
#include <vector>

// One bit for each pixel, the highest first, rows `pitch` bytes apart.
struct Shape {
    const std::uint8_t* bits;
    int width;
    int height;
    int pitch;
};

struct DistanceField {
    // Shapes come this many times larger than the field. Odd, so that a cell has a pixel in its middle.
    static constexpr int fineness = 5;

    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> distances;  // 0 to 255 from `reach` outside to `reach` inside, rows from the top

    // The field has a margin of `reach` cells on each side.
    void Make(const Shape& shape, int reach);

  private:
    void MeasureRows(const Shape& shape, int margin);
    float Measure(int x, int y, int margin) const;  // -1 to 1, inside above zero
    void Smooth();

    // For each pixel the way along its row to the next one of the shape, and to the next one beside it.
    std::vector<std::uint8_t> toShape;
    std::vector<std::uint8_t> toGround;
    std::vector<float> measured;
    int fineWidth = 0;
    int fineHeight = 0;
};
