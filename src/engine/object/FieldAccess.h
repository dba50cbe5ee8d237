// Reads the fields of components from JSON and copies them between components.
// A field can be a bool, a number, a text, a Vec2, a Color, an enumeration, a handle, a vector of these,
// or a record that lists its own members:
//
//     struct Step { std::string key; float seconds = 1; };
//     void DescribeRecord(auto& r, Step& s) { r("key", s.key); r("seconds", s.seconds); }
//
// An enumeration is read by name where its members have names (engine/base/EnumNames.h), else by number.
#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/base/Geometry.h"
#include "engine/base/Json.h"
#include "engine/object/Handle.h"

class Component;
class Object;

// Where references are looked up: "panel/title" below the own object, or below the nearest one above it that has
// such a child, so that shared parts find their own. "" is the template's root, "." the own object.
struct FieldContext {
    Object* root = nullptr;
    Object* own = nullptr;
    std::string error;  // of the first value that does not fit

    bool Fail(const std::string& reason);
    Object* Find(const std::string& path);
};

// From the originals in a copied tree to their copies.
using CopyMap = std::unordered_map<const Tracked*, Tracked*>;

namespace FieldValue {

bool Read(const Json& json, bool& value, FieldContext& context);
bool Read(const Json& json, int& value, FieldContext& context);
bool Read(const Json& json, float& value, FieldContext& context);
bool Read(const Json& json, std::string& value, FieldContext& context);
bool Read(const Json& json, Vec2& value, FieldContext& context);   // [x, y]
bool Read(const Json& json, Color& value, FieldContext& context);  // "#rrggbb" or "#rrggbbaa"

bool IsArray(const Json& json);
std::size_t Count(const Json& json);
const Json& Item(const Json& json, std::size_t index);
const Json* Member(const Json& json, const char* name);  // none where it misses
bool CheckMembers(const Json& json, const std::vector<std::string_view>& known, FieldContext& context);
bool IsText(const Json& json, std::string_view text);
Component* FindComponent(Object& object, bool (*matches)(const Component&));

template <class T>
struct IsHandle : std::false_type {};
template <class T>
struct IsHandle<Handle<T>> : std::true_type {
    using Target = T;
};
template <class T>
struct IsVector : std::false_type {};
template <class T>
struct IsVector<std::vector<T>> : std::true_type {};

struct AnyVisitor {
    template <class Value>
    void operator()(const char*, Value&) const {}
};
template <class T>
concept Record = requires(T& value, AnyVisitor& visitor) {
    DescribeRecord(visitor, value);
};

template <class T>
bool ReadAny(const Json& json, T& value, FieldContext& context) {
    if constexpr (IsVector<T>::value) {
        if (!IsArray(json)) return context.Fail("a list is needed");
        value.clear();
        for (std::size_t i = 0; i < Count(json); ++i) {
            typename T::value_type item{};
            if (!ReadAny(Item(json, i), item, context)) return false;
            value.push_back(std::move(item));
        }
        return true;
    } else if constexpr (IsHandle<T>::value) {
        using Target = typename IsHandle<T>::Target;
        std::string path;
        if (!Read(json, path, context)) return false;
        Object* object = context.Find(path);
        if (!object) return false;
        if constexpr (std::is_same_v<Target, Object>) {
            value = object;
        } else {
            Component* found = FindComponent(
                *object, [](const Component& component) { return dynamic_cast<const Target*>(&component) != nullptr; });
            if (!found) return context.Fail("\"" + path + "\" has no such component");
            value = static_cast<Target*>(found);
        }
        return true;
    } else if constexpr (NamedEnum<T>) {
        std::string names;
        for (const auto& member : enumMembers<T>) {
            if (IsText(json, member.name)) {
                value = member.value;
                return true;
            }
            names.append(names.empty() ? "" : ", ").append(member.name);
        }
        return context.Fail("one of these is needed: " + names);
    } else if constexpr (std::is_enum_v<T>) {
        int number = 0;
        if (!Read(json, number, context)) return false;
        value = static_cast<T>(number);
        return true;
    } else if constexpr (Record<T>) {
        bool isRead = true;
        std::vector<std::string_view> known;
        auto visitor = [&](const char* name, auto& member) {
            known.push_back(name);
            const Json* found = Member(json, name);
            if (isRead && found) isRead = ReadAny(*found, member, context);
        };
        DescribeRecord(visitor, value);
        return isRead && CheckMembers(json, known, context);
    } else {
        return Read(json, value, context);
    }
}

template <class T>
void Remap(T& value, const CopyMap& copies) {
    if constexpr (IsVector<T>::value) {
        if constexpr (!std::is_same_v<T, std::vector<bool>>) {
            for (auto& item : value) Remap(item, copies);
        }
    } else if constexpr (IsHandle<T>::value) {
        using Target = typename IsHandle<T>::Target;
        const auto copy = copies.find(value.Get());
        if (copy != copies.end()) value = static_cast<Target*>(copy->second);
    } else if constexpr (Record<T>) {
        auto visitor = [&copies](const char*, auto& member) { Remap(member, copies); };
        DescribeRecord(visitor, value);
    }
}

}  // namespace FieldValue

class FieldAccess {
  public:
    explicit FieldAccess(std::string fieldName) : name(std::move(fieldName)) {}
    virtual ~FieldAccess() = default;

    virtual bool Read(const Json& json, Component& component, FieldContext& context) const = 0;
    virtual void Copy(const Component& from, Component& to, const CopyMap& copies) const = 0;

    const std::string name;
};

template <class Owner, class Value>
class MemberField final : public FieldAccess {
  public:
    MemberField(std::string fieldName, Value Owner::*fieldMember)
        : FieldAccess(std::move(fieldName)), member(fieldMember) {}

    bool Read(const Json& json, Component& component, FieldContext& context) const override {
        return FieldValue::ReadAny(json, static_cast<Owner&>(component).*member, context);
    }
    void Copy(const Component& from, Component& to, const CopyMap& copies) const override {
        Value& target = static_cast<Owner&>(to).*member;
        target = static_cast<const Owner&>(from).*member;
        FieldValue::Remap(target, copies);
    }

  private:
    Value Owner::*member;
};
