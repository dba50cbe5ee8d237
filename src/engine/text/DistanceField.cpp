/*
 * Turns a one-bit picture, drawn `fineness` times larger than the field, into one byte for each
 * cell: how far its middle pixel is from the nearest edge. Make sets the dimensions first, because
 * the later steps size their buffers by them. MeasureRows notes distances along single rows,
 * Measure combines these into real distances, and Smooth writes the bytes.
 */
#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>

void DistanceField::Make(const Shape& shape, int reach) {
    const int margin = reach * fineness;
    // Rounded up to whole cells: 151 pixels with a reach of 8 give (151 + 80 + 4) / 5 = 47.
    width = (shape.width + 2 * margin + fineness - 1) / fineness;
    height = (shape.height + 2 * margin + fineness - 1) / fineness;
    fineHeight = height * fineness;
    MeasureRows(shape, margin);
    measured.clear();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            measured.push_back(Measure(x, y * fineness + fineness / 2, margin));
        }
    }
    Smooth();
}

// Distances come in steps of whole pixels, which large letters would show as waves along their edges.
void DistanceField::Smooth() {
    distances.resize(measured.size());
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            float sum = 0;
            for (int dy = -1; dy <= 1; ++dy) {
                for (int dx = -1; dx <= 1; ++dx) {
                    const int row = std::clamp(y + dy, 0, height - 1);
                    const int column = std::clamp(x + dx, 0, width - 1);
                    // 4 for the cell itself, 2 beside it and 1 at the corners. At the border the
                    // outer cells count again, so the sum stays 16.
                    const int weight = (2 - std::abs(dx)) * (2 - std::abs(dy));
                    sum += static_cast<float>(weight) * measured[static_cast<std::size_t>(row * width + column)];
                }
            }
            distances[static_cast<std::size_t>(y * width + x)] = static_cast<std::uint8_t>(127.5f + sum / 16 * 127.5f);
        }
    }
}

void DistanceField::FindInk(const std::uint8_t* bits, int count, int margin) {
    ink.clear();
    bool isInk = false;
    for (int x = 0; x < count; ++x) {
        // A byte with nothing but the present kind is skipped as a whole. Otherwise a bit that
        // differs begins or ends a run.
        if (x % 8 == 0 && bits[x / 8] == (isInk ? 255 : 0)) {
            x += 7;
        } else if (isInk != (bits[x / 8] >> (7 - x % 8) & 1)) {
            isInk = !isInk;
            if (isInk) ink.push_back({x + margin, count + margin});
            if (!isInk) ink.back().end = x + margin;
        }
    }
}

void DistanceField::MeasureRows(const Shape& shape, int margin) {
    const std::size_t size = static_cast<std::size_t>(width) * static_cast<std::size_t>(fineHeight);
    toShape.assign(size, 255);
    toGround.assign(size, 0);
    for (int y = 0; y < shape.height; ++y) {
        FindInk(shape.bits + y * shape.pitch, shape.width, margin);
        std::uint8_t* shapeRow = toShape.data() + (y + margin) * width;
        std::uint8_t* groundRow = toGround.data() + (y + margin) * width;
        std::size_t next = 0;
        for (int column = 0; column < width; ++column) {
            const int x = column * fineness + fineness / 2;
            while (next < ink.size() && ink[next].end <= x) ++next;
            // With a run from 42 to 50 and x = 47, `ahead` is -5: the pixel is ink, with ground 6
            // pixels to the left and 3 to the right, so 3 is kept.
            const int ahead = next < ink.size() ? ink[next].begin - x : 255;
            const int behind = next > 0 ? x + 1 - ink[next - 1].end : 255;
            shapeRow[column] = static_cast<std::uint8_t>(std::clamp(std::min(ahead, behind), 0, 255));
            if (ahead > 0) continue;
            groundRow[column] = static_cast<std::uint8_t>(std::min({1 - ahead, ink[next].end - x, 255}));
        }
    }
}

// The nearest pixel of the other kind: along the rows around, as far as they can still be nearer.
float DistanceField::Measure(int column, int y, int margin) const {
    const bool isInside = toShape[static_cast<std::size_t>(y * width + column)] == 0;
    const std::uint8_t* toOther = (isInside ? toGround : toShape).data() + column;
    int nearest = margin * margin;
    // Rows further away than the best find can't improve it. Starting from the square of the
    // margin also caps the distance.
    for (int step = 0; step * step < nearest; ++step) {
        const int above = y >= step ? toOther[(y - step) * width] : 255;
        const int below = y + step < fineHeight ? toOther[(y + step) * width] : 255;
        const int along = std::min(above, below);
        nearest = std::min(nearest, along * along + step * step);
    }
    // The edge lies half a pixel before the middle of the other pixel.
    const float distance = (std::sqrt(static_cast<float>(nearest)) - 0.5f) / static_cast<float>(margin);
    return isInside ? distance : -distance;
}
