// What drawing costs the processor in one frame.
#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Renderer.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"

namespace {

// Holds an offscreen window for as long as a benchmark runs. It is declared first there, so it
// goes last, after the locals that point into the world.
class Scene {
  public:
    Scene() { Window::Open({.title = "bench", .width = 1080, .height = 1920, .offscreen = true}); }
    ~Scene() {
        // The objects go before the window they were made for.
        World::Clear();
        Window::Close();
    }
};

// All of them move.
void Sprites3000Over20Textures(benchmark::State& state) {
    const Scene scene;
    constexpr std::uint8_t pixel[] = {255, 255, 255, 255};
    // One white pixel is enough, as the size of a picture is not what is measured. Each name gets
    // a texture of its own.
    for (int i = 0; i < 20; ++i) Image::Provide(Text("bench", i), std::make_unique<Texture>(1, 1, pixel));
    std::vector<Object*> objects;
    for (int i = 0; i < 3000; ++i) {
        Object& object = Object::Create("sprite");
        Sprite& sprite = object.Add<Sprite>();
        // 150 sprites in a row share a texture: 0 to 149 use bench0, 150 begins bench1, and 2999
        // uses bench19.
        sprite.image = Text("bench", i / 150);
        sprite.size = {10, 10};
        objects.push_back(&object);
    }
    float turn = 0;
    for (auto _ : state) {
        turn += 1;
        for (std::size_t i = 0; i < objects.size(); ++i) {
            // Fifty to a row, ten apart, and all shifted by one more in each round. Sprite 120 in
            // the first round stands at (201, 20). The row is divided as a whole number before it
            // becomes a float.
            objects[i]->SetPosition({static_cast<float>(i % 50) * 10 + turn, static_cast<float>(i / 50) * 10});
        }
        Renderer::GatherWorld();
    }
    state.counters["calls"] = static_cast<double>(Renderer::LastFrame().calls);
}
BENCHMARK(Sprites3000Over20Textures)->Unit(benchmark::kMillisecond);

// As a cascade does it: things appear and go in every frame, so the order is found anew.
void Sprites3000WithAChangingTree(benchmark::State& state) {
    const Scene scene;
    for (int i = 0; i < 3000; ++i) {
        Object& object = Object::Create("sprite");
        object.Add<Sprite>().size = {10, 10};
        // Depths run from 0 to 6 and start over, so sprites made one after another lie at
        // different depths and must be sorted.
        object.Get<Sprite>()->depth = i % 7;
    }
    Object& changing = Object::Create("changing");
    for (auto _ : state) {
        // This object has no sprite and draws nothing; switching it merely changes the tree.
        changing.SetActive(!changing.IsActive());
        Renderer::GatherWorld();
    }
}
BENCHMARK(Sprites3000WithAChangingTree)->Unit(benchmark::kMillisecond);

// Fifty labels of 41 characters make 2,050, with no spaces among them, which would leave nothing
// to draw.
void Letters2000(benchmark::State& state) {
    const Scene scene;
    Font::SetDefault("BalooBhaijaan2-Bold");
    for (int i = 0; i < 50; ++i) {
        Object& object = Object::Create("label");
        // Lines lie 20 apart, as high as the letters, from -500 to 480.
        object.SetPosition({0, static_cast<float>(i) * 20 - 500});
        object.Add<Label>().text = "Fortylettersofwordsandnumbersfrom01234567";
        object.Get<Label>()->size = 20;
    }
    // The texts stay as they are, so this is the cost of showing them again, not of new wording.
    for (auto _ : state) Renderer::GatherWorld();
    state.counters["quads"] = static_cast<double>(Renderer::LastFrame().quads);
}
BENCHMARK(Letters2000)->Unit(benchmark::kMillisecond);

}  // namespace
