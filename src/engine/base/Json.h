// JSON with members in the document's order. Include <nlohmann/json.hpp> only where a document is read or written.
#pragma once

#include <nlohmann/json_fwd.hpp>

using Json = nlohmann::ordered_json;
