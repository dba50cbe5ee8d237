/*
 * Cuts an area into pieces by sweeping upwards through the heights of its corners. Between two
 * neighbouring heights no edge begins or ends, so the edges across that band, ordered from left to
 * right, bound the area in pairs. A pair that continues from the band below lengthens its piece.
 */
#include "map/island/AreaPieces.h"

namespace {

// A stretch of a line, from its lower end.
struct Edge {
    Vec2 low;
    Vec2 high;

    Vec2 At(float height) const { return {Lerp(low.x, high.x, (height - low.y) / (high.y - low.y)), height}; }
};

struct Span {
    const Edge* left;
    const Edge* right;
    float bottom;
    float top;
};

}  // namespace

// From the lowest corner to the highest: a piece grows upwards until another edge begins beside it.
std::vector<AreaPiece> CutIntoPieces(const std::vector<std::vector<Vec2>>& lines) {
    std::vector<Edge> edges;
    std::vector<float> heights;
    for (const std::vector<Vec2>& line : lines) {
        // Starting from the last corner closes the line; an empty line is not allowed.
        Vec2 from = line.back();
        for (const Vec2 to : line) {
            heights.push_back(to.y);
            // Level edges are left out, for Edge::At would divide by 0 on them.
            if (from.y != to.y) edges.push_back(from.y < to.y ? Edge{from, to} : Edge{to, from});
            from = to;
        }
    }
    std::ranges::sort(heights);

    std::vector<Span> spans;
    std::vector<const Edge*> crossed;
    for (std::size_t i = 1; i < heights.size(); ++i) {
        const float bottom = heights[i - 1], top = heights[i];
        if (bottom == top) continue;
        crossed.clear();
        for (const Edge& edge : edges) {
            if (edge.low.y <= bottom && edge.high.y >= top) crossed.push_back(&edge);
        }
        const float middle = (bottom + top) / 2;
        // Compared halfway up, since two edges may meet at either end of the band.
        std::ranges::sort(crossed, {}, [middle](const Edge* edge) { return edge->At(middle).x; });
        // With a square from 0 to 10 and another inside it from 3 to 7, the crossings 0, 3, 7 and
        // 10 give the spans 0 to 3 and 7 to 10.
        for (std::size_t k = 0; k + 1 < crossed.size(); k += 2) {
            const auto goesOn = [&](const Span& span) {
                return span.top == bottom && span.left == crossed[k] && span.right == crossed[k + 1];
            };
            const auto below = std::ranges::find_if(spans, goesOn);
            if (below != spans.end()) {
                below->top = top;
            } else {
                spans.push_back({crossed[k], crossed[k + 1], bottom, top});
            }
        }
    }

    std::vector<AreaPiece> pieces;
    for (const auto& [left, right, bottom, top] : spans) {
        pieces.push_back({left->At(bottom), right->At(bottom), right->At(top), left->At(top)});
    }
    return pieces;
}
