// Streams of pictures from one place to another, as coins fly to the purse: each bursts out, waits a moment and is
// drawn to its target. They fly on while the game is paused.
#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/Drawable.h"
#include "engine/draw/Sprite.h"

class SpriteSpawner : public Drawable {
  public:
    static constexpr float SPREAD_TIME = 0.35f;
    static constexpr float START_SUCKING_TOWARD_DEST = 0.85f;

    // Places in the world. After `maxAnimTime` seconds no more come, whatever is missing.
    void Spawn(Vec2 from, Vec2 to, std::string_view spriteName, int amount, float maxAnimTime);
    int FlyingCount() const { return static_cast<int>(flying.size()); }

    void OnUpdate() override;
    void OnDisable() override { flying.clear(); }
    void Draw(Batcher& batcher) override;
    Rect Bounds() override { return {}; }
    static void Describe(Class<SpriteSpawner>& c);

  private:
    // In units of the object.
    struct SpawnedSprite {
        Image image;
        Vec2 position;
        Vec2 target;
        Vec2 velocity;
        float age = 0;
    };
    Routine Stream(SpawnedSprite first, int amount, float maxAnimTime);

    std::vector<SpawnedSprite> flying;
    Sprite picture;
};
