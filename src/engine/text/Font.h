// Letters of a font file, each drawn once as distances to its edge: sharp at any size, with outlines for free.
#pragma once

#include <future>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Geometry.h"

class Texture;

// Measures are shares of the font size; y counts from the baseline.
struct Glyph {
    float advance = 0;
    Rect ink;   // of the letter itself
    Rect area;  // of its picture, with room for an outline
    Rect uv;
    bool isVisible = false;
};

class Font {
  public:
    // Fonts are the files `folder`/NAME.ttf. A missing one is logged, and its letters are empty.
    static void SetFolder(std::string folder);
    static void SetDefault(std::string_view name);
    static Font& Find(std::string_view name);  // "" is the default one

    const Glyph& GlyphOf(char32_t character);
    // Draws the letters from the first to the last beside the frames, before anybody writes them: a frame has time for
    // few new ones.
    void DrawAhead(char32_t first, char32_t last);
    bool Has(char32_t character) const;
    float LineHeight() const { return lineHeight; }
    // From the baseline up to where the line begins: capitals stand in its middle.
    float Ascent() const { return ascent; }

    static const Texture& Letters();
    static constexpr float reach = 8.0f / 56;  // how far distances go, out and in, as a share of the size
    // Grows when the letters' places change: what was laid out before must be laid out again.
    static int Version();
    // Before a picture is drawn: letters that went with the old window, or a full texture, begin anew.
    static void Refresh();

    ~Font();

  private:
    struct Face;
    struct DrawnLetter;
    using DrawnLetters = std::unordered_map<char32_t, DrawnLetter>;

    explicit Font(std::string path);
    static DrawnLetter Draw(const Face& face, char32_t character);
    DrawnLetter TakeDrawn(char32_t character);

    std::string path;
    std::unique_ptr<Face> face;
    std::unordered_map<char32_t, Glyph> glyphs;
    std::unique_ptr<DrawnLetters> drawnAhead;
    std::vector<std::future<DrawnLetters>> beingDrawn;
    float lineHeight = 1.2f;
    float ascent = 0.95f;
};
