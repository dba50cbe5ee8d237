/*
 * Builds an atlas from a folder of SVG files: each is drawn, the trimmed sizes are packed onto
 * pages, and the pasted pages are written as WebP at two scales, followed by a JSON description.
 * Drawings and pages are held in pixels of @2x, while boxes, page sizes and the rects in the JSON
 * count pixels of @1x, so a factor of 2 stands wherever the two meet. Boxes are made in the order
 * of the drawings and Pack gives each its page and place, so one index serves both lists. A
 * failure throws and ends the run.
 */
#include "Atlas.h"

#include <webp/encode.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <stdexcept>

#include "Drawing.h"
#include "Packing.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

namespace {

constexpr int PAGE_LIMIT = 1024;  // at @1x
constexpr int PADDING = 2;        // at @1x, filled with the sprite's own edge

std::vector<Drawing> DrawFolder(const fs::path& folder, const std::string& sharedParts) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".svg") files.push_back(entry.path());
    }
    // A directory is listed in no fixed order; sorting gives the same folder the same order of
    // boxes and of sprites in the JSON.
    std::ranges::sort(files);
    std::vector<Drawing> drawings;
    for (const fs::path& file : files) {
        Drawing drawing = Draw(file, sharedParts);
        // The trim is in pixels of @2x, hence the half. With the padding on both sides, a sprite
        // may be up to 1020 pixels of @1x long. Checked before packing, while the file can still
        // be named.
        if (std::max(drawing.trim.width, drawing.trim.height) / 2 + 2 * PADDING > PAGE_LIMIT) {
            throw std::runtime_error(file.string() + ": is larger than a page; give it a smaller data-scale");
        }
        drawings.push_back(std::move(drawing));
    }
    if (drawings.empty()) throw std::runtime_error(folder.string() + ": holds no SVG files");
    return drawings;
}

// Copies a sprite and repeats its outermost pixels into the padding, so that smoothing at its edge
// meets its own colour and not a neighbour's. left and top are where the sprite itself begins; the
// loops start 4 pixels before that, so this room must be free on every side. At x = -3, for
// example, the clamp reads column 0.
void Paste(const Pixels& from, Pixels& page, int left, int top) {
    int padding = 2 * PADDING;
    for (int y = -padding; y < from.height + padding; y++) {
        for (int x = -padding; x < from.width + padding; x++) {
            page.At(left + x, top + y) = from.At(std::clamp(x, 0, from.width - 1), std::clamp(y, 0, from.height - 1));
        }
    }
}

// Averages each block of 2 x 2 pixels, one 8-bit channel at a time. The sides must be even, as
// those of the pages are, or the last row or column is left out. Because colours are multiplied by
// alpha, clear pixels add no tint of their own.
Pixels Halve(const Pixels& large) {
    Pixels small{large.width / 2, large.height / 2};
    for (int y = 0; y < small.height; y++) {
        for (int x = 0; x < small.width; x++) {
            uint32_t result = 0;
            for (int shift = 0; shift < 32; shift += 8) {
                // Starting at 2 rounds to the nearest value: 0, 0, 1 and 1 give 4 / 4 = 1, where a
                // plain sum would give 2 / 4 = 0.
                uint32_t sum = 2;
                for (int corner = 0; corner < 4; corner++) {
                    sum += large.At(2 * x + corner % 2, 2 * y + corner / 2) >> shift & 255;
                }
                result |= sum / 4 << shift;
            }
            small.At(x, y) = result;
        }
    }
    return small;
}

// Written beside its place and renamed, so that a running game never reads half a file.
template <class Write>
void Replace(const fs::path& file, Write write) {
    fs::path draft = file;
    draft += ".new";
    // If this throws, the rename isn't reached and the file in place stays as it was.
    write(draft);
    fs::rename(draft, file);
}

