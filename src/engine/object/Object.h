// A named thing in the tree: a place, a switch and its components.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"
#include "engine/object/Handle.h"

enum class Keep { LocalPlace, WorldPlace };
enum class Search { Active, All };

class Object final : public Tracked {
  public:
    // A new object is active. Without a parent it belongs to the current scene.
    static Object& Create(std::string name, Object* parent = nullptr);
    // Inactive, so that components can be added and set before any of them wakes.
    static Object& CreateInactive(std::string name, Object* parent = nullptr);
    ~Object() override;

    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }
    std::string Path() const;  // "root/child/name", for messages
    const std::string& Tag() const { return tag; }
    void SetTag(std::string newTag) { tag = std::move(newTag); }

    // The tree.
    Object* Parent() const { return parent; }
    std::span<Object* const> Children() const { return children; }
    void SetParent(Object* newParent, Keep keep = Keep::LocalPlace);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsWithin(const Object& ancestor) const;
    Object* FindChild(std::string_view path) const;  // "panel/title", also inactive ones
    Object* FindDeep(std::string_view childName) const;

    // The switch. Enable and disable steps run before this returns.
    bool IsActiveSelf() const { return isActiveSelf; }
    bool IsActive() const { return isActive; }  // itself and all above it
    void SetActive(bool active);

    // Takes effect at the end of the frame; handles read as empty from now on.
    void Destroy();
    // At once, for what must be gone before the next line runs. Never from one of its own steps.
    void DestroyNow();
    bool IsDestroyed() const { return isDestroyed; }
    // Outlives changes of scene.
    void Persist();

    // The place within the parent. Angles are degrees, counter-clockwise.
    Vec2 Position() const { return position; }
    float Rotation() const { return rotation; }
    Vec2 Scale() const { return scale; }
    void SetPosition(Vec2 value);
    void SetRotation(float degrees);
    void SetScale(Vec2 value);
    void SetScale(float value) { SetScale(Vec2{value, value}); }
    const Affine& WorldTransform() const;
    Vec2 WorldPosition() const;
    float WorldRotation() const;
    void SetWorldPosition(Vec2 value);
    Vec2 ToLocal(Vec2 worldPoint) const { return WorldTransform().Inverse() * worldPoint; }
    Vec2 ToWorld(Vec2 localPoint) const { return WorldTransform() * localPoint; }

    // Components. On an active object the creation and enable steps run before Add returns.
    template <class T>
    T& Add() {
        auto component = std::make_unique<T>();
        T& added = *component;
        Attach(std::move(component), ClassOf<T>());
        return added;
    }
    Component& Add(const ClassInfo& type);
    std::span<const std::unique_ptr<Component>> Components() const { return components; }

    template <class T>
    T* Get() const {
        for (const auto& component : components) {
            if (component->isDestroyed) continue;
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    template <class T>
    T* GetInChildren(Search search = Search::Active) const;
    template <class T>
    std::vector<T*> GetAllInChildren(Search search = Search::Active) const;
    template <class T>
    T* GetInParents() const;

    // Calls the handler of that name on each component that has one; says whether any had.
    bool Send(std::string_view handler, const Argument& argument = {});
    // The same over the whole tree below, as it stands at the call.
    void Broadcast(std::string_view handler, const Argument& argument = {});

    // A deep copy of the present state; references within the tree point into the copy.
    Object& Copy(Object* newParent = nullptr, bool active = true) const;

  private:
    friend class Component;
    friend class World;

    explicit Object(std::string objectName) : name(std::move(objectName)) {}
    static Object& Make(std::string name, Object* parent, bool active);
    Object& CopyTree(Object* newParent, CopyMap& copies) const;
    void Attach(std::unique_ptr<Component> component, const ClassInfo& info);
    void Detach(Component& component);
    void Link(Object* newParent);
    void Unlink();
    void FollowParent();  // becomes active or inactive with what is above
    void Wake();
    void Sleep();
    void WakeComponents();
    void ForgetTree();
    void EndComponents();
    void MarkMoved();
    template <class Visitor>
    bool Visit(Search search, const Visitor& visit) const;

    std::string name;
    std::string tag;
    Object* parent = nullptr;
    std::vector<Object*> children;
    std::vector<std::unique_ptr<Component>> components;
    Vec2 position;
    Vec2 scale{1, 1};
    float rotation = 0;
    mutable Affine world;
    mutable bool isWorldKnown = false;
    bool isActiveSelf = true;
    bool isActive = false;
    bool isDestroyed = false;
};

// In tree order; a visitor that returns true stops the walk.
template <class Visitor>
bool Object::Visit(Search search, const Visitor& visit) const {
    if (isDestroyed || (search == Search::Active && !isActive)) return false;
    if (visit(*this)) return true;
    for (const Object* child : children) {
        if (child->Visit(search, visit)) return true;
    }
    return false;
}

template <class T>
T* Object::GetInChildren(Search search) const {
    T* found = nullptr;
    Visit(search, [&found](const Object& object) { return (found = object.Get<T>()) != nullptr; });
    return found;
}

template <class T>
std::vector<T*> Object::GetAllInChildren(Search search) const {
    std::vector<T*> found;
    Visit(search, [&found](const Object& object) {
        for (const auto& component : object.components) {
            if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        }
        return false;
    });
    return found;
}

template <class T>
T* Object::GetInParents() const {
    for (const Object* object = this; object; object = object->parent) {
        if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
}
