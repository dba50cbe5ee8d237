/*
 * Walks a text once with one running look, which tags change and letters copy. A tag that the
 * reader accepts yields no letter; one that it refuses is read as text, starting with the <
 * itself. No stack of looks is kept, so a closing tag goes back to the default and not to the
 * value of an enclosing tag.
 */
#include "engine/text/TextTags.h"

#include <optional>

#include "engine/base/ParseNumber.h"
#include "engine/base/Utf8.h"

namespace {

// Empty without a leading # and at least one digit. The callers check the length, as #80 and
// #000080 give the same value.
std::optional<unsigned> ReadHex(std::string_view text) {
    if (text.size() < 2 || text[0] != '#') return {};
    unsigned value = 0;
    return ParseNumber(text.substr(1), value, 16) ? std::optional(value) : std::nullopt;
}

class TagReader {
  public:
    explicit TagReader(float labelSize) : size(labelSize) {}

    StyledLetter look;

    // False where it is no tag of ours.
    bool Apply(std::string_view tag) {
        if (tag == "b" || tag == "/b") {
            look.isBold = tag == "b";
        } else if (tag == "/color") {
            look.hasOwnColor = false;
            // The alpha has its own tag, so it outlasts the end of a colour.
            look.color = {1, 1, 1, look.color.a};
        } else if (tag == "/alpha") {
            look.color.a = 1;
        } else if (tag == "/size") {
            look.scale = 1;
        } else if (tag.starts_with("color=")) {
            return SetColor(tag.substr(6));
        } else if (tag.starts_with("alpha=")) {
            return SetAlpha(tag.substr(6));
        } else if (tag.starts_with("size=")) {
            return SetSize(tag.substr(5));
        } else {
            return false;
        }
        return true;
    }

  private:
    bool SetColor(std::string_view value) {
        const auto hex = ReadHex(value);
        if (!hex || (value.size() != 7 && value.size() != 9)) return false;
        // Six digits keep the running alpha, eight bring their own in the low byte: #fdd41480
        // splits into fdd414 and 80, which is 128 / 255, about 0.5.
        look.color = value.size() == 7 ? Color::FromHex(*hex, look.color.a)
                                       : Color::FromHex(*hex >> 8, static_cast<float>(*hex & 255) / 255);
        look.hasOwnColor = true;
        return true;
    }

    bool SetAlpha(std::string_view value) {
        const auto hex = ReadHex(value);
        if (!hex || value.size() != 3) return false;
        look.color.a = static_cast<float>(*hex) / 255;
        return true;
    }

    bool SetSize(std::string_view value) {
        const bool isShare = value.ends_with('%');
        if (isShare) value.remove_suffix(1);
        int number = 0;
        if (!ParseNumber(value, number) || number <= 0) return false;
        // Both forms end as a share of the label's size: in a label of size 50, 40 and 80% both
        // give 0.8.
        look.scale = static_cast<float>(number) / (isShare ? 100 : size);
        return true;
    }

    float size;
};

}  // namespace

void ReadTags(std::string_view text, float size, std::vector<StyledLetter>& letters) {
    letters.clear();
    TagReader reader(size);
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t end = text[at] == '<' ? text.find('>', at) : std::string_view::npos;
        if (end != std::string_view::npos && reader.Apply(text.substr(at + 1, end - at - 1))) {
            at = end + 1;
            continue;
        }
        reader.look.character = NextUtf8(text, at);
        letters.push_back(reader.look);
    }
}

void ReadPlain(std::string_view text, std::vector<StyledLetter>& letters) {
    letters.clear();
    for (std::size_t at = 0; at < text.size();) {
        StyledLetter letter;
        letter.character = NextUtf8(text, at);
        letters.push_back(letter);
    }
}
