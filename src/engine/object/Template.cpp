/*
 * Reads templates from JSON files, resolves their references to each other and makes objects from
 * the result. FindParsed supplies the raw document, Expand merges in what "extends" and "use" name
 * and applies "set", and TemplateMaker builds the tree. Two caches save work: parsed files, shared
 * with the thread that reads ahead, and expanded templates. Errors travel as exceptions, gaining
 * the names of the templates on their way, until Make logs them or FindFaults returns them.
 */
#include "engine/object/Template.h"

#include <algorithm>
#include <filesystem>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/TemplateMaker.h"
#include "engine/storage/Files.h"

namespace {

std::string folder = "assets/templates";

using Documents = std::map<std::string, std::shared_ptr<const Json>, std::less<>>;

// Shared parts stand in many templates, and none is parsed twice.
Documents parsed;
// ReadAhead fills the map from its own thread while Make and Read look into it.
std::mutex parsedGuard;

// What was made lately, with all its parts in place: on a map many are made by the dozen.
Documents readLately;
constexpr std::size_t mostKept = 24;

constexpr int deepestNesting = 32;  // of templates within templates: more is a circle

[[noreturn]] void Fail(const std::string& reason) { throw std::runtime_error(reason); }

Json ParseFile(std::string_view name) {
    const bool leavesFolder = name.find("..") != std::string_view::npos || name.starts_with('/');
    if (leavesFolder) Fail(Text("template \"", name, "\" lies outside the templates' folder"));
    const std::string path = Text(folder, "/", name, ".json");
    const std::optional<std::string> text = Files::Read(path);
    if (!text) Fail(Text(path, ": no such file"));
    try {
        Json document = ParseJson(*text);
        if (!document.is_object()) Fail(Text(path, ": an object { } is needed"));
        return document;
    } catch (const Json::parse_error& error) {
        Fail(Text(path, ": ", error.what()));
    }
}

std::shared_ptr<const Json> FindParsed(std::string_view name) {
    {
        const std::lock_guard guard(parsedGuard);
        const auto found = parsed.find(name);
        if (found != parsed.end()) return found->second;
    }
    // Parsed without the lock, so that a slow file does not hold up lookups of others. If two
    // threads parse the same name, emplace keeps the first document and both get that one.
    auto document = std::make_shared<const Json>(ParseFile(name));
    const std::lock_guard guard(parsedGuard);
    return parsed.emplace(name, std::move(document)).first->second;
}

const char* KeyOf(const std::string& member) { return member == "components" ? "type" : "name"; }

// Lists of children and components merge by name and type; everything else is replaced.
void Merge(Json& base, const Json& changes) {
    for (const auto& [member, value] : changes.items()) {
        const bool isMerged = (member == "children" || member == "components") && base.contains(member);
        if (!isMerged) {
            base[member] = value;
            continue;
        }
        const char* key = KeyOf(member);
        for (const Json& item : value) {
            Json& items = base[member];
            const auto same = std::ranges::find_if(items, [&](const Json& other) {
                // An item without its key matches nothing and is appended. With a base child
                // "title", changes for "title" and "icon" alter the first and append the second.
                return item.contains(key) && other.value(key, "") == item.value(key, "");
            });
            if (same == items.end()) {
                items.push_back(item);
            } else {
                Merge(*same, item);
            }
        }
    }
}

Json* FindNode(Json& node, std::string_view path) {
    if (path.empty()) return &node;
    const std::size_t slash = path.find('/');
    if (!node.contains("children")) return nullptr;
    for (Json& child : node["children"]) {
        if (child.value("name", "") != path.substr(0, slash)) continue;
        // The first child of that name decides; later ones with the same name are not tried.
        return slash == std::string_view::npos ? &child : FindNode(child, path.substr(slash + 1));
    }
    return nullptr;
}

// "panel/title.text" or "panel/title.Label.text"; the object's own members too: "panel.active".
void SetField(Json& node, const std::string& target, const Json& value) {
    // Taken apart from the right: "panel/title.Label.text" gives the field "text", then "Label" if
    // that is a known class, and the path "panel/title". Without a slash a class name wins over a
    // child's name: "Label.text" means the Label component of this node.
    const std::size_t dot = target.rfind('.');
    const std::string field = target.substr(dot == std::string::npos ? 0 : dot + 1);
    std::string path = dot == std::string::npos ? "" : target.substr(0, dot);
    std::string type;
    const std::size_t typeDot = path.rfind('.');
    const std::string last = path.substr(typeDot == std::string::npos ? 0 : typeDot + 1);
    if (ClassInfo::Find(last)) {
        type = last;
        path = typeDot == std::string::npos ? "" : path.substr(0, typeDot);
    }
    Json* object = FindNode(node, path);
    if (!object) Fail(Text("\"set\" names \"", target, "\", but there is no \"", path, "\""));
    for (const char* own : {"active", "position", "rotation", "scale", "tag"}) {
        // Only where no class was named: a component's own field called "position" is reached by
        // writing its class before it.
        if (type.empty() && field == own) {
            (*object)[field] = value;
            return;
        }
    }
    if (object->contains("components")) {
        for (Json& component : (*object)["components"]) {
            const std::string componentType = component.value("type", "");
            const ClassInfo* info = ClassInfo::Find(componentType);
            // With a class named, its first component takes the value and the field's name is not
            // checked here. Without one, the first component whose class has the field takes it.
            if (!type.empty() ? componentType == type : info && info->FindField(field)) {
                component[field] = value;
                return;
            }
        }
    }
    Fail(Text("\"set\" names \"", target, "\", but no component has such a field"));
}

// The order matters: links first, then the children, and "set" last, so that its paths can reach
// into parts that the links brought in. Depth grows with nested children as well as with links.
void Expand(Json& node, int depth) {
    if (!node.is_object()) Fail("an object { } is needed");
    if (depth > deepestNesting) Fail("templates use each other in a circle");
    for (const char* link : {"extends", "use"}) {
        if (!node.contains(link)) continue;
        const std::string name = node[link].is_string() ? node[link].get<std::string>() : "";
        // A copy, since the parsed document is shared by all templates that use it.
        Json base = *FindParsed(name);
        try {
            Expand(base, depth + 1);
        } catch (const std::exception& error) {
            Fail(Text(name, ": ", error.what()));  // the way to the template that is at fault
        }
        // Removed before the merge, or it would be copied into the result and could be followed
        // again. The node's own "set" does pass through the merge and is applied below, after the
        // base has already used up its own.
        node.erase(link);
        Merge(base, node);
        node = std::move(base);
    }
    if (node.contains("children")) {
        for (Json& child : node["children"]) Expand(child, depth + 1);
    }
    if (!node.contains("set")) return;
    const Json changes = node["set"];
    node.erase("set");
    for (const auto& [target, value] : changes.items()) SetField(node, target, value);
}

}  // namespace

