// A won level's friends: each catches its star out of the air and holds it up. Who gets none looks up to it and smiles.
#pragma once

#include <vector>

#include "engine/object/Object.h"
#include "engine/particles/ParticleSystem.h"

class Character;
class StarLight;

class StarLifters : public Component {
  public:
    std::vector<Handle<Character>> friends;  // in the order in which the stars fall
    std::vector<Handle<Object>> stars;       // each within its pale one

    std::vector<Handle<ParticleSystem>> fireworks;  // behind each of them
    Handle<ParticleSystem> twinkles;

    // The first falls after `interval`, the next ones each that much later.
    void Celebrate(std::size_t earned, float interval);
    static void Describe(Class<StarLifters>& c);

  private:
    Routine Catch(std::size_t index, float wait);
    Routine LookUp(std::size_t index);
};
