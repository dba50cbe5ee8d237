#include "engine/run/Scenes.h"

#include <future>
#include <nlohmann/json.hpp>
#include <vector>

#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "engine/object/TemplateMaker.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"

namespace {

// So many objects and components are made in a frame: in a few milliseconds on a phone.
constexpr int stepsInFrame = 600;

struct Pending {
    std::shared_ptr<SceneLoad> load;
    std::future<Json> reading;
    std::unique_ptr<const Json> document;
    std::unique_ptr<TemplateMaker> maker;
    Handle<Object> root;
};

std::vector<Pending> pending;

std::string FileOf(std::string_view scene) { return "scenes/" + std::string(scene); }

// Scenes stand at the top of the world, each under a root of its own.
Object* MakeScene(const Json& document, std::string_view name) {
    Object& root = World::MakeRoot(std::string(name), false);
    Template::MakeFrom(document, FileOf(name), &root)->SetActive(true);
    return &root;
}

SceneLoad::State BeginToMake(Pending& scene) {
    // A driven clock would run far ahead of the worker.
    const auto patience = Clock::IsDriven() ? std::chrono::seconds(60) : std::chrono::seconds(0);
    if (scene.reading.wait_for(patience) != std::future_status::ready) return SceneLoad::State::Reading;
    try {
        scene.document = std::make_unique<const Json>(scene.reading.get());
        scene.root = World::MakeRoot(scene.load->Name(), false);
        scene.maker = std::make_unique<TemplateMaker>(*scene.document, scene.root.Get());
        return SceneLoad::State::Making;
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return SceneLoad::State::Failed;
    }
}

// False as long as there is more to make.
bool MakeMore(Pending& scene) {
    if (scene.root) {
        if (scene.maker->Make(stepsInFrame)) return false;
        scene.maker->MakeAll().SetActive(true);
        scene.maker->ReportFaults(FileOf(scene.load->Name()));
    }
    scene.maker.reset();
    scene.document.reset();
    return true;
}

}  // namespace

Object* Scenes::Find(std::string_view name) {
    for (Object* root : World::Roots()) {
        if (!root->IsDestroyed() && root->Name() == name) return root;
    }
    return nullptr;
}

// The old scene goes first, so that its managers and listeners are gone when the new ones are created.
Object* Scenes::Activate(std::string_view name, Object* made, bool additive) {
    if (!additive) {
        for (Object* root : World::Roots()) {
            if (root != made && root != &World::PersistentRoot()) root->DestroyNow();
        }
        World::SetSceneRoot(*made);
    }
    made->SetActive(true);
    Log::Info("Scene \"", name, "\" is active");
    return made;
}

Object* Scenes::Load(std::string_view name) {
    try {
        return Activate(name, MakeScene(Template::Read(FileOf(name)), name), false);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

Object* Scenes::Add(std::string_view name) {
    try {
        return Activate(name, MakeScene(Template::Read(FileOf(name)), name), true);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

void Scenes::Unload(std::string_view name) {
    if (Object* root = Find(name)) root->Destroy();
}

std::shared_ptr<SceneLoad> Scenes::LoadInBackground(std::string_view name, bool additive) {
    auto load = std::make_shared<SceneLoad>();
    load->name = name;
    load->isAdditive = additive;
    auto reading = std::async(std::launch::async, [file = FileOf(name)] { return Template::Read(file); });
    pending.push_back({.load = load, .reading = std::move(reading), .document = {}, .maker = {}, .root = {}});
    return load;
}

// A scene is read by a worker and made over some frames. It wakes at once, so that all its creations run before any
// start.
void Scenes::Step() {
    for (std::size_t i = 0; i < pending.size(); ++i) {
        const std::shared_ptr<SceneLoad> load = pending[i].load;
        switch (load->state) {
            case SceneLoad::State::Reading:
                load->progress = std::min(load->progress + 0.05f, 0.5f);
                load->state = BeginToMake(pending[i]);
                break;
            case SceneLoad::State::Making:
                load->progress = std::min(load->progress + 0.05f, 0.85f);
                if (!MakeMore(pending[i])) break;
                load->state = SceneLoad::State::Ready;
                load->progress = 0.9f;
                break;
            case SceneLoad::State::Ready:
                if (!load->mayActivate) break;
                load->state = SceneLoad::State::Active;
                load->progress = 1;
                if (Object* root = pending[i].root.Get()) Activate(load->name, root, load->isAdditive);
                break;
            case SceneLoad::State::Active:
            case SceneLoad::State::Failed:
                break;
        }
    }
    std::erase_if(pending, [](const Pending& scene) { return scene.load->IsDone(); });
}
