// Many small pictures that are born, fly and fade. Move the system and tell it to emit, or let it emit by itself.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "engine/draw/Image.h"

struct Particle {
    Vec2 position;  // in world units, or the system's own where it `isAttached`
    Vec2 velocity;
    float angle = 0;  // degrees
    float spin = 0;   // degrees a second
    float size = 0;
    float startLife = 1;  // seconds
    float life = 1;       // what is left of it
    Color startColor;
};

class ParticleSystem : public Drawable {
  public:
    Image image;
    float rate = 0;  // births a second
    bool isEmitting = true;
    int burst = 0;            // births each time the system is switched on
    bool isAttached = false;  // the particles move with the system

    // Each draws between the two. Lengths are in units of the system.
    Vec2 life{1, 1};
    Vec2 speed{100, 100};
    Vec2 direction{0, 360};  // degrees, counter-clockwise from the right
    Vec2 angle;
    Vec2 spin;
    Vec2 size{20, 20};
    Vec2 area;  // births are spread over it

    Vec2 gravity;
    float drag = 0;  // the share of its speed that a particle loses in a second
    // Over a particle's life, evenly spread: factors of its size and colour.
    std::vector<float> sizes;
    std::vector<Color> colors;

    void Emit(int count);
    // Moves on by that time, births included; so do the systems below.
    void Advance(float seconds) { AdvanceBelow(Host(), seconds); }
    static void AdvanceBelow(const Object& top, float seconds);
    void Play();
    void Stop();  // no more births
    void Clear();

    // The oldest first. Code may change them at will.
    std::vector<Particle>& Live() { return particles; }

    // Every running system by the frame's game time.
    static void StepAll();

    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    const Affine& Place() const override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<ParticleSystem>& c);

  private:
    void AdvanceOwn(float seconds);
    float UnitLength() const;

    std::vector<Particle> particles;
    float dueBirths = 0;
};
