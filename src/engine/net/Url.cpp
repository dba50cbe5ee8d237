/*
 * Decodes URL escapes byte by byte: "a%20b+c" gives "a b c", while "%2" at the end or "%zz" keeps
 * its percent sign.
 */
#include "engine/net/Url.h"

#include <charconv>

std::string UnescapeUrl(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char code = 0;
        const char* digits = text.data() + i + 1;
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
            plain += static_cast<char>(code);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}
