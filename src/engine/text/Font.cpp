/*
 * Loads fonts with FreeType and keeps, for each letter, its measures and its place in one texture
 * shared by all fonts. GlyphOf answers from its map or asks TakeDrawn, which uses what the tasks
 * of DrawAhead have finished or calls Draw at once; the distances then go to the atlas. Glyphs
 * live until Refresh clears them, and a new version number tells holders of pointers to lay out
 * again. The shared state has no lock: the tasks touch only their own Face and results.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <chrono>
#include <map>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/text/DistanceField.h"
#include "engine/text/LetterAtlas.h"
#include "engine/time/Clock.h"

namespace {

constexpr int drawnSize = 56;  // pixels
constexpr int spread = 8;
// Arabic fonts leave room for stacked vowel marks, which no text here carries.
constexpr float tallestLine = 1.35f;
static_assert(Font::reach == static_cast<float>(spread) / drawnSize);

struct State {
    std::string folder = "assets/fonts";
    std::string defaultName;
    std::map<std::string, std::unique_ptr<Font>, std::less<>> fonts;
    LetterAtlas letters;
    int version = 1;
    bool isFull = false;
};

// The state is never destroyed, so no font or texture is torn down while the program exits.
State& The() {
    static State& state = *new State;
    return state;
}

}  // namespace

// An opened font file. Each thread needs its own.
struct Font::Face {
    FT_Library library = nullptr;
    FT_Face face = nullptr;

    explicit Face(const std::string& path) {
        FT_Init_FreeType(&library);
        if (FT_New_Face(library, path.c_str(), 0, &face) != 0) return;
        FT_Set_Pixel_Sizes(face, 0, drawnSize * DistanceField::fineness);
    }
    // This frees the face along with its library.
    ~Face() { FT_Done_FreeType(library); }
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;
};

struct Font::DrawnLetter {
    Glyph glyph;
    int width = 0;  // of the distances; none where nothing is to be seen
    int height = 0;
    std::vector<std::uint8_t> distances;
};

void Font::SetFolder(std::string folder) { The().folder = std::move(folder); }
void Font::SetDefault(std::string_view name) { The().defaultName = name; }

Font& Font::Find(std::string_view name) {
    if (name.empty()) name = The().defaultName;
    // A font that can't be read is kept too, so its error is logged once. Fonts are never removed,
    // so the reference stays good.
    const auto found = The().fonts.find(name);
    if (found != The().fonts.end()) return *found->second;
    std::unique_ptr<Font> font(new Font(The().folder + "/" + std::string(name) + ".ttf"));
    return *The().fonts.emplace(name, std::move(font)).first->second;
}

Font::Font(std::string fontPath)
    : path(std::move(fontPath)), face(std::make_unique<Face>(path)), drawnAhead(std::make_unique<DrawnLetters>()) {
    const FT_Face read = face->face;
    if (!read) {
        Log::Error("Font \"", path, "\" can't be read");
        return;
    }
    lineHeight = std::min(static_cast<float>(read->height) / static_cast<float>(read->units_per_EM), tallestLine);
    const Rect capital = GlyphOf('H').ink;
    // With a line height of 1.2 and capitals 0.7 high, the ascent is 0.95: 0.25 stays free above
    // the capitals and 0.25 below.
    ascent = (lineHeight + capital.max.y) / 2;
}

// Defined here because Face and DrawnLetter are incomplete types in the header.
Font::~Font() = default;

bool Font::Has(char32_t character) const { return face->face && FT_Get_Char_Index(face->face, character) != 0; }

const Glyph& Font::GlyphOf(char32_t character) {
    const auto found = glyphs.find(character);
    if (found != glyphs.end()) return found->second;
    const DrawnLetter letter = TakeDrawn(character);
    Glyph& glyph = glyphs.emplace(character, letter.glyph).first->second;
    if (letter.distances.empty()) return glyph;
    // When the atlas is full, the glyph stays in the map, unseen but with its advance, and the
    // flag makes the next Refresh start over.
    glyph.isVisible = The().letters.Add(letter.width, letter.height, letter.distances.data(), glyph.uv);
    The().isFull |= !glyph.isVisible;
    return glyph;
}

void Font::DrawAhead(char32_t first, char32_t last) {
    // The path is copied, so the task needs nothing of this Font.
    beingDrawn.push_back(std::async(std::launch::async, [first, last, file = path] {
        const Face own(file);
        DrawnLetters letters;
        for (char32_t character = first; character <= last; ++character) {
            letters.emplace(character, Draw(own, character));
        }
        return letters;
    }));
}

// Each is needed once. A driven clock would run far ahead of the drawing.
Font::DrawnLetter Font::TakeDrawn(char32_t character) {
    const auto patience = std::chrono::seconds(Clock::IsDriven() ? 60 : 0);
    std::erase_if(beingDrawn, [&](std::future<DrawnLetters>& letters) {
        if (letters.wait_for(patience) != std::future_status::ready) return false;
        // A letter that had to be drawn on the spot arrives here a second time and lies unused
        // until Refresh empties `glyphs`.
        drawnAhead->merge(letters.get());
        return true;
    });
    auto drawn = drawnAhead->extract(character);
    return drawn ? std::move(drawn.mapped()) : Draw(*face, character);
}

Font::DrawnLetter Font::Draw(const Face& face, char32_t character) {
    const FT_Face read = face.face;
    if (!read || FT_Load_Char(read, character, FT_LOAD_NO_HINTING | FT_LOAD_TARGET_MONO) != 0) return {};
    const FT_GlyphSlot slot = read->glyph;
    constexpr float emPixels = drawnSize * DistanceField::fineness;
    const auto share = [](auto pixels) { return static_cast<float>(pixels) / emPixels; };
    DrawnLetter letter;
    Glyph& glyph = letter.glyph;
    // FreeType gives this in 65536ths of a pixel: 140 pixels, of 280 to the em, become 0.5.
    glyph.advance = share(static_cast<float>(slot->linearHoriAdvance) / 65536);
    // A space has no outline: it keeps its advance, and without distances it takes no place in the
    // atlas.
    if (slot->outline.n_points == 0 || FT_Render_Glyph(slot, FT_RENDER_MODE_MONO) != 0) return letter;
    const Shape shape{slot->bitmap.buffer, static_cast<int>(slot->bitmap.width), static_cast<int>(slot->bitmap.rows),
                      slot->bitmap.pitch};
    glyph.ink = {{share(slot->bitmap_left), share(slot->bitmap_top - shape.height)},
                 {share(slot->bitmap_left + shape.width), share(slot->bitmap_top)}};

    static thread_local DistanceField field;
    field.Make(shape, spread);
    constexpr float margin = static_cast<float>(spread) / drawnSize;
    // The field is rounded up to whole cells at the right and the bottom, so the area is laid out
    // from its upper left corner, each cell being 1 / 56 of the size.
    const Vec2 upperLeft{glyph.ink.min.x - margin, glyph.ink.max.y + margin};
    const Vec2 size = Vec2{static_cast<float>(field.width), static_cast<float>(field.height)} / drawnSize;
    glyph.area = {{upperLeft.x, upperLeft.y - size.y}, {upperLeft.x + size.x, upperLeft.y}};
    letter.width = field.width;
    letter.height = field.height;
    letter.distances = field.distances;
    return letter;
}

int Font::Version() { return The().version; }

// Never while a picture is being gathered: its quads refer to the texture, and layouts to the letters.
void Font::Refresh() {
    State& state = The();
    if (!state.isFull && !state.letters.Picture().IsLost()) return;
    state.isFull = false;
    state.letters.Clear();
    // Pointers in older layouts dangle from here on; the new version makes a Label arrange anew
    // before it uses them.
    for (auto& [name, font] : state.fonts) font->glyphs.clear();
    ++state.version;
}

const Texture& Font::Letters() { return The().letters.Picture(); }
