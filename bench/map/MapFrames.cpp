// What the maps cost besides sending their pictures to the graphics chip.
#include <benchmark/benchmark.h>

#include "engine/draw/Atlas.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Frame.h"
#include "engine/run/Renderer.h"
#include "engine/run/Scenes.h"
#include "engine/time/Clock.h"
#include "map/MapSync.h"
#include "map/MapViewManager.h"
#include "map/PinchPan.h"

namespace {

class ShownMap {
  public:
    explicit ShownMap(const char* scene) {
        Clock::DriveByHand();
        Atlas::LoadFolder();
        Window::SetSize({1080, 1920});
        Object::Create("maps").Add<MapViewManager>();
        Object::Create("sync").Add<MapSync>();
        camera = Scenes::Add(scene)->GetInChildren<PinchPan>();
        Frame();
    }
    ~ShownMap() {
        Scenes::Unload("Map1Scene");
        World::Clear();
    }
    static void Frame() {
        RunFrame(1.0 / 60);
        Renderer::GatherWorld();
    }
    PinchPan* camera;
};

void OpenTheLargestMap(benchmark::State& state) {
    for (auto _ : state) const ShownMap map("Map1Scene");
}
BENCHMARK(OpenTheLargestMap)->Unit(benchmark::kMillisecond);

// From its foot to its end and back, a third of a screen in each tenth of a second.
void PanOverTheLargestMap(benchmark::State& state) {
    const ShownMap map("Map1Scene");
    float place = 0;
    float step = 100;
    for (auto _ : state) {
        place += step;
        if (place < 0 || place > map.camera->height) step = -step;
        map.camera->MoveInstantly(static_cast<float>(state.range(0)) / 100, {0, place});
        ShownMap::Frame();
    }
}
BENCHMARK(PanOverTheLargestMap)->Arg(80)->Arg(31)->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