// WebP without losses takes half of a PNG's room.
std::string ToWebP(const Pixels& pixels) {
    WebPConfig config;
    WebPPicture picture;
    WebPMemoryWriter packed;
    // An empty string stands for a failure, which WritePage turns into an exception.
    if (!WebPConfigInit(&config) || !WebPPictureInit(&picture)) return "";
    WebPConfigLosslessPreset(&config, 6);
    config.exact = 1;  // clear pixels stay black: colours are multiplied by alpha already
    picture.use_argb = 1;
    picture.width = pixels.width;
    picture.height = pixels.height;
    WebPMemoryWriterInit(&packed);
    picture.writer = WebPMemoryWrite;
    picture.custom_ptr = &packed;
    const bool isPacked =
        WebPPictureImportRGBA(&picture, reinterpret_cast<const uint8_t*>(pixels.data.data()), 4 * pixels.width) &&
        WebPEncode(&config, &picture);
    // After a failure the length is 0, so that bytes written before it don't pass for a picture.
    // The string holds a copy, and the writer's memory can be cleared next.
    std::string bytes(reinterpret_cast<const char*>(packed.mem), isPacked ? packed.size : 0);
    WebPMemoryWriterClear(&packed);
    WebPPictureFree(&picture);
    return bytes;
}

void WritePage(const Pixels& pixels, const fs::path& file) {
    const std::string bytes = ToWebP(pixels);
    if (bytes.empty()) throw std::runtime_error(file.string() + ": can't be packed");
    Replace(file, [&](const fs::path& draft) {
        std::ofstream stream(draft, std::ios::binary);
        // The flush brings a full disk to light here, before Replace renames the draft; in the
        // stream's destructor the error would be lost.
        if (!(stream << bytes).flush()) throw std::runtime_error(draft.string() + ": cannot be written");
    });
}

bool IsOpaque(const Pixels& pixels, const PixelRect& part) {
    for (int y = part.y; y < part.y + part.height; y++) {
        for (int x = part.x; x < part.x + part.width; x++) {
            if (pixels.At(x, y) >> 24 != 255) return false;
        }
    }
    return true;
}

// The middle of some opaque square, in pixels of @1x: the game draws plain areas from there.
std::optional<std::array<int, 2>> FindPlainPlace(const Pixels& page) {
    constexpr int side = 8;
    // Tries squares on a grid of 8 pixels of @2x and takes the first opaque one. The square at x =
    // 16, y = 0 has its middle at 20, 4, which is 10, 2 at @1x.
    for (int y = 0; y + side <= page.height; y += side) {
        for (int x = 0; x + side <= page.width; x += side) {
            if (IsOpaque(page, {x, y, side, side})) return {{(x + side / 2) / 2, (y + side / 2) / 2}};
        }
    }
    return {};
}

// The largest rectangle without a transparent pixel, a little smaller, so that soft edges stay outside.
PixelRect FindSolidPart(const Pixels& pixels) {
    constexpr int softEdge = 4;
    PixelRect largest;
    // heights[x] counts the opaque pixels from this row upwards, which turns each row into a
    // histogram whose largest rectangle is sought. The extra column at the end stays 0.
    std::vector<int> heights(size_t(pixels.width) + 1);  // of the opaque columns that end in this row
    for (int y = 0; y < pixels.height; y++) {
        std::vector<int> rising;  // where columns begin that are higher than those before
        // Goes one step past the last column: its height of 0 closes all columns that are still
        // open.
        for (int x = 0; x <= pixels.width; x++) {
            if (x < pixels.width) heights[x] = pixels.At(x, y) >> 24 == 255 ? heights[x] + 1 : 0;
            // A column closes those before it that are at least as high, since they can't reach
            // further right. Each gives the widest rectangle of its height: with heights 2, 3 and
            // 1, the third column closes 3 x 1 = 3 and then 2 x 2 = 4.
            while (!rising.empty() && heights[rising.back()] >= heights[x]) {
                const int height = heights[rising.back()];
                rising.pop_back();
                const int left = rising.empty() ? 0 : rising.back() + 1;
                if (height * (x - left) > largest.width * largest.height) {
                    largest = {left, y - height + 1, x - left, height};
                }
            }
            rising.push_back(x);
        }
    }
    // Sides can come out negative if the solid part is narrower than 8 pixels or there is none, so
    // a caller must check them before use.
    return {largest.x + softEdge, largest.y + softEdge, largest.width - 2 * softEdge, largest.height - 2 * softEdge};
}

