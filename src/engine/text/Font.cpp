#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <map>

#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/text/DistanceField.h"
#include "engine/text/LetterAtlas.h"

namespace {

constexpr int drawnSize = 56;  // pixels
constexpr int spread = 8;
// Arabic fonts leave room for stacked vowel marks, which no text here carries.
constexpr float tallestLine = 1.35f;
static_assert(Font::reach == static_cast<float>(spread) / drawnSize);

struct State {
    FT_Library library = nullptr;
    std::string folder = "assets/fonts";
    std::string defaultName;
    std::map<std::string, std::unique_ptr<Font>, std::less<>> fonts;
    LetterAtlas letters;
    int version = 1;
    bool isFull = false;

    State() { FT_Init_FreeType(&library); }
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
    FT_Set_Pixel_Sizes(read, 0, drawnSize * DistanceField::fineness);
    lineHeight = std::min(static_cast<float>(read->height) / static_cast<float>(read->units_per_EM), tallestLine);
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
    if (!read || FT_Load_Char(read, character, FT_LOAD_NO_HINTING | FT_LOAD_TARGET_MONO) != 0) return {};
    const FT_GlyphSlot slot = read->glyph;
    constexpr float emPixels = drawnSize * DistanceField::fineness;
    const auto share = [](auto pixels) { return static_cast<float>(pixels) / emPixels; };
    Glyph glyph;
    glyph.advance = share(static_cast<float>(slot->linearHoriAdvance) / 65536);
    if (slot->outline.n_points == 0 || FT_Render_Glyph(slot, FT_RENDER_MODE_MONO) != 0) return glyph;
    const Shape shape{slot->bitmap.buffer, static_cast<int>(slot->bitmap.width), static_cast<int>(slot->bitmap.rows),
                      slot->bitmap.pitch};
    glyph.ink = {{share(slot->bitmap_left), share(slot->bitmap_top - shape.height)},
                 {share(slot->bitmap_left + shape.width), share(slot->bitmap_top)}};

    static DistanceField field;
    field.Make(shape, spread);
    if (!The().letters.Add(field.width, field.height, field.distances.data(), glyph.uv)) {
        The().isFull = true;
        return glyph;
    }
    constexpr float margin = static_cast<float>(spread) / drawnSize;
    const Vec2 upperLeft{glyph.ink.min.x - margin, glyph.ink.max.y + margin};
    const Vec2 size = Vec2{static_cast<float>(field.width), static_cast<float>(field.height)} / drawnSize;
    glyph.area = {{upperLeft.x, upperLeft.y - size.y}, {upperLeft.x + size.x, upperLeft.y}};
    glyph.isVisible = true;
    return glyph;
}

int Font::Version() { return The().version; }

// Never while a picture is being gathered: its quads refer to the texture, and layouts to the letters.
void Font::Refresh() {
    State& state = The();
    if (!state.isFull && !state.letters.Picture().IsLost()) return;
    state.isFull = false;
    state.letters.Clear();
    for (auto& [name, font] : state.fonts) font->glyphs.clear();
    ++state.version;
}

const Texture& Font::Letters() { return The().letters.Picture(); }
