/*
 * Turns a styled text into letters with places around the middle of its box. Typesetter reads the
 * letters and their glyphs once; then FindSize tries sizes, BreakEvenly cuts the lines and Place
 * walks them. The order matters: Break writes `work.lines`, which Width, Height and Place read,
 * and BreakEvenly narrows `lineLimit`, which would spoil a later FindSize. Everything passes
 * through one global Workplace, so only one Typesetter can be at work at a time, on one thread.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Utf8.h"
#include "engine/text/Font.h"
#include "engine/text/TextTags.h"

namespace {

struct Line {
    std::size_t begin;
    std::size_t end;
    float width;
    bool isFromRight;
};

// Kept between calls for their memory.
struct Workplace {
    std::vector<StyledLetter> letters;
    std::vector<const Glyph*> glyphs;
    std::vector<Line> lines;
};
Workplace work;

// These are Unicode's ready-joined Arabic forms; letters that are not joined yet don't count.
bool IsJoinedArabic(const StyledLetter& letter) { return letter.character >= 0xFE80 && letter.character <= 0xFEFC; }

class Typesetter {
  public:
    explicit Typesetter(const TextStyle& textStyle)
        : style(textStyle),
          font(Font::Find(textStyle.font)),
          lineLimit(style.wraps && style.box.x > 0 ? style.box.x : INFINITY) {
        if (style.hasTags) {
            ReadTags(style.text, style.size, work.letters);
        } else {
            ReadPlain(style.text, work.letters);
        }
        if (style.inCapitals) {
            for (StyledLetter& letter : work.letters) letter.character = ToCapital(letter.character);
        }
        work.glyphs.clear();
        // Same index as `letters`. Line breaks get a glyph too, but no line contains them.
        for (const StyledLetter& letter : work.letters) work.glyphs.push_back(&font.GlyphOf(letter.character));
    }

    float FindSize() {
        if (style.minSize <= 0 || style.minSize >= style.size || Fits(style.size)) return style.size;
        float low = style.minSize;
        float high = style.size;
        // When no size fits, `low` is still minSize, and the text stands out of its box. Between
        // 20 and 40, six halvings bring the two within 0.31.
        while (high - low > 0.5f) {
            const float middle = (low + high) / 2;
            (Fits(middle) ? low : high) = middle;
        }
        return low;
    }

    void Break(float size) {
        work.lines.clear();
        const auto begin = work.letters.begin();
        for (auto from = begin;;) {
            const auto to =
                std::find_if(from, work.letters.end(), [](const StyledLetter& l) { return l.character == '\n'; });
            // Even an empty text gives one line here, which Width() needs: the maximum of no lines
            // is undefined.
            BreakParagraph(static_cast<std::size_t>(from - begin), static_cast<std::size_t>(to - begin), size);
            if (to == work.letters.end()) return;
            from = to + 1;
        }
    }

    // Centred lines are made about equally long: as narrow as they can be without a further line.
    void BreakEvenly(float size) {
        Break(size);
        const std::size_t lineCount = work.lines.size();
        if (style.align != TextAlign::Center || lineCount < 2 || lineLimit == INFINITY || Width() > lineLimit) return;
        float low = 0;
        // `high` is always a limit that keeps the line count, so it is restored after each try and
        // used for the last Break. From 400 at size 40, the range shrinks to 6.25 in six tries.
        for (float high = lineLimit; high - low > size / 4;) {
            const float middle = lineLimit = (low + high) / 2;
            Break(size);
            const bool isEnough = work.lines.size() == lineCount && Width() <= middle;
            (isEnough ? high : low) = middle;
            lineLimit = high;
        }
        Break(size);
    }

    // Spacing that would stack lines upwards is older files' way of asking for right-to-left lines.
    float LineAdvance(float size) const {
        return size * (font.LineHeight() + (style.lineSpacing > -100 ? style.lineSpacing / 100 : 0));
    }
    // Three lines at size 50, with a line height of 1.2 and a spacing of -20, make 60 + 2 * 50 =
    // 160.
    float Height(float size) const {
        return font.LineHeight() * size + static_cast<float>(work.lines.size() - 1) * LineAdvance(size);
    }
    float Width() const { return std::ranges::max(work.lines, {}, &Line::width).width; }

    void Place(float size, std::vector<PlacedLetter>& placed) const {
        const Vec2 box{style.box.x > 0 ? style.box.x : Width(), style.box.y > 0 ? style.box.y : Height(size)};
        // y grows upwards from the middle of the box. In a box 200 high, a text of 160 begins at
        // 100 for Top, at 60 for Bottom and at 80 otherwise.
        const float top = style.stand == TextStand::Top      ? box.y / 2
                          : style.stand == TextStand::Bottom ? Height(size) - box.y / 2
                                                             : Height(size) / 2;
        float baseline = top - font.Ascent() * size;
        placed.clear();
        for (const Line& line : work.lines) {
            const std::size_t first = placed.size();
            float x = style.align == TextAlign::Left    ? -box.x / 2
                      : style.align == TextAlign::Right ? box.x / 2 - line.width
                                                        : -line.width / 2;
            for (std::size_t i = line.begin; i < line.end; ++i) {
                const StyledLetter& letter = work.letters[i];
                if (work.glyphs[i]->isVisible) {
                    placed.push_back({work.glyphs[i],
                                      {x, baseline},
                                      size * letter.scale,
                                      letter.color,
                                      letter.hasOwnColor,
                                      letter.isBold});
                }
                x += Advance(i, size);
            }
            for (std::size_t i = first; i < placed.size(); ++i) {
                // Turns follow the reading order: in a line from the right that holds places 4 to
                // 6, place 6 gets turn 4 and place 4 gets turn 6.
                placed[i].turn = static_cast<int>(line.isFromRight ? first + placed.size() - 1 - i : i);
            }
            baseline -= LineAdvance(size);
        }
        if (style.centersInk) CenterInk(placed);
    }

  private:
    float Advance(std::size_t i, float size) const {
        return size * (work.glyphs[i]->advance * work.letters[i].scale + style.letterSpacing / 100);
    }

    bool Fits(float size) {
        Break(size);
        // Width is tested even when lines wrap, because a word longer than the line is never
        // split. A side of zero sets no limit.
        return (style.box.x <= 0 || Width() <= style.box.x) && (style.box.y <= 0 || Height(size) <= style.box.y);
    }

    // An Arabic paragraph comes in display order: its first words are at the right end, so it is broken from there.
    void BreakParagraph(std::size_t begin, std::size_t end, float size) {
        const bool isFromRight = std::any_of(work.letters.begin() + static_cast<std::ptrdiff_t>(begin),
                                             work.letters.begin() + static_cast<std::ptrdiff_t>(end), IsJoinedArabic);
        // `i` counts in reading order: in a paragraph from 10 to 20 that runs from the right, i =
        // 0 is letter 19, and add(0, 4) takes 16 to 20.
        const auto at = [&](std::size_t i) { return isFromRight ? end - 1 - i : begin + i; };
        const auto widthOf = [&](std::size_t from, std::size_t to) {
            float width = 0;
            for (std::size_t i = from; i < to; ++i) width += Advance(at(i), size);
            return width;
        };
        const auto add = [&](std::size_t from, std::size_t to) {
            const std::size_t first = isFromRight ? end - to : begin + from;
            work.lines.push_back({first, first + to - from, widthOf(from, to), isFromRight});
        };

        const std::size_t count = end - begin;
        std::size_t lineStart = 0;
        std::size_t lastSpace = 0;  // a line never begins with the space that it is broken at
        float width = 0;
        for (std::size_t i = 0; i < count; ++i) {
            const bool isSpace = work.letters[at(i)].character == ' ';
            width += Advance(at(i), size);
            if (isSpace) {
                lastSpace = i;
            } else if (width > lineLimit && lastSpace > lineStart) {
                // With letters 10 wide and a limit of 100, "abcdef ghijkl" exceeds it at i = 10:
                // this line takes 0 to 6, the next begins at 7 and is 40 wide so far.
                add(lineStart, lastSpace);
                lineStart = lastSpace + 1;
                width = widthOf(lineStart, i + 1);
            }
        }
        add(lineStart, count);
    }

    static void CenterInk(std::vector<PlacedLetter>& placed) {
        if (placed.empty()) return;
        const auto inkOf = [](const PlacedLetter& letter) {
            return Rect{letter.place + letter.glyph->ink.min * letter.size,
                        letter.place + letter.glyph->ink.max * letter.size};
        };
        Rect ink = inkOf(placed[0]);
        for (const PlacedLetter& letter : placed) {
            ink.Include(inkOf(letter).min);
            ink.Include(inkOf(letter).max);
        }
        // This overrides `align` and `stand`: the middle of the ink lands on the middle of the
        // box, while the layout's size stays as it was.
        for (PlacedLetter& letter : placed) letter.place = letter.place - ink.Center();
    }

    const TextStyle& style;
    Font& font;
    float lineLimit;
};

}  // namespace

void TextLayout::Arrange(const TextStyle& style) {
    Typesetter typesetter(style);
    usedSize = typesetter.FindSize();
    typesetter.BreakEvenly(usedSize);
    // The placed letters point to glyphs of the font, which last until Font::Refresh clears them.
    typesetter.Place(usedSize, letters);
    size = {typesetter.Width(), typesetter.Height(usedSize)};
    lineCount = static_cast<int>(work.lines.size());
}
