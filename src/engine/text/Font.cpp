#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MODULE_H

#include <map>

#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/text/LetterAtlas.h"

namespace {

constexpr int drawnSize = 56;  // pixels
constexpr int spread = 8;
static_assert(Font::reach == static_cast<float>(spread) / drawnSize);

struct State {
    FT_Library library = nullptr;
    std::string folder = "assets/fonts";
    std::string defaultName;
    std::map<std::string, std::unique_ptr<Font>, std::less<>> fonts;
    LetterAtlas letters;
    int version = 1;
    bool isFull = false;

    State() {
        FT_Init_FreeType(&library);
        FT_Property_Set(library, "bsdf", "spread", &spread);
    }
};

State& The() {
    static State& state = *new State;
    return state;
}

}  // namespace

struct Font::Face {
    FT_Face face = nullptr;
    ~Face() {
        if (face) FT_Done_Face(face);
    }
};

void Font::SetFolder(std::string folder) { The().folder = std::move(folder); }
void Font::SetDefault(std::string_view name) { The().defaultName = name; }

Font& Font::Find(std::string_view name) {
    if (name.empty()) name = The().defaultName;
    const auto found = The().fonts.find(name);
    if (found != The().fonts.end()) return *found->second;
    std::unique_ptr<Font> font(new Font(The().folder + "/" + std::string(name) + ".ttf"));
    return *The().fonts.emplace(name, std::move(font)).first->second;
}

Font::Font(const std::string& path) : face(std::make_unique<Face>()) {
    if (FT_New_Face(The().library, path.c_str(), 0, &face->face) != 0) {
        Log::Error("Font \"", path, "\" can't be read");
        return;
    }
    const FT_Face read = face->face;
    FT_Set_Pixel_Sizes(read, 0, drawnSize);
    lineHeight = static_cast<float>(read->height) / static_cast<float>(read->units_per_EM);
    const Rect capital = GlyphOf('H').ink;
    ascent = (lineHeight + capital.max.y) / 2;
}

Font::~Font() = default;

bool Font::Has(char32_t character) const { return face->face && FT_Get_Char_Index(face->face, character) != 0; }

const Glyph& Font::GlyphOf(char32_t character) {
    const auto found = glyphs.find(character);
    return found != glyphs.end() ? found->second : glyphs.emplace(character, Draw(character)).first->second;
}

Glyph Font::Draw(char32_t character) {
    const FT_Face read = face->face;
    if (!read || FT_Load_Char(read, character, FT_LOAD_NO_HINTING) != 0) return {};
    const FT_GlyphSlot slot = read->glyph;
    const auto share = [](auto pixels) { return static_cast<float>(pixels) / drawnSize; };
    Glyph glyph;
    glyph.advance = share(static_cast<float>(slot->linearHoriAdvance) / 65536);
    const FT_Glyph_Metrics& metrics = slot->metrics;
    const Vec2 inkCorner{share(static_cast<float>(metrics.horiBearingX) / 64),
                         share(static_cast<float>(metrics.horiBearingY) / 64)};
    const Vec2 inkSize{share(static_cast<float>(metrics.width) / 64), share(static_cast<float>(metrics.height) / 64)};
    glyph.ink = {{inkCorner.x, inkCorner.y - inkSize.y}, {inkCorner.x + inkSize.x, inkCorner.y}};

    // From the drawn bitmap: several times faster than from the outline.
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0 || slot->bitmap.width == 0) return glyph;
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_SDF) != 0) return glyph;
    const int width = static_cast<int>(slot->bitmap.width);
    const int height = static_cast<int>(slot->bitmap.rows);
    if (!The().letters.Add(width, height, slot->bitmap.pitch, slot->bitmap.buffer, glyph.uv)) {
        The().isFull = true;
        return glyph;
    }
    glyph.area = {{share(slot->bitmap_left), share(slot->bitmap_top - height)},
                  {share(slot->bitmap_left + width), share(slot->bitmap_top)}};
    glyph.isVisible = true;
    return glyph;
}

// A new window has lost the letters, and a full atlas begins again with those that are in use now.
int Font::Version() {
    State& state = The();
    if (state.isFull || state.letters.Picture().IsLost()) {
        state.isFull = false;
        state.letters.Clear();
        for (auto& [name, font] : state.fonts) font->glyphs.clear();
        ++state.version;
    }
    return state.version;
}

const Texture& Font::Letters() { return The().letters.Picture(); }
