// Lists of records as preferences keep them: JSON objects joined by "|".
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

namespace JsonArrayHelper {

std::string GetJsonFromArray(const std::vector<Json>& records);

// A piece that can't be read, or at which `read` throws, costs only itself; the log names it.
void ForEachRecord(std::string_view text, const std::function<void(const Json&)>& read);

template <class Record>
std::vector<Record> GetArrayFromJson(std::string_view text, Record (*read)(const Json&)) {
    std::vector<Record> records;
    ForEachRecord(text, [&](const Json& json) { records.push_back(read(json)); });
    return records;
}

}  // namespace JsonArrayHelper
