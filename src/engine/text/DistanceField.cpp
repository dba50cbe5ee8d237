#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>

void DistanceField::Make(const Shape& shape, int reach) {
    const int margin = reach * fineness;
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
                    const int weight = (2 - std::abs(dx)) * (2 - std::abs(dy));
                    sum += static_cast<float>(weight) * measured[static_cast<std::size_t>(row * width + column)];
                }
            }
            distances[static_cast<std::size_t>(y * width + x)] = static_cast<std::uint8_t>(127.5f + sum / 16 * 127.5f);
        }
    }
}

void DistanceField::MeasureRows(const Shape& shape, int margin) {
    const std::size_t size = static_cast<std::size_t>(width) * static_cast<std::size_t>(fineHeight);
    toShape.assign(size, 255);
    toGround.assign(size, 0);
    ink.assign(static_cast<std::size_t>(width) * fineness, 0);
    for (int y = 0; y < shape.height; ++y) {
        const std::uint8_t* bits = shape.bits + y * shape.pitch;
        for (int x = 0; x < shape.width; ++x) ink[x + margin] = bits[x / 8] >> (7 - x % 8) & 1;
        const std::size_t row = static_cast<std::size_t>(y + margin) * static_cast<std::size_t>(width);
        int sinceShape = 255;
        int sinceGround = 255;
        const auto pass = [&](int x) {
            sinceShape = ink[x] ? 0 : sinceShape + 1;
            sinceGround = ink[x] ? sinceGround + 1 : 0;
        };
        constexpr int middle = fineness / 2;
        for (int column = 0; column < width; ++column) {
            for (int i = 0; i <= middle; ++i) pass(column * fineness + i);
            toShape[row + column] = static_cast<std::uint8_t>(std::min(sinceShape, 255));
            toGround[row + column] = static_cast<std::uint8_t>(std::min(sinceGround, 255));
            for (int i = middle + 1; i < fineness; ++i) pass(column * fineness + i);
        }
        sinceShape = sinceGround = 255;
        for (int column = width - 1; column >= 0; --column) {
            for (int i = fineness - 1; i >= middle; --i) pass(column * fineness + i);
            toShape[row + column] = static_cast<std::uint8_t>(std::min<int>(sinceShape, toShape[row + column]));
            toGround[row + column] = static_cast<std::uint8_t>(std::min<int>(sinceGround, toGround[row + column]));
            for (int i = middle - 1; i >= 0; --i) pass(column * fineness + i);
        }
    }
}

// The nearest pixel of the other kind: along the rows around, as far as they can still be nearer.
float DistanceField::Measure(int column, int y, int margin) const {
    const auto at = [&](int row) {
        return static_cast<std::size_t>(row) * static_cast<std::size_t>(width) + static_cast<std::size_t>(column);
    };
    const bool isInside = toShape[at(y)] == 0;
    const std::vector<std::uint8_t>& toOther = isInside ? toGround : toShape;
    int nearest = margin * margin;
    for (int step = 0; step * step < nearest; ++step) {
        for (const int row : {y - step, y + step}) {
            if (row < 0 || row >= fineHeight) continue;
            const int along = toOther[at(row)];
            nearest = std::min(nearest, along * along + step * step);
        }
    }
    const float distance = (std::sqrt(static_cast<float>(nearest)) - 0.5f) / static_cast<float>(margin);
    return isInside ? distance : -distance;
}
