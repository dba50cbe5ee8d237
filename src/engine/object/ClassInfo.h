// What the engine knows of a component class: how to make one, its fields and its named handlers.
// Templates, copies and messages by name rest on it.
//
//     void ScorePopup::Describe(Class<ScorePopup>& c) {
//         c.Field("fadeSpeed", &ScorePopup::fadeSpeed);
//         c.Handler("OnClickMsg", &ScorePopup::OnClickMsg);
//     }
//     REGISTER(ScorePopup);
//
// Describe is a static member, so it reaches private fields. A derived class takes over what its base
// describes with c.Include<Base>().
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/object/Component.h"
#include "engine/object/FieldAccess.h"
#include "engine/object/Handle.h"

// What can travel with a message to a named handler.
struct Argument {
    std::string text;
    float number = 0;
    Handle<Object> object;
};

class ClassInfo {
  public:
    const std::string& Name() const { return name; }
    std::unique_ptr<Component> Make() const { return make(); }
    bool IsAbstract() const { return !make; }

    const FieldAccess* FindField(std::string_view fieldName) const;
    const std::vector<std::shared_ptr<const FieldAccess>>& Fields() const { return fields; }
    bool HasHandler(std::string_view handler) const;
    bool Call(Component& component, std::string_view handler, const Argument& argument) const;

    // Only classes that override a per-frame step are stepped.
    bool updates = false;
    bool updatesLate = false;
    bool updatesFixed = false;

    static const ClassInfo* Find(std::string_view className);
    static std::vector<const ClassInfo*> All();
    static std::string NameOf(const std::type_info& type);

  private:
    template <class T>
    friend class Class;
    template <class T>
    friend struct Registered;
    template <class T>
    friend ClassInfo& ClassOf();

    struct NamedHandler {
        std::string name;
        std::function<void(Component&, const Argument&)> call;
    };
    static ClassInfo& New(const std::type_info& type);
    void Register(std::string_view className);
    void Include(const ClassInfo& base);
    template <class Value>
    void AddField(const char* fieldName, Value Component::*member);
    void AddHandler(const char* handler, void (Component::*method)());
    void AddHandler(const char* handler, void (Component::*method)(const Argument&));
    void AddHandler(const char* handler, void (Component::*method)(const std::string&));
    void AddHandler(const char* handler, void (Component::*method)(float));
    void AddHandler(const char* handler, void (Component::*method)(Object*));
    void AddHandler(NamedHandler handler);  // one of the same name is replaced

    const std::type_info* type = nullptr;
    std::string name;
    std::unique_ptr<Component> (*make)() = nullptr;
    std::vector<std::shared_ptr<const FieldAccess>> fields;
    std::vector<NamedHandler> handlers;
};

template <class Value>
void ClassInfo::AddField(const char* fieldName, Value Component::*member) {
    fields.push_back(std::make_shared<MemberField<Component, Value>>(fieldName, member));
}
// What most fields are is compiled once.
extern template void ClassInfo::AddField(const char*, bool Component::*);
extern template void ClassInfo::AddField(const char*, int Component::*);
extern template void ClassInfo::AddField(const char*, float Component::*);
extern template void ClassInfo::AddField(const char*, std::string Component::*);
extern template void ClassInfo::AddField(const char*, Vec2 Component::*);
extern template void ClassInfo::AddField(const char*, Color Component::*);
extern template void ClassInfo::AddField(const char*, Handle<Object> Component::*);

template <class T>
ClassInfo& ClassOf();

// Members are kept as if they were Component's: what reads and calls them needn't be compiled for each class.
template <class T>
class Class {
  public:
    explicit Class(ClassInfo& classInfo) : info(classInfo) {}

    template <class Owner, class Value>
    void Field(const char* name, Value Owner::*member) {
        if constexpr (std::is_base_of_v<Component, Owner>) {
            info.AddField(name, static_cast<Value Component::*>(member));
        } else {  // T inherits it from something that is no component
            info.fields.push_back(std::make_shared<MemberField<T, Value>>(name, member));
        }
    }

    // The method takes nothing, or of the Argument: all, its text, its number or its object.
    template <class Owner, class... What>
    void Handler(const char* name, void (Owner::*method)(What...)) {
        info.AddHandler(name, static_cast<void (Component::*)(What...)>(method));
    }

    template <class Base>
    void Include() {
        info.Include(ClassOf<Base>());
    }

  private:
    ClassInfo& info;
};

template <class T>
ClassInfo& ClassOf() {
    static ClassInfo& info = []() -> ClassInfo& {
        ClassInfo& made = ClassInfo::New(typeid(T));
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>) {
            made.make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
        }
        // The type of a member that T inherits unchanged names the class that declares it.
        made.updates = !std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>;
        made.updatesLate = !std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>;
        made.updatesFixed = !std::is_same_v<decltype(&T::OnFixedUpdate), void (Component::*)()>;
        if constexpr (requires(Class<T> & description) { T::Describe(description); }) {
            Class<T> description(made);
            T::Describe(description);
        }
        return made;
    }();
    return info;
}

// Gives a class the name that templates use, as soon as the program starts.
template <class T>
struct Registered {
    explicit Registered(std::string_view name) { ClassOf<T>().Register(name); }
};
#define REGISTER(Class) static const Registered<Class> registered##Class(#Class)
