// Scenes are templates under "scenes/". Loading one replaces the current scene; added ones stand beside it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/object/Object.h"

// A scene that is being loaded in the background.
class SceneLoad {
  public:
    enum class State { Reading, Making, Ready, Active, Failed };

    const std::string& Name() const { return name; }
    // From 0 to 0.9 while loading; 1 once the scene is active.
    float Progress() const { return progress; }
    State Stage() const { return state; }
    bool IsDone() const { return state == State::Active || state == State::Failed; }

    // Ready scenes wait here until this is called.
    void AllowActivation() { mayActivate = true; }

  private:
    friend class Scenes;
    std::string name;
    bool isAdditive = false;
    bool mayActivate = false;
    State state = State::Reading;
    float progress = 0;
};

class Scenes {
  public:
    // At once: all creation and enable steps have run when this returns. None where it can't be loaded.
    static Object* Load(std::string_view name);
    static Object* Add(std::string_view name);
    static void Unload(std::string_view name);
    static Object* Find(std::string_view name);  // the root of a loaded scene

    // Reads on a worker, makes the objects over some frames, then activates when allowed, at the end of a frame.
    static std::shared_ptr<SceneLoad> LoadInBackground(std::string_view name, bool additive = false);

    static void Step();  // called by the frame loop

  private:
    static Object* Activate(std::string_view name, Object* made, bool additive);
};
