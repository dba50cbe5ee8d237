/*
 * Names of layers are kept once, in a table for the whole program, and a Layer holds just its
 * index there, so comparing two layers compares numbers. Entry 0 has the empty name and stands for
 * the unset layer. Entries are appended and never moved or removed, which keeps old indices valid;
 * SetOrder changes ranks alone.
 */
#include "engine/draw/Layer.h"

#include <algorithm>
#include <deque>

#include "engine/object/FieldAccess.h"

namespace {

struct Entry {
    std::string name;
    int rank = 0;
};

std::deque<Entry>& Entries() {
    static auto& entries = *new std::deque<Entry>{Entry{}};
    return entries;
}

}  // namespace

Layer::Layer(std::string_view name) {
    if (name.empty()) return;
    std::deque<Entry>& entries = Entries();
    const auto found =
        std::ranges::find(entries, name, [](const Entry& entry) -> std::string_view { return entry.name; });
    // Taken before the append: for a new name the end position is the index its entry is about to
    // get.
    index = static_cast<int>(found - entries.begin());
    if (found == entries.end()) entries.push_back({.name = std::string(name), .rank = 0});
}

const std::string& Layer::Name() const { return Entries()[static_cast<std::size_t>(index)].name; }
int Layer::Rank() const { return Entries()[static_cast<std::size_t>(index)].rank; }

void Layer::SetOrder(const std::vector<std::string_view>& names) {
    for (Entry& entry : Entries()) entry.rank = 0;
    int rank = 0;
    // Ranks start at 1, above the 0 of unlisted layers. Of a name listed twice, the last place
    // counts.
    for (const std::string_view name : names) Entries()[static_cast<std::size_t>(Layer(name).index)].rank = ++rank;
}

bool Read(const Json& json, Layer& value, FieldContext& context) {
    std::string name;
    if (!FieldValue::Read(json, name, context)) return false;
    value = Layer(name);
    return true;
}
