/*
 * Keeps copies of an original in two lists, resting and in use. Both forms of Get find or make a
 * pool, and Spawn calls Take, which moves an instance from the front of the resting list to the
 * list in use. Despawn moves it to the back of the resting list, so instances take turns. The
 * lists hold handles, because an instance may be destroyed while it is listed.
 */
#include "core/pool/Pool.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"

namespace {

Object& PoolsRoot() {
    if (Object* pools = World::PersistentRoot().FindChild("Pools")) return *pools;
    return Object::Create("Pools", &World::PersistentRoot());
}

}  // namespace

Pool& Pool::Get(PoolObject& original, int initialQuantity) {
    // The link to the pool sits on copies too, so an instance in place of the original leads to
    // the same pool.
    if (original.pool) return *original.pool;
    Pool& pool = Make(original, original.Host().Name());
    for (int i = 0; i < initialQuantity; ++i) pool.Add(i);
    return pool;
}

Pool* Pool::Get(std::string_view templateName, int initialQuantity) {
    if (Pool* pool = Find(templateName)) return pool;
    Object* made = Template::Make(templateName, &PoolsRoot());
    PoolObject* original = made ? made->Get<PoolObject>() : nullptr;
    if (!original) {
        Log::Error("Template \"", templateName, "\" can't be pooled");
        if (made) made->Destroy();
        return nullptr;
    }
    // The pool is named after the template and not after the object made from it, since Find looks
    // for that name.
    Pool& pool = Make(*original, templateName);
    made->SetParent(&pool.Host());
    for (int i = 0; i < initialQuantity; ++i) pool.Add(i);
    return &pool;
}

Pool* Pool::Find(std::string_view templateName) {
    for (const Object* anchor : PoolsRoot().Children()) {
        const std::string& name = anchor->Name();
        // The 4 is the length of "Pool", which Make appends: "prefabs/scorePopup" has 18
        // characters and its anchor 22. The exact length keeps a template from matching another
        // whose name merely begins the same way.
        if (name.size() != templateName.size() + 4 || !name.starts_with(templateName)) continue;
        if (Pool* pool = anchor->Get<Pool>()) return pool;
    }
    return nullptr;
}

Pool& Pool::Make(PoolObject& original, std::string_view templateName) {
    Pool& pool = Object::Create(Text(templateName, "Pool"), &PoolsRoot()).Add<Pool>();
    pool.original = original;
    original.pool = pool;
    return pool;
}

void Pool::Add(int index) {
    Object& copy = original->Host().Copy(&Host(), false);
    copy.SetName(Text(original->Host().Name(), "_", index));
    PoolObject& instance = *copy.Get<PoolObject>();
    // Without this link the copy's own Despawn would do nothing.
    instance.pool = *this;
    inactiveObjects.push_back(instance);
}

void Pool::OnLowMemory() {
    for (const Handle<PoolObject>& instance : inactiveObjects) {
        if (instance) instance->Host().Destroy();
    }
    inactiveObjects.clear();
}

PoolObject& Pool::Take(bool isForCloning) {
    // Users may have destroyed some instead of giving them back.
    std::erase_if(inactiveObjects, [](const Handle<PoolObject>& instance) { return !instance; });
    if (inactiveObjects.empty()) {
        std::erase_if(activeObjects, [](const Handle<PoolObject>& instance) { return !instance; });
        // Nothing rests here, so the number of living instances in use serves as the index: with
        // three in use, the new name ends in "_3".
        Add(static_cast<int>(activeObjects.size()));
    }
    PoolObject& instance = *inactiveObjects.front();
    inactiveObjects.erase(inactiveObjects.begin());
    activeObjects.push_back(instance);
    // Both flags are set before the object is switched on, so code that runs on activation already
    // sees them.
    instance.isClone = isForCloning;
    instance.isSpawned = true;
    instance.Host().SetActive(true);
    return instance;
}

void Pool::Despawn(PoolObject& instance) {
    const auto found = std::ranges::find(activeObjects, Handle<PoolObject>(instance));
    if (found != activeObjects.end()) activeObjects.erase(found);
    Object& object = instance.Host();
    // A destroyed object leaves the list in use but must not come to rest, or Take could hand it
    // out.
    if (object.IsDestroyed()) return;
    object.SetActive(false);
    object.SetParent(&Host());
    inactiveObjects.push_back(instance);
}
