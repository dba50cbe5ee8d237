#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"

// Light that falls from above and widens downwards: the clear sides of its picture are spared.
class LightBeam : public Sprite {
  public:
    void Draw(Batcher& batcher) override;
    static void Describe(Class<LightBeam>& c) { c.Include<Sprite>(); }
};

REGISTER(LightBeam);

void LightBeam::Draw(Batcher& batcher) {
    const Picture* picture = image.Get();
    if (!picture) return;
    constexpr float narrowest = 0.4f;  // of the width, at the upper edge
    const Rect area = Bounds();
    const auto cornerAt = [&](float across, float height) {
        const Vec2 share{across, height};
        return Corner{area.min + area.Size() * share, picture->uv.min + picture->uv.Size() * share, {}};
    };
    batcher.Quad(*picture->texture, cornerAt(0, 0), cornerAt(1, 0), cornerAt(0.5f + narrowest / 2, 1),
                 cornerAt(0.5f - narrowest / 2, 1));
}
