// The jar that saves coins, a character: it fills, rattles, cracks and bursts. Its parts are objects of the template
// "piggybank/Jar".
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "player/piggybank/PiggyBankData.h"

class ParticleSystem;

class CoinJar : public Component {
  public:
    // How it stands there: calm, happy with its lid up, or too full.
    void Show(PiggyBankState newState);

    void Land();              // from above, and catches its lid
    void Hit(int hitsSoFar);  // more cracks each time
    Routine Burst();          // ends with the heap of coins in the light
    void HandOut();           // the heap shrinks while its coins fly off
    Routine Rattle();         // with the last strength of somebody who shakes it: some coins fall out

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<CoinJar>& c);

  private:
    Routine Live();
    Routine Tremble(float seconds, float degrees);
    Routine Squash();
    Routine ThrowShards();
    void LookUp(float share);

    Handle<Object> figure;  // everything that stands on its feet
    Handle<Sprite> face;
    std::vector<Handle<Object>> pupils;
    std::vector<Handle<Object>> cracks;  // from the first to the last
    Handle<Object> coins;
    Handle<Object> lid;
    std::vector<Handle<Object>> armsDown;  // left and right
    std::vector<Handle<Object>> armsUp;
    std::vector<Handle<Object>> hands;  // of those, on the lid
    Handle<Object> excess;              // sweat, coins and sparkles around a full one
    Handle<Object> rattle;              // lines at its sides
    std::vector<Handle<ParticleSystem>> steam;
    Handle<ParticleSystem> escaping;  // single coins
    Handle<ParticleSystem> dust;
    std::vector<Handle<Object>> shards;
    Handle<Object> heap;
    Handle<Sprite> flash;
    std::vector<Handle<ParticleSystem>> fountains;

    PiggyBankState state = PiggyBankState::UNBREAKABLE;
    RoutineId life;
    Vec2 place;
    std::vector<Vec2> pupilsAtRest;
};
