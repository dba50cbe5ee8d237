#include "engine/object/ClassInfo.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"

namespace {

std::map<std::string, const ClassInfo*, std::less<>>& Names() {
    static std::map<std::string, const ClassInfo*, std::less<>> names;
    return names;
}

}  // namespace

void ClassInfo::Register(std::string_view className) {
    name = className;
    if (!Names().emplace(name, this).second) Log::Error("Two component classes are called \"", name, "\"");
}

const ClassInfo* ClassInfo::Find(std::string_view className) {
    const auto found = Names().find(className);
    return found == Names().end() ? nullptr : found->second;
}

std::vector<const ClassInfo*> ClassInfo::All() {
    std::vector<const ClassInfo*> all;
    for (const auto& [name, info] : Names()) all.push_back(info);
    return all;
}

const FieldAccess* ClassInfo::FindField(std::string_view fieldName) const {
    const auto found =
        std::ranges::find(fields, fieldName, [](const auto& field) -> std::string_view { return field->name; });
    return found == fields.end() ? nullptr : found->get();
}

void ClassInfo::AddHandler(NamedHandler handler) {
    std::erase_if(handlers, [&handler](const NamedHandler& other) { return other.name == handler.name; });
    handlers.push_back(std::move(handler));
}

bool ClassInfo::HasHandler(std::string_view handler) const {
    return std::ranges::find(handlers, handler, &NamedHandler::name) != handlers.end();
}

bool ClassInfo::Call(Component& component, std::string_view handler, const Argument& argument) const {
    const auto found = std::ranges::find(handlers, handler, &NamedHandler::name);
    if (found == handlers.end()) return false;
    found->call(component, argument);
    return true;
}
