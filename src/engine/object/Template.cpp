#include "engine/object/Template.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/object/World.h"

namespace {

std::string folder = "assets/templates";

// What was made lately: on a map many are made by the dozen.
std::map<std::string, std::shared_ptr<const Json>, std::less<>> readLately;
constexpr std::size_t mostKept = 24;

constexpr int deepestNesting = 32;  // of templates within templates: more is a circle

[[noreturn]] void Fail(const std::string& reason) { throw std::runtime_error(reason); }

Json ParseFile(std::string_view name) {
    const bool leavesFolder = name.find("..") != std::string_view::npos || name.starts_with('/');
    if (leavesFolder) Fail(Text("template \"", name, "\" lies outside the templates' folder"));
    const std::string path = Text(folder, "/", name, ".json");
    std::ifstream file(path);
    if (!file) Fail(Text(path, ": no such file"));
    try {
        Json document = Json::parse(file);
        if (!document.is_object()) Fail(Text(path, ": an object { } is needed"));
        return document;
    } catch (const Json::parse_error& error) {
        Fail(Text(path, ": ", error.what()));
    }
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
        return slash == std::string_view::npos ? &child : FindNode(child, path.substr(slash + 1));
    }
    return nullptr;
}

// "panel/title.text" or "panel/title.Label.text"; the object's own members too: "panel.active".
void SetField(Json& node, const std::string& target, const Json& value) {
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
        if (type.empty() && field == own) {
            (*object)[field] = value;
            return;
        }
    }
    if (object->contains("components")) {
        for (Json& component : (*object)["components"]) {
            const std::string componentType = component.value("type", "");
            const ClassInfo* info = ClassInfo::Find(componentType);
            if (!type.empty() ? componentType == type : info && info->FindField(field)) {
                component[field] = value;
                return;
            }
        }
    }
    Fail(Text("\"set\" names \"", target, "\", but no component has such a field"));
}

void Expand(Json& node, int depth) {
    if (!node.is_object()) Fail("an object { } is needed");
    if (depth > deepestNesting) Fail("templates use each other in a circle");
    for (const char* link : {"extends", "use"}) {
        if (!node.contains(link)) continue;
        const std::string name = node[link].is_string() ? node[link].get<std::string>() : "";
        Json base = ParseFile(name);
        try {
            Expand(base, depth + 1);
        } catch (const std::exception& error) {
            Fail(Text(name, ": ", error.what()));  // the way to the template that is at fault
        }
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

// Makes objects and components first and fills fields afterwards, so that references find their targets.
class Maker {
  public:
    explicit Maker(std::vector<std::string>& foundFaults) : faults(foundFaults) {}

    Object& Make(const Json& node, Object* parent) {
        Object& root = MakeTree(node, parent);
        for (const auto& [component, fields] : pending) Fill(*component, *fields, root);
        return root;
    }

  private:
    Object& MakeTree(const Json& node, Object* parent) {
        Object& object = Object::CreateInactive(ReadMember<std::string>(node, "name", "object"), parent);
        const std::string place = object.Path();
        object.SetTag(ReadMember<std::string>(node, "tag", ""));
        object.SetPosition(ReadMember(node, "position", Vec2{}));
        object.SetRotation(ReadMember(node, "rotation", 0.0f));
        const bool isUniform = node.contains("scale") && node["scale"].is_number();
        object.SetScale(isUniform ? Vec2{node["scale"], node["scale"]} : ReadMember(node, "scale", Vec2{1, 1}));
        for (const auto& [member, value] : node.items()) {
            constexpr std::array known = {"name",  "tag",    "position",   "rotation",
                                          "scale", "active", "components", "children"};
            if (std::ranges::find(known, member) == known.end()) {
                faults.push_back(Text("\"", place, "\": there is no member \"", member, "\""));
            }
        }
        if (node.contains("components")) {
            for (const Json& component : node["components"]) AddComponent(object, component);
        }
        if (node.contains("children")) {
            for (const Json& child : node["children"]) {
                Object& made = MakeTree(child, &object);
                made.SetActive(ReadMember(child, "active", true));
            }
        }
        return object;
    }

    void AddComponent(Object& object, const Json& component) {
        const std::string type = component.is_object() ? component.value("type", "") : "";
        const ClassInfo* info = ClassInfo::Find(type);
        if (!info || info->IsAbstract()) {
            faults.push_back(Text("\"", object.Path(), "\": there is no component class \"", type, "\""));
            return;
        }
        pending.emplace_back(&object.Add(*info), &component);
    }

    void Fill(Component& component, const Json& fields, Object& root) {
        for (const auto& [name, value] : fields.items()) {
            if (name == "type") continue;
            FieldContext context{&root, &component.Host(), ""};
            const FieldAccess* field = component.Info().FindField(name);
            if (!field) context.Fail("there is no such field");
            if (field && field->Read(value, component, context)) continue;
            faults.push_back(
                Text("\"", component.Host().Path(), "\", ", component.Info().Name(), ".", name, ": ", context.error));
        }
    }

    template <class T>
    T ReadMember(const Json& node, const char* name, T value) {
        if (!node.contains(name)) return value;
        FieldContext context;
        if (!FieldValue::Read(node[name], value, context)) faults.push_back(Text("\"", name, "\": ", context.error));
        return value;
    }

    std::vector<std::string>& faults;
    std::vector<std::pair<Component*, const Json*>> pending;
};

}  // namespace

namespace Template {

void SetFolder(std::string newFolder) {
    folder = std::move(newFolder);
    readLately.clear();
}
const std::string& Folder() { return folder; }

Json Read(std::string_view name) {
    Json document = ParseFile(name);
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
            if (readLately.size() == mostKept) readLately.clear();
            found = readLately.emplace(name, std::make_shared<const Json>(Read(name))).first;
        }
        const std::shared_ptr<const Json> document = found->second;
        return MakeFrom(*document, name, parent);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

Object* MakeFrom(const Json& document, std::string_view source, Object* parent) {
    std::vector<std::string> faults;
    Object& made = Maker(faults).Make(document, parent);
    for (const std::string& fault : faults) Log::Error("template \"", source, "\", ", fault);
    return &made;
}

std::vector<std::string> FindFaults(std::string_view name) {
    std::vector<std::string> faults;
    try {
        const Json document = Read(name);
        Maker(faults).Make(document, nullptr).DestroyNow();
    } catch (const std::exception& error) {
        faults.emplace_back(error.what());
    }
    return faults;
}

}  // namespace Template
