#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>

void DistanceField::Make(const Shape& shape, int reach) {
    const int margin = reach * fineness;
    width = (shape.width + 2 * margin + fineness - 1) / fineness;
    height = (shape.height + 2 * margin + fineness - 1) / fineness;
    fineWidth = width * fineness;
    fineHeight = height * fineness;
    MeasureRows(shape, margin);
    measured.clear();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            measured.push_back(Measure(x * fineness + fineness / 2, y * fineness + fineness / 2, margin));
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
    const std::size_t size = static_cast<std::size_t>(fineWidth) * static_cast<std::size_t>(fineHeight);
    toShape.assign(size, 255);
    toGround.assign(size, 0);
    for (int y = 0; y < shape.height; ++y) {
        const std::uint8_t* bits = shape.bits + y * shape.pitch;
        const std::size_t row = static_cast<std::size_t>(y + margin) * static_cast<std::size_t>(fineWidth);
        std::uint8_t* shapeRow = &toShape[row];
        std::uint8_t* groundRow = &toGround[row];
        for (int x = 0; x < shape.width; ++x) {
            if (!(bits[x / 8] & (0x80 >> (x % 8)))) continue;
            shapeRow[x + margin] = 0;
            groundRow[x + margin] = 255;
        }
        const auto follow = [](std::uint8_t& here, std::uint8_t before) {
            here = std::min<std::uint8_t>(here, before == 255 ? 255 : static_cast<std::uint8_t>(before + 1));
        };
        for (int x = 1; x < fineWidth; ++x) {
            follow(shapeRow[x], shapeRow[x - 1]);
            follow(groundRow[x], groundRow[x - 1]);
        }
        for (int x = fineWidth - 2; x >= 0; --x) {
            follow(shapeRow[x], shapeRow[x + 1]);
            follow(groundRow[x], groundRow[x + 1]);
        }
    }
}

// The nearest pixel of the other kind: along the rows around, as far as they can still be nearer.
float DistanceField::Measure(int x, int y, int margin) const {
    const auto at = [&](int row) {
        return static_cast<std::size_t>(row) * static_cast<std::size_t>(fineWidth) + static_cast<std::size_t>(x);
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
