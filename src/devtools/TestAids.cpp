// Small components for scenes in which something is tried out.
#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"
#include "engine/object/World.h"
#include "player/inventory/GameplaySettings.h"
#include "services/remote/DynamicDataManager.h"

namespace {

template <class Manager>
void MakeSureOf() {
    if (!World::FindFirst<Manager>())
        Object::Create(ClassOf<Manager>().Name(), &World::PersistentRoot()).template Add<Manager>();
}

// Gives a scene without the game's managers what most things ask for.
struct TestGameSettings : Component {
    void OnCreate() override {
        MakeSureOf<DynamicDataManager>();
        MakeSureOf<GameplaySettings>();
    }
};
REGISTER(TestGameSettings);

struct TestCrashDetection : Component {
    Handle<Object> go;
    void OnStart() override {
        if (go) go->SetActive(false);
    }
    static void Describe(Class<TestCrashDetection>& c) { c.Field("go", &TestCrashDetection::go); }
};
REGISTER(TestCrashDetection);

// These do nothing: a note for whoever edits the scene, and two names that scenes may still hold.
struct Comment : Component {
    std::string comment;
    static void Describe(Class<Comment>& c) { c.Field("comment", &Comment::comment); }
};
REGISTER(Comment);
struct Cheat : Component {};
REGISTER(Cheat);
struct LogTimeWhenDestroyed : Component {};
REGISTER(LogTimeWhenDestroyed);

}  // namespace