namespace Template {

void SetFolder(std::string newFolder) {
    folder = std::move(newFolder);
    // Both caches are keyed by names relative to the folder, so they mean nothing in a new one.
    readLately.clear();
    parsed.clear();
}
const std::string& Folder() { return folder; }

void ReadAhead() {
    static std::future<void> reading;  // the end of the program waits for it
    // Assigning to a future from std::async waits for the task it held, so a second call returns
    // only after the first reading has ended.
    reading = std::async(std::launch::async, [] {
        // With an error code a missing folder gives an empty walk instead of an exception.
        std::error_code missing;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder, missing)) {
            const std::filesystem::path name = file.path().lexically_relative(folder);
            if (name.extension() != ".json") continue;
            try {
                // "ui/button.json" becomes "ui/button", with forward slashes on every platform, to
                // match the names by which templates ask for each other.
                FindParsed((name.parent_path() / name.stem()).generic_string());
            } catch (const std::exception&) {
                continue;  // whoever needs it says so
            }
        }
    });
}

Json Read(std::string_view name) {
    Json document = *FindParsed(name);
    try {
        Expand(document, 0);
    } catch (const std::exception& error) {
        Fail(Text("template \"", name, "\": ", error.what()));
    }
    return document;
}

Object* Make(std::string_view name, Object* parent) {
    try {
        auto found = readLately.find(name);
        if (found == readLately.end()) {
            // The cache is emptied as a whole: the 25th name finds 24 kept and starts afresh. The
            // iterator is dead after that, but the next line replaces it.
            if (readLately.size() == mostKept) readLately.clear();
            found = readLately.emplace(name, std::make_shared<const Json>(Read(name))).first;
        }
        // Holds the document while objects are made from it, even if a nested Make empties the
        // cache meanwhile.
        const std::shared_ptr<const Json> document = found->second;
        return MakeFrom(*document, name, parent);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

Object* MakeFrom(const Json& document, std::string_view source, Object* parent) {
    TemplateMaker maker(document, parent);
    Object& made = maker.MakeAll();
    // Faults do not stop the making: they are reported once everything is made, and the object is
    // returned all the same.
    maker.ReportFaults(source);
    return &made;
}

// Makes the whole template and destroys it at once, as some faults show only in the making. If it
// cannot be read at all, that error is the single entry.
std::vector<std::string> FindFaults(std::string_view name) {
    try {
        const Json document = Read(name);
        TemplateMaker maker(document);
        maker.MakeAll().DestroyNow();
        return maker.Faults();
    } catch (const std::exception& error) {
        return {error.what()};
    }
}

}  // namespace Template
