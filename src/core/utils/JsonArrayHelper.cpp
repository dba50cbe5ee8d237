/*
 * Joins records into one text and takes such a text apart again; writing escapes each "|" inside a
 * record, so reading can split at every bare "|" before parsing any JSON.
 */
#include "core/utils/JsonArrayHelper.h"

#include <exception>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Log.h"

// A "|" stands only inside JSON's strings, where it has a second spelling.
std::string JsonArrayHelper::GetJsonFromArray(const std::vector<Json>& records) {
    std::string text;
    for (const Json& record : records) {
        if (!text.empty()) text += '|';
        for (const char letter : JsonText(record)) {
            if (letter == '|') {
                text += "\\u007c";
            } else {
                text += letter;
            }
        }
    }
    return text;
}

void JsonArrayHelper::ForEachRecord(std::string_view text, const std::function<void(const Json&)>& read) {
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find('|'));
        // The extra 1 removes the separator as well. The last piece has none, so min keeps the
        // count within the text: 5 characters left and a piece of 5 remove 5, not 6.
        text.remove_prefix(std::min(text.size(), piece.size() + 1));
        try {
            read(ParseJson(piece));
        } catch (const std::exception& error) {
            Log::Error("Pellimos-JsonUtility:", error.what(), ":", piece);
        }
    }
}
