/*
 * Keeps the tree of objects and carries activity, transforms, messages and destruction through it.
 * An object is awake only while its own switch and its parent are on; FollowParent compares that
 * with the present state and runs Wake or Sleep on a difference. Callbacks run in the middle of
 * these walks and may change the tree, so loops go by index and check the state again, and
 * Broadcast holds handles. World transforms are computed on demand and marked stale downwards.
 * Ending has two stages: handles go empty first, memory is freed later.
 */
#include "engine/object/Object.h"

#include <algorithm>
#include <numbers>

#include "engine/object/Guarded.h"
#include "engine/object/World.h"

Object& Object::Create(std::string name, Object* parent) { return Make(std::move(name), parent, true); }
Object& Object::CreateInactive(std::string name, Object* parent) { return Make(std::move(name), parent, false); }

Object& Object::Make(std::string name, Object* parent, bool active) {
    Object* object = new Object(std::move(name));
    object->isActiveSelf = active;
    // The link comes before FollowParent, which reads the parent's state: an object made below a
    // sleeping parent stays asleep although its own switch is on.
    object->Link(parent ? parent : &World::SceneRoot());
    object->FollowParent();
    return *object;
}

// Each child's destructor unlinks it from this list, which is what brings the loop to its end.
Object::~Object() {
    while (!children.empty()) delete children.back();
    World::Forget(*this);
    Unlink();
}

// The topmost object is left out of the path: title in panel below the scene's root reads
// "panel/title".
std::string Object::Path() const { return parent && parent->parent ? parent->Path() + "/" + name : name; }

// ---- the tree

void Object::Link(Object* newParent) {
    parent = newParent;
    if (parent) parent->children.push_back(this);
    World::MarkChanged();
    MarkMoved();
}

void Object::Unlink() {
    if (parent) std::erase(parent->children, this);
    World::MarkChanged();
    parent = nullptr;
}

void Object::SetParent(Object* newParent, Keep keep) {
    if (!newParent) newParent = &World::SceneRoot();
    // IsWithin counts the object itself, so neither it nor anything below it can become its
    // parent; that would close the tree into a circle.
    if (newParent == parent || newParent->IsWithin(*this)) return;
    // Must be taken before Unlink and Link, which change the parent it is computed from.
    const Affine before = keep == Keep::WorldPlace ? WorldTransform() : Affine{};
    Unlink();
    Link(newParent);
    if (keep == Keep::WorldPlace) {
        // Splits the new local matrix into the three stored parts. The length of (a, b) is the x
        // scale and its angle the rotation; determinant / width is the y scale, negative where
        // mirrored. With a = 0, b = 2, c = -3, d = 0 the width is 2, the rotation 90 and the y
        // scale 6 / 2 = 3. A width of 0 would divide by zero, hence the exception.
        const Affine local = newParent->WorldTransform().Inverse() * before;
        const float width = std::hypot(local.a, local.b);
        position = {local.x0, local.y0};
        rotation = std::atan2(local.b, local.a) * 180 / std::numbers::pi_v<float>;
        scale = {width, width == 0 ? 0 : (local.a * local.d - local.b * local.c) / width};
        MarkMoved();
    }
    FollowParent();
    Broadcast("ParentHasChanged");
}

int Object::SiblingIndex() const {
    return parent ? static_cast<int>(std::ranges::find(parent->children, this) - parent->children.begin()) : 0;
}

void Object::SetSiblingIndex(int index) {
    if (!parent) return;
    std::vector<Object*>& siblings = parent->children;
    std::erase(siblings, this);
    // The object is already out of the list here, so the upper limit is the end: among three
    // siblings, index 9 becomes 2.
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
    World::MarkChanged();
}

bool Object::IsWithin(const Object& ancestor) const {
    for (const Object* object = this; object; object = object->parent) {
        if (object == &ancestor) return true;
    }
    return false;
}

