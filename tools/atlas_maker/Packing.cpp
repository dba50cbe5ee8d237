#include "Packing.h"

#include <algorithm>
#include <numeric>
#include <optional>

namespace {

// The upper edge of what lies on a page so far; each new box goes where it ends lowest.
class Skyline {
  public:
    explicit Skyline(PageSize page) : size(page), heights(page.width) {}

    bool Place(Box& box) {
        std::optional<int> best;
        for (int x = 0; x + box.width <= size.width; x++) {
            int y = Top(x, box.width);
            if (y + box.height <= size.height && (!best || y < box.y)) {
                best = x;
                box.y = y;
            }
        }
        if (!best) return false;
        box.x = *best;
        std::fill_n(heights.begin() + box.x, box.width, box.y + box.height);
        return true;
    }

  private:
    int Top(int x, int width) const { return *std::max_element(heights.begin() + x, heights.begin() + x + width); }

    PageSize size;
    std::vector<int> heights;
};

std::vector<Box*> PlaceAll(const std::vector<Box*>& boxes, PageSize size, int page) {
    Skyline skyline(size);
    std::vector<Box*> left;
    for (Box* box : boxes) {
        if (skyline.Place(*box)) {
            box->page = page;
        } else {
            left.push_back(box);
        }
    }
    return left;
}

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
    std::ranges::stable_sort(left, [](const Box* a, const Box* b) { return a->height > b->height; });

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
