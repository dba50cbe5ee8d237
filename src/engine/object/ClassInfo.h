// What the engine knows of a component class: how to make one, its fields and its named handlers.
// Templates, copies and messages by name rest on it.
//
//     void ScorePopup::Describe(Class<ScorePopup>& c) {
//         c.Field("fadeSpeed", &ScorePopup::fadeSpeed);
//         c.Handler("OnClickMsg", &ScorePopup::OnClickMsg);
//     }
//     static const Registered<ScorePopup> registered("ScorePopup");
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
    void Register(std::string_view className);
    void AddHandler(NamedHandler handler);  // one of the same name is replaced

    std::string name;
    std::unique_ptr<Component> (*make)() = nullptr;
    std::vector<std::shared_ptr<const FieldAccess>> fields;
    std::vector<NamedHandler> handlers;
};

template <class T>
ClassInfo& ClassOf();

template <class T>
class Class {
  public:
    explicit Class(ClassInfo& classInfo) : info(classInfo) {}

    template <class Owner, class Value>
    void Field(std::string name, Value Owner::*member) {
        info.fields.push_back(std::make_shared<MemberField<T, Owner, Value>>(std::move(name), member));
    }

    template <class Owner>
    void Handler(std::string name, void (Owner::*method)()) {
        Add(std::move(name), [method](T& component, const Argument&) { (component.*method)(); });
    }
    template <class Owner>
    void Handler(std::string name, void (Owner::*method)(const Argument&)) {
        Add(std::move(name), [method](T& component, const Argument& argument) { (component.*method)(argument); });
    }
    template <class Owner>
    void Handler(std::string name, void (Owner::*method)(const std::string&)) {
        Add(std::move(name), [method](T& component, const Argument& argument) { (component.*method)(argument.text); });
    }
    template <class Owner>
    void Handler(std::string name, void (Owner::*method)(float)) {
        Add(std::move(name),
            [method](T& component, const Argument& argument) { (component.*method)(argument.number); });
    }
    template <class Owner>
    void Handler(std::string name, void (Owner::*method)(Object*)) {
        Add(std::move(name),
            [method](T& component, const Argument& argument) { (component.*method)(argument.object.Get()); });
    }

    template <class Base>
    void Include() {
        const ClassInfo& base = ClassOf<Base>();
        info.fields.insert(info.fields.end(), base.fields.begin(), base.fields.end());
        for (const auto& handler : base.handlers) info.AddHandler(handler);
    }

  private:
    template <class Call>
    void Add(std::string name, Call call) {
        info.AddHandler({std::move(name), [call](Component& component, const Argument& argument) {
                             call(static_cast<T&>(component), argument);
                         }});
    }

    ClassInfo& info;
};

template <class T>
ClassInfo& ClassOf() {
    static ClassInfo& info = []() -> ClassInfo& {
        static ClassInfo made;
        made.name = typeid(T).name();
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

// Gives a class the name that templates use.
template <class T>
struct Registered {
    explicit Registered(std::string_view name) { ClassOf<T>().Register(name); }
};
