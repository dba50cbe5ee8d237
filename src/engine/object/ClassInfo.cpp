/*
 * Keeps the descriptions of component classes and finds them, their fields and their handlers by
 * name. ClassOf makes a ClassInfo through New and has the class describe itself into it; Register
 * then enters it under its public name. Handlers of different signatures are wrapped into one
 * form, so that Call can run any of them with an Argument.
 */
#include "engine/object/ClassInfo.h"

#include <algorithm>
#include <deque>
#include <map>

#include "engine/base/Log.h"
#include "engine/object/Object.h"

namespace {

std::map<std::string, const ClassInfo*, std::less<>>& Names() {
    // Made on first use, because registrations run before main and in no fixed order between
    // source files.
    static std::map<std::string, const ClassInfo*, std::less<>> names;
    return names;
}

}  // namespace

ClassInfo& ClassInfo::New(const std::type_info& type) {
    // A deque leaves its elements in place as it grows, so references from ClassOf and pointers in
    // Names stay valid.
    static std::deque<ClassInfo> made;
    ClassInfo& info = made.emplace_back();
    info.type = &type;
    info.name = type.name();
    return info;
}

void ClassInfo::Register(std::string_view className) {
    name = className;
    // On a clash the first class keeps the name, and Find goes on returning it.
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

std::string ClassInfo::NameOf(const std::type_info& type) {
    const auto isOfType = [&type](const auto& entry) { return *entry.second->type == type; };
    const auto found = std::ranges::find_if(Names(), isOfType);
    // A class that isn't registered gets the compiler's name for its type.
    return found == Names().end() ? type.name() : found->first;
}

const FieldAccess* ClassInfo::FindField(std::string_view fieldName) const {
    const auto found =
        std::ranges::find(fields, fieldName, [](const auto& field) -> std::string_view { return field->name; });
    return found == fields.end() ? nullptr : found->get();
}

void ClassInfo::Include(const ClassInfo& base) {
    // The accessors are shared with the base, not copied. Fields of the same name both stay, and
    // FindField returns the first; with handlers the last one added wins, so a class should
    // include its base before it adds its own.
    fields.insert(fields.end(), base.fields.begin(), base.fields.end());
    for (const NamedHandler& handler : base.handlers) AddHandler(handler);
}

template void ClassInfo::AddField(const char*, bool Component::*);
template void ClassInfo::AddField(const char*, int Component::*);
template void ClassInfo::AddField(const char*, float Component::*);
template void ClassInfo::AddField(const char*, std::string Component::*);
template void ClassInfo::AddField(const char*, Vec2 Component::*);
template void ClassInfo::AddField(const char*, Color Component::*);
template void ClassInfo::AddField(const char*, Handle<Object> Component::*);

void ClassInfo::AddHandler(const char* handler, void (Component::*method)()) {
    AddHandler({handler, [method](Component& component, const Argument&) { (component.*method)(); }});
}

void ClassInfo::AddHandler(const char* handler, void (Component::*method)(const Argument&)) {
    AddHandler({handler, [method](Component& component, const Argument& argument) { (component.*method)(argument); }});
}

void ClassInfo::AddHandler(const char* handler, void (Component::*method)(const std::string&)) {
    AddHandler(
        {handler, [method](Component& component, const Argument& argument) { (component.*method)(argument.text); }});
}

void ClassInfo::AddHandler(const char* handler, void (Component::*method)(float)) {
    AddHandler(
        {handler, [method](Component& component, const Argument& argument) { (component.*method)(argument.number); }});
}

void ClassInfo::AddHandler(const char* handler, void (Component::*method)(Object*)) {
    AddHandler({handler, [method](Component& component, const Argument& argument) {
                    (component.*method)(argument.object.Get());
                }});
}

void ClassInfo::AddHandler(NamedHandler handler) {
    // Keeping names unique lets a derived class replace a handler of its base, and lets Call stop
    // at the first match.
    std::erase_if(handlers, [&handler](const NamedHandler& other) { return other.name == handler.name; });
    handlers.push_back(std::move(handler));
}

bool ClassInfo::HasHandler(std::string_view handler) const {
    return std::ranges::find(handlers, handler, &NamedHandler::name) != handlers.end();
}

bool ClassInfo::Call(Component& component, std::string_view handler, const Argument& argument) const {
    const auto found = std::ranges::find(handlers, handler, &NamedHandler::name);
    // An unknown name is no error here: the caller learns of it from the result.
    if (found == handlers.end()) return false;
    found->call(component, argument);
    return true;
}