Json Describe(const Drawing& drawing, const Box& box) {
    const PixelRect& trim = drawing.trim;
    // From pixels of @2x to the units of the SVG: at a scale of 1.5, 60 pixels are 60 / 2 / 1.5 =
    // 20 units.
    auto units = [&](int pixels) { return float(pixels) / 2 / drawing.scale; };
    Json sprite{{"page", box.page},
                {"rect", {box.x + PADDING, box.y + PADDING, trim.width / 2, trim.height / 2}},
                {"size", {drawing.width, drawing.height}},
                {"trim", {units(trim.x), units(trim.y), units(trim.width), units(trim.height)}}};
    if (drawing.slice) sprite["slice"] = *drawing.slice;
    // The solid part is measured from the corner of the trimmed pixels, so the trim's corner is
    // added to place it in the whole picture. Parts under 16 pixels of @2x on a side are left out.
    if (const PixelRect solid = FindSolidPart(drawing.pixels); std::min(solid.width, solid.height) >= 16) {
        sprite["solid"] = {units(trim.x + solid.x), units(trim.y + solid.y), units(solid.width), units(solid.height)};
    }
    if (IsOpaque(drawing.pixels, {0, 0, drawing.pixels.width, drawing.pixels.height})) sprite["opaque"] = true;
    return sprite;
}

}  // namespace

void MakeAtlas(const fs::path& folder, const fs::path& sharedFile, const fs::path& target) {
    std::vector<Drawing> drawings = DrawFolder(folder, LoadSharedParts(sharedFile));
    std::vector<Box> boxes;
    for (const Drawing& drawing : drawings) {
        // The trim has even sides, so halving it loses nothing.
        boxes.push_back({drawing.trim.width / 2 + 2 * PADDING, drawing.trim.height / 2 + 2 * PADDING});
    }
    std::vector<PageSize> sizes = Pack(boxes, PAGE_LIMIT);

    std::vector<Pixels> pages;
    for (PageSize size : sizes) pages.push_back({2 * size.width, 2 * size.height});
    Json sprites = Json::object();
    for (size_t i = 0; i < drawings.size(); i++) {
        const Box& box = boxes[i];
        Paste(drawings[i].pixels, pages[box.page], 2 * (box.x + PADDING), 2 * (box.y + PADDING));
        sprites[drawings[i].name] = Describe(drawings[i], box);
    }

    fs::create_directories(target);
    std::string atlas = folder.filename().string();
    // The first page bears the name of the atlas alone, and the later ones add -1, -2 and so on.
    auto nameOf = [&](size_t page) { return page == 0 ? atlas : atlas + "-" + std::to_string(page); };
    Json pageList = Json::array();
    for (size_t i = 0; i < pages.size(); i++) {
        std::string name = nameOf(i);
        pageList.push_back({{"name", name}, {"width", sizes[i].width}, {"height", sizes[i].height}});
        if (const auto plain = FindPlainPlace(pages[i])) pageList.back()["plain"] = *plain;
        WritePage(pages[i], target / (name + "@2x.webp"));
        WritePage(Halve(pages[i]), target / (name + "@1x.webp"));
    }
    // Pages of an earlier, larger atlas.
    for (size_t i = pages.size(); fs::remove(target / (nameOf(i) + "@1x.webp")); i++) {
        // The loop's condition has removed the @1x file of this page already, and it ends the loop
        // at the first number that has none.
        fs::remove(target / (nameOf(i) + "@2x.webp"));
    }
    // Last, because the build takes this file's time for the whole atlas.
    Replace(target / (atlas + ".json"), [&](const fs::path& draft) {
        std::ofstream stream(draft);
        stream << Json{{"pages", pageList}, {"sprites", sprites}}.dump(1) << "\n";
        if (!stream.flush()) throw std::runtime_error(draft.string() + ": cannot be written");
    });
    std::printf("%s: %zu sprites on %zu pages\n", atlas.c_str(), drawings.size(), pages.size());
}
