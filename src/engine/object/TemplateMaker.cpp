/*
 * Turns a parsed JSON document into a tree of inactive objects in two phases, cut into steps so
 * that the work can be spread over frames. MakeObject takes nodes from a stack, adds their
 * components and pushes their children, while the components' JSON is only noted in a list. Once
 * the stack is empty, Fill goes through that list from front to back. A member or field that does
 * not fit becomes a text in a list of faults, and the work goes on.
 */
#include "engine/object/TemplateMaker.h"

#include <algorithm>
#include <array>
#include <limits>
#include <nlohmann/json.hpp>
#include <ranges>

#include "engine/base/Log.h"

TemplateMaker::TemplateMaker(const Json& document, Object* parent) : nodes{{&document, parent}} {}

bool TemplateMaker::Make(int steps) {
    for (; steps > 0; --steps) {
        if (!nodes.empty()) {
            // Copied out before the pop, because MakeObject pushes children onto the same vector
            // and may move its storage.
            const Node next = nodes.back();
            nodes.pop_back();
            MakeObject(next);
        } else if (filled < fields.size()) {
            Fill(fields[filled++]);
        } else {
            return false;
        }
    }
    return true;
}

Object& TemplateMaker::MakeAll() {
    Make(std::numeric_limits<int>::max());
    // The constructor queued one node, so root is set by the first step at the latest.
    return *root;
}

void TemplateMaker::ReportFaults(std::string_view source) const {
    for (const std::string& fault : faults) Log::Error("template \"", source, "\", ", fault);
}

void TemplateMaker::MakeObject(Node node) {
    const Json& json = *node.json;
    Object& object = Object::CreateInactive(ReadMember<std::string>(json, "name", "object"), node.parent);
    object.SetTag(ReadMember<std::string>(json, "tag", ""));
    object.SetPosition(ReadMember(json, "position", Vec2{}));
    object.SetRotation(ReadMember(json, "rotation", 0.0f));
    const auto scale = json.find("scale");
    // A single number counts for both axes: 2 becomes {2, 2}.
    const bool isUniform = scale != json.end() && scale->is_number();
    object.SetScale(isUniform ? Vec2{*scale, *scale} : ReadMember(json, "scale", Vec2{1, 1}));
    for (const auto& [member, value] : json.items()) {
        constexpr std::array known = {"name",  "tag",    "position",   "rotation",
                                      "scale", "active", "components", "children"};
        if (std::ranges::find(known, member) == known.end()) {
            faults.push_back(Text("\"", object.Path(), "\": there is no member \"", member, "\""));
        }
    }
    // The root waits for whoever wanted the tree; all others are switched on with it.
    if (root) object.SetActive(ReadMember(json, "active", true));
    if (!root) root = &object;

    if (const auto components = json.find("components"); components != json.end()) {
        for (const Json& component : *components) AddComponent(object, component);
    }
    if (const auto children = json.find("children"); children != json.end()) {
        // Pushed from last to first, so that the first child is on top: for A and B the stack ends
        // in B, A, and A's own children are made before B.
        for (std::size_t i = children->size(); i-- > 0;) nodes.push_back({&(*children)[i], &object});
    }
}

void TemplateMaker::AddComponent(Object& object, const Json& component) {
    const std::string type = component.is_object() ? component.value("type", "") : "";
    const ClassInfo* info = ClassInfo::Find(type);
    if (!info || info->IsAbstract()) {
        faults.push_back(Text("\"", object.Path(), "\": there is no component class \"", type, "\""));
        return;
    }
    fields.push_back({&object.Add(*info), &component});
}

void TemplateMaker::Fill(const Fields& filledNow) {
    Component& component = *filledNow.component;
    for (const auto& [name, value] : filledNow.json->items()) {
        if (name == "type") continue;
        // A new context for each field, so that no error text is carried over to the next.
        FieldContext context{root, &component.Host(), ""};
        const FieldAccess* field = component.Info().FindField(name);
        if (!field) context.Fail("there is no such field");
        if (field && field->Read(value, component, context)) continue;
        faults.push_back(
            Text("\"", component.Host().Path(), "\", ", component.Info().Name(), ".", name, ": ", context.error));
    }
}

// An absent member gives the default passed in, without a fault. One that does not fit is noted,
// and the caller gets the value as Read left it.
template <class T>
T TemplateMaker::ReadMember(const Json& node, const char* name, T value) {
    const auto found = node.find(name);
    if (found == node.end()) return value;
    FieldContext context;
    if (!FieldValue::Read(*found, value, context)) faults.push_back(Text("\"", name, "\": ", context.error));
    return value;
}
