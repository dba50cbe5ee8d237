// Gathers quads and draws them in as few calls as it can: what lies beside all that was drawn since may join an earlier
// call, and plain areas join the calls of pictures. What nobody can see isn't painted: what lies below something
// opaque, and a plain coat over the whole window, which tints all that lies below it instead.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"

class Texture;

// How a picture's colours reach the screen; the shares mix freely.
struct Effect {
    float grey = 0;
    float silhouette = 0;  // only the shape counts, filled with the colour
    float additive = 0;    // brightens what lies below
};

struct Corner {
    Vec2 position;
    Vec2 uv;
    Color color;
};

class Batcher {
  public:
    // Whole pixels, from the lower left corner.
    struct Clip {
        int x = 0, y = 0, width = 0, height = 0;
        friend bool operator==(const Clip&, const Clip&) = default;
    };

    void Begin(Vec2 screenSize, Color ground = {0, 0, 0, 0});
    // From here on positions go through the transform, colours are multiplied with the tint.
    void SetPlace(const Affine& newToScreen, Color newTint, Effect effect = {});
    const Affine& ToScreen() const { return toScreen; }
    Color Tint() const { return tint; }
    float PixelsPerUnit() const { return pixelsPerUnit; }
    void SetClip(const Rect* screenArea);
    // From here on textures hold distances to the edges of letters, see Font. The ink begins at `edge`;
    // `sharpness` is the number of pixels that the whole range of distances spans.
    void SetLettering(float edge, float sharpness);

    // From here on pictures have no transparent pixel.
    void SetOpaque() { isOpaque = true; }
    // What is drawn next has no transparent pixel within this area.
    void Cover(const Rect& area);

    // Corners in turn, for instance lower left, lower right, upper right, upper left.
    void Quad(const Texture& texture, const Corner& a, const Corner& b, const Corner& c, const Corner& d);
    void Triangle(const Texture& texture, const Corner& a, const Corner& b, const Corner& c) {
        Quad(texture, a, b, c, c);
    }
    void Rectangle(const Texture& texture, const Rect& area, const Rect& uv, Color below, Color above);
    void Rectangle(const Texture& texture, const Rect& area, const Rect& uv, Color color = {}) {
        Rectangle(texture, area, uv, color, color);
    }

    bool Shows(const Texture& texture) const;
    bool LacksPages() const { return lacksPages; }  // some of it can't be drawn yet

    // Sends everything gathered to the window, or to a picture of that share of its size.
    void Flush(float share = 1);
    std::size_t CallCount() const { return calls.size(); }
    std::size_t QuadCount() const { return sorted.size() / 4; }  // as sent

  private:
    struct Vertex {
        float x, y;
        std::uint16_t u, v;
        std::uint8_t color[4];
        std::uint8_t effect[4];
    };
    struct DrawnQuad {
        Vertex corners[4];
        Rect area;     // in clip space
        Rect covered;  // the part of it that is left out
        std::uint32_t call;
        std::uint32_t before;  // in the same call
        bool isPlain;
    };
    struct Call {
        const Texture* texture;
        bool isClipped;
        Clip clip;
        Rect area;
        std::uint32_t lastQuad;
        std::uint32_t quadCount;
    };
    // A coat over all calls before this one.
    struct Veil {
        std::size_t call;
        Color color;
    };

    void Put(Vertex& vertex, const Corner& corner) const;
    bool IsSeen(std::span<const Vertex> quad) const;
    bool SpansWindow(std::span<const Vertex> quad) const;
    bool CoatsAll(const Texture& texture, std::span<const Vertex> quad);
    static bool MayBeCut(const DrawnQuad& quad);
    static DrawnQuad CutOut(const DrawnQuad& quad, const Rect& part);
    void AddSorted(const DrawnQuad& quad);
    bool MayJoin(const Call& call, const Texture& texture) const;
    bool LiesBelow(const Call& call, const Rect& area, int& patience) const;
    std::size_t CallFor(const Texture& texture, const Rect& area);
    void SortByCall();

    std::vector<DrawnQuad> quads;
    std::vector<Call> calls;
    std::vector<Vertex> sorted;
    std::vector<std::uint32_t> ends;  // of the calls, in `sorted`
    std::vector<Veil> veils;
    std::vector<Color> shadesOfVeils;
    Color ground;  // below everything
    Vec2 screenSize;
    Affine toScreen;
    Affine toClipSpace;
    float pixelsPerUnit = 1;
    Color tint;
    std::uint8_t effectBytes[4] = {};
    bool isOpaque = false;
    bool lacksPages = false;
    bool isClipped = false;
    Clip clip;
    Rect seen;  // in clip space
};
