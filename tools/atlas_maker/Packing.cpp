/*
 * Fills pages greedily, starting with the boxes whose longer side is greatest. For each page the
 * sizes are tried from small to large with all boxes still left, until one size takes them all. If
 * none does, the largest size keeps what it could take and the rest go on to the next page. The
 * pointers lead into the caller's vector, so a trial writes straight into the boxes and a later
 * trial overwrites it.
 */
#include "Packing.h"

#include <algorithm>
#include <climits>
#include <numeric>

namespace {

struct Area {
    int x, y, width, height;

    bool Holds(const Area& other) const {
        return other.x >= x && other.y >= y && other.x + other.width <= x + width &&
               other.y + other.height <= y + height;
    }
    bool Meets(const Area& other) const {
        return x < other.x + other.width && other.x < x + width && y < other.y + other.height && other.y < y + height;
    }
};

// Knows all largest free areas of a page, overlapping ones included, and fills the one that fits a box most closely.
class Page {
  public:
    explicit Page(PageSize size) : free{{0, 0, size.width, size.height}} {}

    // The closest fit has the smallest leftover on its tighter side. A box of 10x10 leaves 2 in an
    // area of 16x12 but 1 in one of 11x40, so it goes to the second; on a tie the earlier area
    // wins.
    bool Place(Box& box) {
        int closest = INT_MAX;
        for (const Area& area : free) {
            int spareWidth = area.width - box.width;
            int spareHeight = area.height - box.height;
            int spare = std::min(spareWidth, spareHeight);
            if (spare < 0 || spare >= closest) continue;
            closest = spare;
            box.x = area.x;
            box.y = area.y;
        }
        if (closest == INT_MAX) return false;
        // Has to wait for the end of the loop, because it rebuilds the list that the loop walks.
        Occupy({box.x, box.y, box.width, box.height});
        return true;
    }

  private:
    // Cuts the box out of each area it meets, leaving up to four overlapping strips of full height
    // or width. A 10x10 box in the corner of a 16x16 area leaves 6x16 beside it and 16x6 below.
    void Occupy(const Area& taken) {
        std::vector<Area> pieces;
        for (const Area& area : free) {
            if (!area.Meets(taken)) {
                pieces.push_back(area);
                continue;
            }
            int right = taken.x + taken.width, bottom = taken.y + taken.height;
            int areaRight = area.x + area.width, areaBottom = area.y + area.height;
            if (taken.x > area.x) pieces.push_back({area.x, area.y, taken.x - area.x, area.height});
            if (right < areaRight) pieces.push_back({right, area.y, areaRight - right, area.height});
            if (taken.y > area.y) pieces.push_back({area.x, area.y, area.width, taken.y - area.y});
            if (bottom < areaBottom) pieces.push_back({area.x, bottom, area.width, areaBottom - bottom});
        }
        free.clear();
        for (size_t i = 0; i < pieces.size(); i++) {
            bool isCovered = false;
            for (size_t other = 0; other < pieces.size() && !isCovered; other++) {
                // Of two equal areas the first stays.
                isCovered =
                    other != i && pieces[other].Holds(pieces[i]) && (other < i || !pieces[i].Holds(pieces[other]));
            }
            if (!isCovered) free.push_back(pieces[i]);
        }
    }

    std::vector<Area> free;
};

std::vector<Box*> PlaceAll(const std::vector<Box*>& boxes, PageSize size, int number) {
    Page page(size);
    std::vector<Box*> left;
    for (Box* box : boxes) {
        if (page.Place(*box)) {
            box->page = number;
        } else {
            left.push_back(box);
        }
    }
    return left;
}

// With a limit of 64: 16x16, 32x16, 32x32, 64x32, 64x64, each twice the area of the one before.
std::vector<PageSize> SizesByArea(int limit) {
    std::vector<PageSize> sizes;
    for (int side = 16; side <= limit; side *= 2) {
        sizes.push_back({side, side});
        if (side * 2 <= limit) sizes.push_back({side * 2, side});
    }
    return sizes;
}

}  // namespace

std::vector<PageSize> Pack(std::vector<Box>& boxes, int limit) {
    std::vector<Box*> left(boxes.size());
    std::iota(left.begin(), left.end(), boxes.data());
    // A stable sort keeps boxes with equal longer sides in the caller's order. PlaceAll keeps that
    // order too, so sorting once is enough.
    std::ranges::stable_sort(
        left, [](const Box* a, const Box* b) { return std::max(a->width, a->height) > std::max(b->width, b->height); });

    std::vector<PageSize> pages;
    while (!left.empty()) {
        std::vector<Box*> rest;
        PageSize chosen;
        for (PageSize size : SizesByArea(limit)) {
            chosen = size;
            rest = PlaceAll(left, size, int(pages.size()));
            if (rest.empty()) break;
        }
        pages.push_back(chosen);
        left = rest;
    }
    return pages;
}
