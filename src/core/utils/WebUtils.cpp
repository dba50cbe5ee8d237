#include "core/utils/WebUtils.h"

#include <charconv>

std::map<std::string, std::string> WebUtils::ParseParametersFromQueryString(std::string_view link) {
    std::string_view query = link.substr(link.find('?') + 1);  // none found: the whole text
    std::map<std::string, std::string> parameters;
    while (!query.empty()) {
        const std::string_view piece = query.substr(0, query.find('&'));
        query.remove_prefix(std::min(query.size(), piece.size() + 1));
        const std::size_t equals = piece.find('=');
        if (equals == std::string_view::npos || piece.find('=', equals + 1) != std::string_view::npos) continue;
        parameters[Unescape(piece.substr(0, equals))] = Unescape(piece.substr(equals + 1));
    }
    return parameters;
}

std::string WebUtils::Unescape(std::string_view text) {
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
