// One thing that a chest holds: its picture and how much of it.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/RewardChest.h"

class ParticleSystem;

class ChestPrize : public Component {
  public:
    void SetPrize(ChestPrizeData newPrize);

    // Out of the chest on an arc, with a trail; it swells as it arrives, each a step higher, and its amount counts up.
    Routine FlyTo(Vec2 place, float scale, std::size_t number);
    void StandAt(Vec2 place, float scale);
    void CountUpTo(int count);

    const Sprite& Picture() const { return *icon; }
    const ChestPrizeData& Prize() const { return prize; }

    static void Describe(Class<ChestPrize>& c);

  private:
    void ShowCount(int count);

    Handle<Sprite> icon;
    Handle<Label> amount;
    Handle<Object> pill;  // the amount lies on it
    Handle<ParticleSystem> trail;
    ChestPrizeData prize;
};
