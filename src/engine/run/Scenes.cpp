#include "engine/run/Scenes.h"

#include <future>
#include <nlohmann/json.hpp>
#include <vector>

#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"

namespace {

struct Pending {
    std::shared_ptr<SceneLoad> load;
    std::future<Json> document;
    Handle<Object> root;
};

std::vector<Pending> pending;

std::string FileOf(std::string_view scene) { return "scenes/" + std::string(scene); }

// Scenes stand at the top of the world, each under a root of its own.
Object* MakeScene(const Json& document, std::string_view name) {
    Object& root = World::MakeRoot(std::string(name), false);
    if (Object* content = Template::MakeFrom(document, FileOf(name), &root)) content->SetActive(true);
    return &root;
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
    pending.push_back(
        {load, std::async(std::launch::async, [file = FileOf(name)] { return Template::Read(file); }), {}});
    return load;
}

// One stage a frame: reading, making, activating.
void Scenes::Step() {
    for (std::size_t i = 0; i < pending.size(); ++i) {
        const std::shared_ptr<SceneLoad> load = pending[i].load;
        if (load->state == SceneLoad::State::Reading) {
            load->progress = std::min(load->progress + 0.05f, 0.5f);
            // A driven clock would run far ahead of the worker.
            const auto patience = Clock::IsDriven() ? std::chrono::seconds(60) : std::chrono::seconds(0);
            if (pending[i].document.wait_for(patience) != std::future_status::ready) continue;
            try {
                pending[i].root = MakeScene(pending[i].document.get(), load->name);
                load->state = SceneLoad::State::Ready;
                load->progress = 0.9f;
            } catch (const std::exception& error) {
                Log::Error(error.what());
                load->state = SceneLoad::State::Failed;
            }
        } else if (load->state == SceneLoad::State::Ready && load->mayActivate) {
            load->state = SceneLoad::State::Active;
            load->progress = 1;
            if (Object* root = pending[i].root.Get()) Activate(load->name, root, load->isAdditive);
        }
    }
    std::erase_if(pending, [](const Pending& entry) { return entry.load->IsDone(); });
}
