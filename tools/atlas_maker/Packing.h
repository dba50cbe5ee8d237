// Lays rectangles out on pages.
#pragma once

#include <vector>

struct Box {
    int width = 0, height = 0;
    int page = 0, x = 0, y = 0;  // filled by Pack
};

struct PageSize {
    int width = 0, height = 0;
};

// Places all boxes on pages whose sides are powers of two up to `limit`. No box may be larger than a page.
std::vector<PageSize> Pack(std::vector<Box>& boxes, int limit);