Object* Object::FindChild(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (Object* child : children) {
        if (child->isDestroyed || child->name != first) continue;
        if (slash == std::string_view::npos) return child;
        // Where several children share a name, the next one is tried if the rest of the path is
        // not found below this one.
        if (Object* found = child->FindChild(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Object* Object::FindDeep(std::string_view childName) const {
    const Object* found = nullptr;
    Visit(Search::All, [&](const Object& object) {
        if (&object == this || object.name != childName) return false;
        found = &object;
        return true;
    });
    return const_cast<Object*>(found);
}

void Object::Persist() { SetParent(&World::PersistentRoot()); }

// ---- the switch

void Object::SetActive(bool active) {
    isActiveSelf = active;
    FollowParent();
}

void Object::FollowParent() {
    const bool shouldBeActive = isActiveSelf && (!parent || parent->isActive);
    if (shouldBeActive == isActive) return;
    shouldBeActive ? Wake() : Sleep();
}

void Object::Wake() {
    if (isDestroyed) return;
    // Set before any callback runs, so that components and children added by one find an active
    // object and wake at once.
    isActive = true;
    WakeComponents();
    // Callbacks may add, move or hide children: look again until all that should be awake are.
    for (std::size_t i = 0; isActive && i < children.size(); ++i) {
        Object* child = children[i];
        if (child->isActive || !child->isActiveSelf) continue;
        child->Wake();
        // The -1 wraps to 0 at the loop's ++i. Starting over repeats no work, as children already
        // awake are skipped.
        if (i >= children.size() || children[i] != child) i = static_cast<std::size_t>(-1);
    }
}

// All are created even where one of them hides the object: it begins active so that they hear messages.
void Object::WakeComponents() {
    for (std::size_t i = 0; i < components.size(); ++i) components[i]->Create();
    for (std::size_t i = 0; isActive && !isDestroyed && i < components.size(); ++i) {
        if (components[i]->isEnabled) components[i]->Switch(true);
    }
}

void Object::Sleep() {
    isActive = false;
    for (std::size_t i = 0; i < components.size(); ++i) {
        components[i]->StopAll();
        components[i]->Switch(false);
    }
    // Stops as soon as a callback has switched this object on again; the children then belong to
    // that newer Wake.
    for (std::size_t i = 0; !isActive && i < children.size(); ++i) {
        Object* child = children[i];
        if (!child->isActive) continue;
        child->Sleep();
        if (i >= children.size() || children[i] != child) i = static_cast<std::size_t>(-1);  // it has moved away
    }
}

// ---- the end

// What is left of it until the end of the frame takes no more steps: its own handles read as empty, too.
void Object::ForgetTree() {
    isDestroyed = true;
    Forget();
    for (const auto& component : components) {
        component->isDestroyed = true;
        component->Forget();
        component->StopAll();
    }
    for (Object* child : children) child->ForgetTree();
}

void Object::Destroy() {
    if (isDestroyed) return;
    ForgetTree();
    World::Doom(*this);
}

// The disable steps run first, then OnDestroy over the whole tree, and only then is memory freed,
// so a step can still reach its neighbours by pointer. Handles into the tree are empty throughout.
void Object::DestroyNow() {
    ForgetTree();
    if (isActive) Sleep();
    EndComponents();
    delete this;
}

void Object::EndComponents() {
    for (const auto& component : components) {
        // A component added to an object that never woke was not created, so it gets no OnDestroy
        // either.
        if (component->isCreated) Guarded(*component, "OnDestroy", [&component] { component->OnDestroy(); });
    }
    for (std::size_t i = 0; i < children.size(); ++i) children[i]->EndComponents();
}

// ---- the place

void Object::MarkMoved() {
    // WorldTransform fills in the parent before the child, so a known child always has known
    // ancestors. That is why an unknown object can end the walk, and why moving an object many
    // times between two reads walks its subtree only once.
    if (!isWorldKnown) return;  // then none below knows its own either
    isWorldKnown = false;
    for (Object* child : children) child->MarkMoved();
}

void Object::SetPosition(Vec2 value) {
    position = value;
    MarkMoved();
}

void Object::SetRotation(float degrees) {
    rotation = degrees;
    MarkMoved();
}

void Object::SetScale(Vec2 value) {
    scale = value;
    MarkMoved();
}

const Affine& Object::WorldTransform() const {
    if (!isWorldKnown) {
        const Affine local = Affine::Make(position, rotation, scale);
        world = parent ? parent->WorldTransform() * local : local;
        isWorldKnown = true;
    }
    return world;
}

Vec2 Object::WorldPosition() const { return {WorldTransform().x0, WorldTransform().y0}; }

float Object::WorldRotation() const {
    return std::atan2(WorldTransform().b, WorldTransform().a) * 180 / std::numbers::pi_v<float>;
}

void Object::SetWorldPosition(Vec2 value) { SetPosition(parent ? parent->ToLocal(value) : value); }

// ---- components

Component& Object::Add(const ClassInfo& type) {
    std::unique_ptr<Component> component = type.Make();
    Component& added = *component;
    Attach(std::move(component), type);
    return added;
}

void Object::Attach(std::unique_ptr<Component> component, const ClassInfo& info) {
    Component& added = *component;
    // Host and class must be set before Create, whose callback may ask for them. On an inactive
    // object the creation waits for WakeComponents.
    added.host = this;
    added.classInfo = &info;
    components.push_back(std::move(component));
    if (!isActive) return;
    added.Create();
    // Creation may have hidden the object, so isActive is asked again.
    if (added.isEnabled && isActive) added.Switch(true);
}

// Runs the component's remaining steps while it is still owned, then frees it: the caller's
// reference is dead afterwards.
void Object::Detach(Component& component) {
    component.StopAll();
    component.Switch(false);
    if (component.isCreated) Guarded(component, "OnDestroy", [&component] { component.OnDestroy(); });
    std::erase_if(components, [&component](const auto& owned) { return owned.get() == &component; });
}

bool Object::Send(std::string_view handler, const Argument& argument) {
    bool isHeard = false;
    for (std::size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.isDestroyed) continue;
        // A handler that throws is logged by Guarded and does not count as heard, since the
        // assignment is never reached.
        Guarded(component, handler, [&] { isHeard |= component.Info().Call(component, handler, argument); });
    }
    return isHeard;
}

void Object::Broadcast(std::string_view handler, const Argument& argument) {
    // The receivers are gathered before any handler runs, because handlers may reshape the tree.
    // Those destroyed meanwhile read as empty and are skipped. One entry per object is enough, as
    // Send reaches all its components.
    std::vector<Handle<Object>> receivers;
    Visit(Search::All, [&](const Object& object) {
        for (const auto& component : object.components) {
            if (!component->Info().HasHandler(handler)) continue;
            receivers.push_back(const_cast<Object*>(&object));
            break;
        }
        return false;
    });
    for (const Handle<Object>& receiver : receivers) {
        if (receiver) receiver->Send(handler, argument);
    }
}

// ---- copies

Object& Object::CopyTree(Object* newParent, CopyMap& copies) const {
    // Made inactive so that Add creates nothing yet: the fields are still at their defaults until
    // Copy fills them.
    Object& copy = CreateInactive(name, newParent);
    copy.tag = tag;
    copy.position = position;
    copy.rotation = rotation;
    copy.scale = scale;
    copies[this] = &copy;
    for (const auto& component : components) {
        if (component->isDestroyed) continue;
        Component& made = copy.Add(component->Info());
        made.isEnabled = component->isEnabled;
        copies[component.get()] = &made;
    }
    for (const Object* child : children) {
        // Sets the child's switch without waking it; it wakes with the copy's root.
        if (!child->isDestroyed) child->CopyTree(&copy, copies).isActiveSelf = child->isActiveSelf;
    }
    return copy;
}

Object& Object::Copy(Object* newParent, bool active) const {
    CopyMap copies;
    Object& copy = CopyTree(newParent, copies);
    // A second pass, because a field may hold a handle to a part copied later than its owner; only
    // now does the map know every copy. Handles that lead out of the tree are not in the map and
    // keep their target.
    for (const auto& [original, made] : copies) {
        const auto* component = dynamic_cast<const Component*>(original);
        if (!component) continue;
        for (const auto& field : component->Info().Fields()) {
            field->Copy(*component, static_cast<Component&>(*made), copies);
        }
    }
    if (active) copy.SetActive(true);
    return copy;
}
