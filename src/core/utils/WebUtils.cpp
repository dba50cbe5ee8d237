/*
 * Splits a link's query into a map of unescaped keys and values, where a repeated key keeps its
 * last value.
 */
#include "core/utils/WebUtils.h"

#include <algorithm>

#include "engine/net/Url.h"

std::map<std::string, std::string> WebUtils::ParseParametersFromQueryString(std::string_view link) {
    std::string_view query = link.substr(link.find('?') + 1);  // none found: the whole text
    std::map<std::string, std::string> parameters;
    while (!query.empty()) {
        const std::string_view piece = query.substr(0, query.find('&'));
        query.remove_prefix(std::min(query.size(), piece.size() + 1));
        const std::size_t equals = piece.find('=');
        if (equals == std::string_view::npos || piece.find('=', equals + 1) != std::string_view::npos) continue;
        // Unescaping comes after the splitting, so an escaped "&" or "=" inside a value stays part
        // of it.
        parameters[UnescapeUrl(piece.substr(0, equals))] = UnescapeUrl(piece.substr(equals + 1));
    }
    return parameters;
}
