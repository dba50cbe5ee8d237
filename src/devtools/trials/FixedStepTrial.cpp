// A picture painted in memory, and turned on the fixed steps of game time: as fast with few frames as with many.
#include <array>

#include "devtools/trials/FixedCoroutineManager.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"

namespace {

constexpr int side = 64;

// Four bytes for each pixel, row after row. The array can end with this function only if the
// texture no longer needs it after its constructor.
std::unique_ptr<Texture> PaintChessboard() {
    std::array<std::uint8_t, side * side * 4> pixels;
    for (int i = 0; i < side * side; ++i) {
        // Blocks are 16 pixels wide and high. Pixel 16 gives 1 + 0, odd and so dark; pixel 1024,
        // the first of row 16, gives 64 + 1, dark as well. Each full row adds 4 to the first term,
        // which keeps its parity; a side with an odd number of blocks would spoil the pattern.
        const bool isLight = (i / 16 + i / side / 16) % 2 == 0;
        const Color color = Color::FromHex(isLight ? 0xffd65c : 0x7a52e0);
        const float channels[] = {color.r, color.g, color.b, 1};
        for (int channel = 0; channel < 4; ++channel) {
            pixels[static_cast<std::size_t>(4 * i + channel)] = static_cast<std::uint8_t>(255 * channels[channel]);
        }
    }
    return std::make_unique<Texture>(side, side, pixels.data());
}

class FixedStepTrial : public Component {
  public:
    void OnStart() override {
        Image::Provide("chessboard", PaintChessboard());
        picture->image = "chessboard";
        // Several trials can share one manager, so it is made only where none exists, and it is
        // not removed with this component.
        if (!FixedCoroutineManager::Find()) Object::Create("fixedSteps").Add<FixedCoroutineManager>();
        const auto turn = [this](FixedCoroutine&) { picture->Host().SetRotation(angle += 2); };
        // The address stays good because the manager keeps its routines in a list. It is needed
        // later to stop this one.
        turning = &FixedCoroutineManager::Instance()->Add({turn});
    }
    void OnDestroy() override {
        // The function captures `this`, so it must be stopped before the component goes. The
        // manager may have gone first, and `turning` is null if OnStart never ran.
        FixedCoroutineManager* manager = FixedCoroutineManager::Find();
        if (manager && turning) manager->Stop(*turning);
    }
    static void Describe(Class<FixedStepTrial>& c) { c.Field("picture", &FixedStepTrial::picture); }

  private:
    Handle<Sprite> picture;
    FixedCoroutine* turning = nullptr;
    float angle = 0;
};
REGISTER(FixedStepTrial);

}  // namespace
