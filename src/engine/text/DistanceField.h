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
    struct Run {
        int begin, end;
    };
    void FindInk(const std::uint8_t* bits, int count, int margin);
    void MeasureRows(const Shape& shape, int margin);
    float Measure(int column, int row, int margin) const;  // -1 to 1, inside above zero
    void Smooth();

    // For the middle pixel of each column of cells, in each fine row: the way along the row to the next pixel of the
    // shape, and to the next one beside it.
    std::vector<std::uint8_t> toShape;
    std::vector<std::uint8_t> toGround;
    std::vector<Run> ink;  // of one fine row
    std::vector<float> measured;
    int fineHeight = 0;
};
